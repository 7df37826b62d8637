import { execSync } from 'node:child_process'
import { readdirSync, readFileSync } from 'node:fs'
import { routes } from '../src/app/routes'

const readOutputLines = (command: string) =>
  execSync(command, { encoding: 'utf8' }).split('\n').filter(Boolean)

/** Returns all files that differ from a commit, including uncommitted and new files. */
export const listFilesChangedSince = (commit: string) => [
  ...readOutputLines(`git diff --name-only --merge-base ${commit}`),
  ...readOutputLines('git ls-files --others --exclude-standard'),
]

/** Returns the feature that a file belongs to, such as `payment` for `src/domain/payment/pay.ts`. */
const getFeatureOf = (file: string) => /(?:src\/domain|sandbox\/features)\/(\w+)/.exec(file)?.[1]

const findFeaturesUsedBy = (pageFile: string) =>
  [...readFileSync(pageFile, 'utf8').matchAll(/'@\/(domain\/\w+)/g)].map(([, folder]) =>
    getFeatureOf(`src/${folder}`)!,
  )

/**
 * Returns the end-to-end tests that may be affected by changed files: those that open a changed page, or a page that
 * uses a changed feature. The journey test is always included, because it covers the code that all pages share.
 */
export function findAffectedSpecs(changedFiles: string[]): string[] {
  const changedFeatures = new Set(changedFiles.map(getFeatureOf))
  const isAffected = (pageFile: string) =>
    changedFiles.includes(pageFile) ||
    findFeaturesUsedBy(pageFile).some((feature) => changedFeatures.has(feature))
  const affectedPages = Object.keys(routes).filter((path) => isAffected(`src${path}.vue`))
  return readdirSync('e2e')
    .filter((name) => name.endsWith('.spec.ts') && name !== 'allPages.spec.ts')
    .map((name) => `e2e/${name}`)
    .filter((specFile) => {
      const code = readFileSync(specFile, 'utf8')
      return (
        changedFiles.includes(specFile) ||
        specFile.includes('journey') ||
        affectedPages.some((path) => code.includes(path))
      )
    })
}
