import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const projectFolder = fileURLToPath(new URL('..', import.meta.url))

const CONFIG_FILE = 'vite.config.ts'
const importedScripts = readFileSync(join(projectFolder, CONFIG_FILE), 'utf8').matchAll(
  /'\.\/(scripts\/\w+)'/g,
)
const buildInputsOutsideSrc = [
  'index.html',
  'package-lock.json',
  CONFIG_FILE,
  ...[...importedScripts].map(([, path]) => `${path}.ts`),
]
const isIgnored = (name: string) => /^\.|\.test\.ts$|^(testing|pages\.json)$/.test(name)

/**
 * Returns a hash of the content of all files that affect the build. Comparing modification times would not work, because
 * a checkout changes them even if the content stays the same.
 */
export function calculateSourceDigest(): string {
  const hash = createHash('sha1')
  const addFile = (path: string) => hash.update(`${path}\n`).update(readFileSync(join(projectFolder, path)))
  const addFolder = (folder: string) => {
    for (const entry of readdirSync(join(projectFolder, folder), { withFileTypes: true }).sort((a, b) =>
      a.name < b.name ? -1 : 1,
    )) {
      if (isIgnored(entry.name)) continue
      const path = `${folder}/${entry.name}`
      if (entry.isDirectory()) addFolder(path)
      else addFile(path)
    }
  }
  buildInputsOutsideSrc.forEach(addFile)
  addFolder('src')
  return hash.digest('hex')
}

/** Each build has a file with this name, which contains the digest of the source files. */
export const STAMP_FILE = 'sources.txt'

export function isBuildFresh(platform: 'h5' | 'app'): boolean {
  const stampFile = join(projectFolder, 'dist/build', platform, STAMP_FILE)
  return existsSync(stampFile) && readFileSync(stampFile, 'utf8') === calculateSourceDigest()
}

export function assertFreshBuild(platform: 'h5' | 'app') {
  if (!isBuildFresh(platform))
    throw new Error(`The build is missing or outdated. Run this first: npm run build:${platform}`)
}
