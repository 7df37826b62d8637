/**
 * Runs all checks: types, lint, format, both builds, unit tests, and end-to-end tests in a browser and on emulated
 * phones.
 *
 * Options for checking only the changes since main, or since the given commit:
 *   --changed [commit]   only types, lint, format and unit tests (seconds)
 *   --e2e [commit]       only affected end-to-end tests (minutes)
 */
import { spawn } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { listFilesChangedSince, findAffectedSpecs } from './affectedTests'
import { isBuildFresh } from './buildStamp'

interface TestCounts {
  passed: number
  failed: number
}

const reportFolder = mkdtempSync(join(tmpdir(), 'velmora-'))
const getReportPath = (name: string) => join(reportFolder, `${name}.json`)

/** Runs a command and prints its output only if the command fails. Resolves with true if the command succeeds. */
function runCommand(name: string, command: string, env: Record<string, string> = {}): Promise<boolean> {
  const startTime = Date.now()
  return new Promise((resolve) => {
    const childProcess = spawn(command, { shell: true, env: { ...process.env, ...env } })
    let output = ''
    childProcess.stdout.on('data', (text) => (output += text))
    childProcess.stderr.on('data', (text) => (output += text))
    childProcess.on('close', (code) => {
      const seconds = Math.round((Date.now() - startTime) / 1000)
      console.log(`${code === 0 ? 'ok  ' : 'FAIL'} ${name} (${seconds} s)`)
      if (code !== 0) console.log(output)
      resolve(code === 0)
    })
  })
}

/** Converts the result of a single check to counts, as if the check were one test. */
const toCounts = (hasPassed: boolean): TestCounts => ({
  passed: Number(hasPassed),
  failed: Number(!hasPassed),
})

/**
 * Reads how many tests of a run have passed and failed. Adds one failure if the run has no report, or if it
 * failed although all of its tests passed.
 */
function readCounts(hasPassed: boolean, readReport: () => TestCounts): TestCounts {
  try {
    const counts = readReport()
    return hasPassed || counts.failed ? counts : { ...counts, failed: 1 }
  } catch {
    return { passed: 0, failed: 1 }
  }
}

async function runUnitTests(options = ''): Promise<TestCounts> {
  const reportFile = getReportPath('unit')
  const hasPassed = await runCommand(
    'unit tests',
    `npx vitest run ${options} --reporter=default --reporter=json --outputFile=${reportFile}`,
  )
  return readCounts(hasPassed, () => {
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(reportFile, 'utf8'))
    return { passed: numPassedTests, failed: numFailedTests }
  })
}

interface Suite {
  suites?: Suite[]
  specs?: { title: string; tests: { status: string }[] }[]
}

const findFlakyTests = ({ suites = [], specs = [] }: Suite): string[] => [
  ...specs.filter(({ tests }) => tests.some(({ status }) => status === 'flaky')).map(({ title }) => title),
  ...suites.flatMap(findFlakyTests),
]

async function runE2eTests(name: string, options = ''): Promise<TestCounts> {
  const reportFile = getReportPath(name)
  const hasPassed = await runCommand(name, `npx playwright test ${options} --reporter=list,json`, {
    PLAYWRIGHT_JSON_OUTPUT_FILE: reportFile,
  })
  return readCounts(hasPassed, () => {
    const { stats, suites } = JSON.parse(readFileSync(reportFile, 'utf8'))
    for (const title of findFlakyTests({ suites })) console.log(`     flaky, passed when repeated: ${title}`)
    return { passed: stats.expected + stats.flaky, failed: stats.unexpected }
  })
}

/**
 * Options for the tests on emulated phones. Tests tagged `@phone` run on a current phone, and tests tagged `@older` on
 * an older phone. Phone tests get fewer workers, because the browser tests run at the same time.
 */
const phoneTestOptions = '-c phone --workers 30% --grep "^phone .*@phone|^older phone .*@older"'

/**
 * More workers than processors, because tests often wait for a timer. Without them, processors would be idle after the
 * phone tests have finished.
 */
const browserTestOptions = '--workers 125%'

const results: TestCounts[] = []

async function checkAll() {
  const builds = [
    runCommand('browser build', 'npx uni build -p h5'),
    runCommand('phone build', 'npx uni build -p app'),
  ]
  const [browserBuild, phoneBuild] = builds
  const noCounts = { passed: 0, failed: 0 }
  results.push(
    ...(await Promise.all([
      browserBuild.then((hasPassed) =>
        hasPassed ? runE2eTests('end-to-end tests', browserTestOptions) : noCounts,
      ),
      phoneBuild.then((hasPassed) =>
        hasPassed ? runE2eTests('end-to-end tests on phones', phoneTestOptions) : noCounts,
      ),
      // `nice` gives these checks a lower priority than the builds, because the long end-to-end tests wait for the
      // builds
      runCommand('types', 'nice npx vue-tsc --noEmit').then(toCounts),
      runCommand('lint', 'nice npx eslint . --max-warnings 0').then(toCounts),
      runCommand('format', 'nice npx prettier --check .').then(toCounts),
      runUnitTests(),
      ...builds.map((build) => build.then(toCounts)),
    ])),
  )
}

async function checkChanges(commit: string) {
  const changedFiles = listFilesChangedSince(commit)
  if (!changedFiles.length) return console.log(`There are no changes since ${commit}.`)
  const existingFiles = changedFiles.filter((file) => existsSync(file))
  const fileList = existingFiles.map((file) => `'${file}'`).join(' ')
  const lintedFiles = existingFiles.includes('eslint.config.js') ? '.' : fileList
  const cacheOptions = '--incremental --tsBuildInfoFile node_modules/.cache/types.json'
  results.push(
    ...(await Promise.all([
      runCommand('types', `npx vue-tsc --noEmit ${cacheOptions}`).then(toCounts),
      runCommand(
        'lint',
        `npx eslint --no-warn-ignored --no-error-on-unmatched-pattern --max-warnings 0 ${lintedFiles}`,
      ).then(toCounts),
      // without a file name, prettier would wait for input
      ...(fileList
        ? [runCommand('format', `npx prettier --check --ignore-unknown ${fileList}`).then(toCounts)]
        : []),
      runUnitTests(`--changed ${commit} --passWithNoTests`),
    ])),
  )
}

async function checkAffectedE2eTests(commit: string) {
  const isBuilt = isBuildFresh('h5') || (await runCommand('browser build', 'npx uni build -p h5'))
  const specs = findAffectedSpecs(listFilesChangedSince(commit)).join(' ')
  results.push(isBuilt ? await runE2eTests('end-to-end tests', specs) : toCounts(false))
}

const [option, commit = 'main'] = process.argv.slice(2)
if (option === '--changed') await checkChanges(commit)
else if (option === '--e2e') await checkAffectedE2eTests(commit)
else await checkAll()

const sumCounts = (field: keyof TestCounts) => results.reduce((total, counts) => total + counts[field], 0)
console.log(`${sumCounts('passed')} passed, ${sumCounts('failed')} failed`)
process.exitCode = sumCounts('failed') ? 1 : 0
