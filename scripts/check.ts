/**
 * Everything that has to be green: types, lint, format, both builds, unit tests, roads in a browser and on phones.
 * --changed leaves out the phone and the roads that nothing changed since main, or since the commit named after it.
 */
import { spawn } from 'node:child_process'
import { mkdtempSync, readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { changedSince, roadsOf } from './roads'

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

async function unitTests(): Promise<Count> {
  const file = report('unit')
  const good = await run(
    'unit tests',
    `npx vitest run --reporter=default --reporter=json --outputFile=${file}`,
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

/** Every page and the main roads; on an older script engine a few of them. */
const onPhones = '-c phone --grep "^phone .*@phone|^older phone .*@older"'

const [option, commit = 'main'] = process.argv.slice(2)
const isWhole = option !== '--changed'

const builds = [run('browser build', 'npx uni build -p h5')]
if (isWhole) builds.push(run('app build', 'npx uni build -p app'))
const counts: Count[] = await Promise.all([
  run('types', 'npx vue-tsc --noEmit').then(one),
  run('lint', 'npx eslint . --max-warnings 0').then(one),
  run('format', 'npx prettier --check .').then(one),
  unitTests(),
  ...builds.map((build) => build.then(one)),
])
const [built, packaged = false] = await Promise.all(builds)
if (built) counts.push(await roads('roads', isWhole ? '' : roadsOf(changedSince(commit)).join(' ')))
if (packaged) counts.push(await roads('roads on phones', onPhones))

const sum = (field: keyof Count) => counts.reduce((total, count) => total + count[field], 0)
console.log(`${sum('passed')} passed, ${sum('failed')} failed`)
process.exitCode = sum('failed') ? 1 : 0
