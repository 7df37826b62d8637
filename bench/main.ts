/**
 * Measures size, speed and memory of the app on a simulated phone, and fails if a limit is exceeded.
 * `npm run bench start lists` runs only the benchmarks with these names.
 */
import { execSync } from 'node:child_process'
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findChromium, launchBrowser, startSandbox } from '../e2e/browser'
import { benchBids } from './bids'
import { benchUploads } from './uploads'
import { benchLists } from './lists'
import { benchMall } from './mall'
import { withTimeout, type Measurement } from './measure'
import { benchMemory } from './memory'
import { benchPhone } from './phone'
import { benchLiveRoom } from './liveRoom'
import { benchStart } from './start'
import { benchTaps } from './taps'
import { benchTexts } from './texts'

const benchmarks = {
  start: benchStart,
  memory: benchMemory,
  taps: benchTaps,
  lists: benchLists,
  mall: benchMall,
  texts: benchTexts,
  uploads: benchUploads,
  bids: benchBids,
  liveRoom: benchLiveRoom,
  phone: benchPhone,
}
/** Maximum duration of a benchmark. Even a slow machine needs less, so a benchmark that takes longer must have hung. */
const TIMEOUT_SECONDS = 3600

const selectedNames = process.argv.slice(2)
const unknownNames = selectedNames.filter((name) => !(name in benchmarks))
if (unknownNames.length)
  throw new Error(
    `Unknown benchmark: ${unknownNames.join(', ')}. Available: ${Object.keys(benchmarks).join(', ')}`,
  )
// throws an error if there is no browser, before the slow builds start
findChromium()

const baselineFolder = mkdtempSync(join(tmpdir(), 'baseline-'))
execSync('npx uni build -p h5', {
  cwd: 'bench/baseline',
  env: { ...process.env, UNI_OUTPUT_DIR: baselineFolder },
})
if (!process.env.APP_DIR) execSync('npm run build:h5')

// if the benchmark is interrupted, `process.exit` makes sure that the servers and the browser stop as well
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(1))
const startServer = (folder: string) => startSandbox({ ...process.env, APP_DIR: folder })
const appServer = await startServer(process.env.APP_DIR ?? 'dist/build/h5')
const baselineServer = await startServer(baselineFolder)
const browser = await launchBrowser()
const results: Measurement[] = []
let hasFailed = false
try {
  for (const [name, runBenchmark] of Object.entries(benchmarks)) {
    if (selectedNames.length && !selectedNames.includes(name)) continue
    const measurements = await withTimeout(
      TIMEOUT_SECONDS,
      name,
      runBenchmark({ browser, appUrl: appServer.baseUrl, baselineUrl: baselineServer.baseUrl }),
    ).catch((reason: unknown) => {
      hasFailed = true
      console.error(`${name} could not be measured:`, reason)
      return [] as Measurement[]
    })
    // closes pages that a failed benchmark has left open, because they would slow down the next one
    for (const context of browser.contexts()) await context.close()
    for (const { name, value, unit, limit } of measurements) {
      const verdict =
        limit === undefined ? '' : value <= limit ? `  at most ${limit}: ok` : `  at most ${limit}: TOO MUCH`
      console.log(
        `${name.padEnd(64)} ${value.toFixed(value < 10 ? 2 : 0).padStart(8)} ${unit.padEnd(6)}${verdict}`,
      )
    }
    results.push(...measurements)
  }
} finally {
  await browser.close()
  appServer.stop()
  baselineServer.stop()
}
process.exitCode =
  hasFailed || results.some(({ value, limit }) => limit !== undefined && value > limit) ? 1 : 0
