/**
 * Prints what the app costs on a slow phone; ends with an error when a limit is passed.
 * Names after the command choose: `npm run bench start lists`.
 */
import { execSync } from 'node:child_process'
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromiumPath, launch, startSandbox } from '../e2e/browser'
import { benchBids } from './bids'
import { benchForms } from './forms'
import { benchLists } from './lists'
import { benchMall } from './mall'
import { withTimeout, type Result } from './measure'
import { benchMemory } from './memory'
import { benchPhone } from './phone'
import { benchRoom } from './room'
import { benchStart } from './start'
import { benchTaps } from './taps'
import { benchTexts } from './texts'

const benches = {
  start: benchStart,
  memory: benchMemory,
  taps: benchTaps,
  lists: benchLists,
  mall: benchMall,
  texts: benchTexts,
  forms: benchForms,
  bids: benchBids,
  room: benchRoom,
  phone: benchPhone,
}
/** Seconds: what takes longer will never end, however slow the machine is. */
const LONGEST = 3600

const chosen = process.argv.slice(2)
const unknown = chosen.filter((name) => !(name in benches))
if (unknown.length)
  throw new Error(`no bench ${unknown.join(', ')}: there are ${Object.keys(benches).join(', ')}`)
// without a browser nothing is worth building
chromiumPath()

const bareFolder = mkdtempSync(join(tmpdir(), 'bare-'))
execSync('npx uni build -p h5', { cwd: 'bench/bare', env: { ...process.env, UNI_OUTPUT_DIR: bareFolder } })
if (!process.env.APP_DIR) execSync('npm run build:h5')

// a stopped bench leaves nothing running
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(1))
const serve = (folder: string) => startSandbox({ ...process.env, APP_DIR: folder })
const app = await serve(process.env.APP_DIR ?? 'dist/build/h5')
const bare = await serve(bareFolder)
const browser = await launch()
const results: Result[] = []
let failed = false
try {
  for (const [name, run] of Object.entries(benches)) {
    if (chosen.length && !chosen.includes(name)) continue
    const found = await withTimeout(LONGEST, name, run({ browser, app: app.base, bare: bare.base })).catch(
      (reason: unknown) => {
        failed = true
        console.error(`${name} could not be measured:`, reason)
        return [] as Result[]
      },
    )
    // what one could not finish would slow the next
    for (const context of browser.contexts()) await context.close()
    for (const { name, value, unit, limit } of found) {
      const verdict =
        limit === undefined ? '' : value <= limit ? `  at most ${limit}: ok` : `  at most ${limit}: TOO MUCH`
      console.log(
        `${name.padEnd(48)} ${value.toFixed(value < 10 ? 2 : 0).padStart(8)} ${unit.padEnd(6)}${verdict}`,
      )
    }
    results.push(...found)
  }
} finally {
  await browser.close()
  app.stop()
  bare.stop()
}
process.exitCode = failed || results.some(({ value, limit }) => limit !== undefined && value > limit) ? 1 : 0
