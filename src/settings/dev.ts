import { production, type Settings } from './production'

export const dev: Settings = {
  ...production,
  serverUrl: 'dev.velmora.example',
  outside: { ...production.outside, museum: 'https://dev-museum.velmora.example' },
}
