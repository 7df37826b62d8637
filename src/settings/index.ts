import { dev } from './dev'
import { local } from './local'
import { production, type Settings } from './production'

const deployment = import.meta.env?.VITE_DEPLOYMENT

export const settings: Settings =
  deployment === 'production' ? production : deployment === 'dev' ? dev : local

/** Whether ids that exist once for each server come from the development server. */
export const isDevServer = settings.serverUrl.split('.')[0] === 'dev'
