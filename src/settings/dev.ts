import { production, type Settings } from './production'

export const dev: Settings = {
  ...production,
  serverHost: 'dev.velmora.example',
  externalPages: { ...production.externalPages, museum: 'https://dev-museum.velmora.example' },
}
