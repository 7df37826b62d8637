import { production, type Settings } from './production'

export const dev: Settings = {
  ...production,
  serverHost: 'dev.velmora.example',
  // needs its own group, so that test messages don't appear in the public live rooms
  chat: { ...production.chat, group: '' },
  externalPages: { ...production.externalPages, museum: 'https://dev-museum.velmora.example' },
}
