import { dev } from './dev'
import { local } from './local'
import { production, type Settings } from './production'

const deployment = import.meta.env?.VITE_DEPLOYMENT

export const settings: Settings =
  deployment === 'production' ? production : deployment === 'dev' ? dev : local

/** Some IDs differ between the development server and the other servers. */
export const isDevServer = settings.serverHost.split('.')[0] === 'dev'
