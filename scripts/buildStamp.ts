import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const root = fileURLToPath(new URL('..', import.meta.url))

const config = 'vite.config.ts'
const scripts = readFileSync(join(root, config), 'utf8').matchAll(/'\.\/(scripts\/\w+)'/g)
/** What a build is made of, beside `src`. */
const files = ['index.html', 'package-lock.json', config, ...[...scripts].map(([, path]) => `${path}.ts`)]
const isLeftOut = (name: string) => /^\.|\.test\.ts$|^(testing|pages\.json)$/.test(name)

/** Times of files say nothing after a checkout, what stands in them does. */
export function digestOfSources(): string {
  const hash = createHash('sha1')
  const add = (path: string) => hash.update(`${path}\n`).update(readFileSync(join(root, path)))
  const walk = (folder: string) => {
    for (const entry of readdirSync(join(root, folder), { withFileTypes: true }).sort((a, b) =>
      a.name < b.name ? -1 : 1,
    )) {
      if (isLeftOut(entry.name)) continue
      const path = `${folder}/${entry.name}`
      if (entry.isDirectory()) walk(path)
      else add(path)
    }
  }
  files.forEach(add)
  walk('src')
  return hash.digest('hex')
}

/** Each build says in this file which sources it is of. */
export const STAMP = 'sources.txt'

export function isFresh(platform: 'h5' | 'app'): boolean {
  const stamp = join(root, 'dist/build', platform, STAMP)
  return existsSync(stamp) && readFileSync(stamp, 'utf8') === digestOfSources()
}

/** Roads through an older app would say nothing about the code. */
export function assertFreshBuild(platform: 'h5' | 'app') {
  if (!isFresh(platform))
    throw new Error(`The built app is not of this code: npm run build:${platform} first.`)
}
