import { statSync } from 'node:fs'
import { normalize } from 'node:path'
import type { Plugin } from 'vite'

/**
 * Whether a URL of the development server refers to a hidden file, such as `.env.local`, or to an existing file outside
 * of the project. Packages that Vite has prepared are allowed, although they are in a hidden folder.
 */
export function isForbiddenFile(url: string, projectFolder = process.cwd()): boolean {
  // browsers resolve `..` before they send a request, so only an attack sends a URL that still contains `..`
  if (/(?:^|[\\/])\.\.(?:[\\/]|$)/.test(decodeURIComponent(url.split('?')[0]))) return true
  const path = decodeURIComponent(new URL(url.replace(/^\/+/, '/'), 'http://localhost').pathname)
  const file = normalize(path.replace(/^\/+@(?:fs|id)(?=\/)/, ''))
  const isInProject = file.startsWith(`${projectFolder}/`)
  const projectPath = isInProject ? file.slice(projectFolder.length) : file
  if (/[\\/]\./.test(projectPath.replace(/^\/node_modules\/\.vite\//, '/'))) return true
  return !isInProject && Boolean(statSync(file, { throwIfNoEntry: false })?.isFile())
}

/**
 * Limits Vite's development server to the visible files of the project. Without this plugin, it can serve any file of
 * the machine.
 */
export const restrictFileAccess: Plugin = {
  name: 'restrict-file-access',
  apply: 'serve',
  configureServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      try {
        if (!isForbiddenFile(request.url ?? '/')) return next()
      } catch {
        // malformed URLs are rejected, too
      }
      response.statusCode = 403
      response.end()
    })
  },
}
