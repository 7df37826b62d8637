import { statSync } from 'node:fs'
import { normalize } from 'node:path'
import type { Plugin } from 'vite'

/** Whether a URL of the development server refers to an existing file outside of the project. */
export function isOutsideProject(url: string, projectFolder = process.cwd()): boolean {
  // browsers resolve `..` before they send a request, so only an attack sends a URL that still contains `..`
  if (/(?:^|[\\/])\.\.(?:[\\/]|$)/.test(decodeURIComponent(url.split('?')[0]))) return true
  const path = decodeURIComponent(new URL(url.replace(/^\/+/, '/'), 'http://localhost').pathname)
  const file = normalize(path.replace(/^\/+@(?:fs|id)(?=\/)/, ''))
  return !file.startsWith(`${projectFolder}/`) && Boolean(statSync(file, { throwIfNoEntry: false })?.isFile())
}

/**
 * Limits Vite's development server to files of the project. Without this plugin, it can serve any file of the machine.
 */
export const restrictFileAccess: Plugin = {
  name: 'restrict-file-access',
  apply: 'serve',
  configureServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      try {
        if (!isOutsideProject(request.url ?? '/')) return next()
      } catch {
        // malformed URLs are rejected, too
      }
      response.statusCode = 403
      response.end()
    })
  },
}
