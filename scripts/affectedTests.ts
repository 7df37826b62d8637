import { execSync } from 'node:child_process'
import { readdirSync, readFileSync } from 'node:fs'
import { routes } from '../src/app/routes'

const lines = (command: string) => execSync(command, { encoding: 'utf8' }).split('\n').filter(Boolean)

/** Everything that differs from a commit, saved or not. */
export const changedSince = (commit: string) => [
  ...lines(`git diff --name-only --merge-base ${commit}`),
  ...lines('git ls-files --others --exclude-standard'),
]

/** The trade that a file belongs to, in the app or in the sandbox. */
const featureOf = (file: string) => /(?:src\/domain|sandbox\/trades)\/(\w+)/.exec(file)?.[1]

/** A page file and the trades that it uses itself. */
const touchedBy = (page: string) =>
  [...readFileSync(page, 'utf8').matchAll(/'@\/(domain\/\w+)/g)].map(([, trade]) =>
    featureOf(`src/${trade}`)!,
  )

/**
 * The files with the roads that a change can have broken: those that walk a changed page, or a page of a
 * changed trade. What everything stands on is tried by the one walk through the whole app.
 */
export function affectedSpecs(changed: string[]): string[] {
  const trades = new Set(changed.map(featureOf))
  const isTouched = (page: string) =>
    changed.includes(page) || touchedBy(page).some((name) => trades.has(name))
  const pages = Object.keys(routes).filter((path) => isTouched(`src${path}.vue`))
  return readdirSync('e2e')
    .filter((name) => name.endsWith('.spec.ts') && name !== 'sweep.spec.ts')
    .map((name) => `e2e/${name}`)
    .filter((road) => {
      const text = readFileSync(road, 'utf8')
      return changed.includes(road) || road.includes('journey') || pages.some((path) => text.includes(path))
    })
}
