import { statSync } from 'node:fs'
import { normalize } from 'node:path'
import type { Plugin } from 'vite'

/** Whether an address means a file of this machine that is none of the project's. */
export function isOutsideProject(url: string, project = process.cwd()): boolean {
  // browsers resolve them, and the compiler reads some from the project's folder on
  if (/(?:^|[\\/])\.\.(?:[\\/]|$)/.test(decodeURIComponent(url.split('?')[0]))) return true
  const path = decodeURIComponent(new URL(url.replace(/^\/+/, '/'), 'http://compiler').pathname)
  const file = normalize(path.replace(/^\/+@(?:fs|id)(?=\/)/, ''))
  return !file.startsWith(`${project}/`) && Boolean(statSync(file, { throwIfNoEntry: false })?.isFile())
}

/** The compiler hands out every file of the machine by its path; the app needs those of its own folder. */
export const restrictFileAccess: Plugin = {
  name: 'own-files',
  apply: 'serve',
  configureServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      try {
        if (!isOutsideProject(request.url ?? '/')) return next()
      } catch {
        // no address that can be read
      }
      response.statusCode = 403
      response.end()
    })
  },
}
