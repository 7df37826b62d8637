/**
 * Everything that has to be green: types, lint, format, both builds, unit tests, roads in a browser and on phones.
 * Of what changed since main, or since the commit named after it, --changed checks all but the roads, in seconds;
 * --roads walks those, in minutes.
 */
import { spawn } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { changedSince, affectedSpecs } from './affectedTests'
import { isFresh } from './buildStamp'

interface Count {
  passed: number
  failed: number
}

const folder = mkdtempSync(join(tmpdir(), 'velmora-'))
const report = (name: string) => join(folder, `${name}.json`)

function run(name: string, command: string, env: Record<string, string> = {}): Promise<boolean> {
  const started = Date.now()
  return new Promise((resolve) => {
    const child = spawn(command, { shell: true, env: { ...process.env, ...env } })
    let output = ''
    child.stdout.on('data', (text) => (output += text))
    child.stderr.on('data', (text) => (output += text))
    child.on('close', (code) => {
      const seconds = Math.round((Date.now() - started) / 1000)
      console.log(`${code === 0 ? 'ok  ' : 'FAIL'} ${name} (${seconds} s)`)
      if (code !== 0) console.log(output)
      resolve(code === 0)
    })
  })
}

const one = (good: boolean): Count => ({ passed: Number(good), failed: Number(!good) })

/** The counts of a test run; a run that wrote no report, or failed beside its tests, counts as a failure. */
function counted(good: boolean, read: () => Count): Count {
  try {
    const count = read()
    return good || count.failed ? count : { ...count, failed: 1 }
  } catch {
    return { passed: 0, failed: 1 }
  }
}

async function unitTests(chosen = ''): Promise<Count> {
  const file = report('unit')
  const good = await run(
    'unit tests',
    `npx vitest run ${chosen} --reporter=default --reporter=json --outputFile=${file}`,
  )
  return counted(good, () => {
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(file, 'utf8'))
    return { passed: numPassedTests, failed: numFailedTests }
  })
}

interface Suite {
  suites?: Suite[]
  specs?: { title: string; tests: { status: string }[] }[]
}

const shaky = ({ suites = [], specs = [] }: Suite): string[] => [
  ...specs.filter(({ tests }) => tests.some(({ status }) => status === 'flaky')).map(({ title }) => title),
  ...suites.flatMap(shaky),
]

async function roads(name: string, chosen = ''): Promise<Count> {
  const file = report(name)
  const good = await run(name, `npx playwright test ${chosen} --reporter=list,json`, {
    PLAYWRIGHT_JSON_OUTPUT_FILE: file,
  })
  return counted(good, () => {
    const { stats, suites } = JSON.parse(readFileSync(file, 'utf8'))
    for (const title of shaky({ suites })) console.log(`     only at the second try: ${title}`)
    return { passed: stats.expected + stats.flaky, failed: stats.unexpected }
  })
}

/** Every page and the main roads; on an older engine a few. They use what the others leave idle, to the end. */
const onPhones = '-c phone --workers 30% --grep "^phone .*@phone|^older phone .*@older"'

const counts: Count[] = []

async function everything() {
  const builds = [run('browser build', 'npx uni build -p h5'), run('app build', 'npx uni build -p app')]
  const [built, packaged] = builds
  const none = { passed: 0, failed: 0 }
  counts.push(
    ...(await Promise.all([
      built.then((good) => (good ? roads('roads') : none)),
      packaged.then((good) => (good ? roads('roads on phones', onPhones) : none)),
      // what takes minutes goes first
      run('types', 'nice npx vue-tsc --noEmit').then(one),
      run('lint', 'nice npx eslint . --max-warnings 0').then(one),
      run('format', 'nice npx prettier --check .').then(one),
      unitTests(),
      ...builds.map((build) => build.then(one)),
    ])),
  )
}

async function whatChanged(commit: string) {
  const changed = changedSince(commit)
  if (!changed.length) return console.log(`Nothing differs from ${commit}.`)
  const files = changed.filter((file) => existsSync(file))
  const listed = files.map((file) => `'${file}'`).join(' ')
  const code = files.includes('eslint.config.js') ? '.' : listed
  const known = '--incremental --tsBuildInfoFile node_modules/.cache/types.json'
  counts.push(
    ...(await Promise.all([
      run('types', `npx vue-tsc --noEmit ${known}`).then(one),
      run(
        'lint',
        `npx eslint --no-warn-ignored --no-error-on-unmatched-pattern --max-warnings 0 ${code}`,
      ).then(one),
      // without a file it waits for one to be typed
      ...(listed ? [run('format', `npx prettier --check --ignore-unknown ${listed}`).then(one)] : []),
      unitTests(`--changed ${commit} --passWithNoTests`),
    ])),
  )
}

async function changedRoads(commit: string) {
  const built = isFresh('h5') || (await run('browser build', 'npx uni build -p h5'))
  counts.push(built ? await roads('roads', affectedSpecs(changedSince(commit)).join(' ')) : one(false))
}

const [option, commit = 'main'] = process.argv.slice(2)
if (option === '--changed') await whatChanged(commit)
else if (option === '--roads') await changedRoads(commit)
else await everything()

const sum = (field: keyof Count) => counts.reduce((total, count) => total + count[field], 0)
console.log(`${sum('passed')} passed, ${sum('failed')} failed`)
process.exitCode = sum('failed') ? 1 : 0
