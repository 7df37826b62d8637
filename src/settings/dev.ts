import { production } from './production'
import type { Settings } from './types'

export const dev: Settings = {
  ...production,
  serverUrl: 'dev.velmora.example',
  outside: { ...production.outside, museum: 'https://dev-museum.velmora.example' },
}
