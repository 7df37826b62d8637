import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const projectFolder = fileURLToPath(new URL('..', import.meta.url))

const CONFIG_FILE = 'vite.config.ts'
const importedScripts = readFileSync(join(projectFolder, CONFIG_FILE), 'utf8').matchAll(
  /'\.\/(scripts\/\w+)'/g,
)
/** Files outside of `src` that affect the build. */
const filesOutsideSrc = [
  'index.html',
  'package-lock.json',
  CONFIG_FILE,
  ...[...importedScripts].map(([, path]) => `${path}.ts`),
]
const isIgnored = (name: string) => /^\.|\.test\.ts$|^(testing|pages\.json)$/.test(name)

/**
 * Returns a hash of all files that affect the build. Modification times could not show whether a file has changed,
 * because a checkout changes them as well.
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
  filesOutsideSrc.forEach(addFile)
  addFolder('src')
  return hash.digest('hex')
}

/** Name of a file in each build. It contains the digest of the source files from which the build was made. */
export const STAMP_FILE = 'sources.txt'

export function isBuildFresh(platform: 'h5' | 'app'): boolean {
  const stampFile = join(projectFolder, 'dist/build', platform, STAMP_FILE)
  return existsSync(stampFile) && readFileSync(stampFile, 'utf8') === calculateSourceDigest()
}

/** Prevents end-to-end tests from running against an outdated build. */
export function assertFreshBuild(platform: 'h5' | 'app') {
  if (!isBuildFresh(platform))
    throw new Error(`The build is missing or outdated. Run this first: npm run build:${platform}`)
}
