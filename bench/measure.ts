import type { Browser, CDPSession, Page } from 'playwright-core'
import { phoneDevice, signInBeforeStart } from '../e2e/browser'

export interface Measurement {
  name: string
  value: number
  unit: string
  /** Maximum value; the benchmark fails above it. */
  limit?: number
}

export interface BenchContext {
  browser: Browser
  /** URL of the built app, with the sandbox as its server. */
  appUrl: string
  /** URL of a minimal uni-app project, for comparison. */
  baselineUrl: string
}

export const calculateMedian = (values: number[]) =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]

/** Rejects with a clear message if a promise takes too long. Needed for `page.evaluate`, which has no timeout. */
export async function withTimeout<Value>(
  seconds: number,
  description: string,
  promise: Promise<Value>,
): Promise<Value> {
  let timer: NodeJS.Timeout
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(
      () => reject(new Error(`${description}: timed out after ${seconds} seconds`)),
      seconds * 1000,
    )
  })
  return Promise.race([promise, timeout]).finally(() => clearTimeout(timer))
}

interface TraceEvent {
  name: string
  pid: number
  tid: number
  /** Start in microseconds of CPU time, which other programs on the machine don't affect. */
  tts: number
  /** Duration in microseconds of CPU time. */
  tdur?: number
  /** Start in microseconds of wall-clock time. */
  ts: number
  args: { data?: { type?: string; message?: string } }
}

/** Runs `action` and returns the trace events that the browser recorded during it, sorted by time. */
export async function recordTrace(
  session: CDPSession,
  action: () => Promise<unknown>,
  extraCategories: string[] = [],
): Promise<TraceEvent[]> {
  const events: TraceEvent[] = []
  const addEvents = ({ value }: { value: object[] }) => void events.push(...(value as TraceEvent[]))
  session.on('Tracing.dataCollected', addEvents)
  await session.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['devtools.timeline', ...extraCategories] },
  })
  await action()
  const tracingComplete = new Promise((resolve) => session.once('Tracing.tracingComplete', resolve))
  await session.send('Tracing.end')
  await tracingComplete
  session.off('Tracing.dataCollected', addEvents)
  return events.sort((first, second) => first.ts - second.ts)
}

/** Timeout of each step in a page. It is long, so that benchmarks don't fail on a busy machine. */
export const TIMEOUT_MS = 300_000

/** Opens an empty page with the size and features of a phone. If a user is given, the app will be signed in. */
export async function openPhone(browser: Browser, user?: { appUrl: string; mobile: string }) {
  const context = await browser.newContext(phoneDevice)
  context.setDefaultTimeout(TIMEOUT_MS)
  // tsx inserts calls of `__name` into all functions, so this helper must also exist in pages that run such functions
  await context.addInitScript('globalThis.__name = (named) => named')
  const page = await context.newPage()
  if (user) await signInBeforeStart(page, user.appUrl, user.mobile)
  const session = await context.newCDPSession(page)
  return { page, session, close: () => context.close() }
}

/** Like `openPhone`, but the CPU runs at a quarter of its speed. */
export async function openSlowPhone(browser: Browser) {
  const { page, session, close } = await openPhone(browser)
  const setSlowdown = (rate: number) => session.send('Emulation.setCPUThrottlingRate', { rate })
  await setSlowdown(4)
  return {
    page,
    session,
    /** Runs `action` without the slowdown, to save time in steps that are not measured. */
    async runAtFullSpeed(action: () => Promise<unknown>) {
      await setSlowdown(1)
      await action()
      await setSlowdown(4)
    },
    close,
  }
}

/**
 * A script that adds a mark to the trace. The mark shows `measureLongestTask` which thread is the page's main thread.
 */
export const TRACE_MARK = `console.timeStamp('page')`

/**
 * Runs `action` and returns the CPU time in milliseconds of the longest task on the page's main thread. A tap during
 * this task would have to wait until the task ends. `action` must run `TRACE_MARK` in the page.
 */
export async function measureLongestTask(
  session: CDPSession,
  action: () => Promise<unknown>,
): Promise<number> {
  const events = await recordTrace(session, action, ['disabled-by-default-devtools.timeline'])
  const markEvent = events.find(({ args }) => args.data?.message === 'page')
  const tasks = events.filter(
    ({ name, pid, tid }) => name === 'RunTask' && pid === markEvent?.pid && tid === markEvent.tid,
  )
  if (!tasks.length) throw new Error('The trace contains no task of the page')
  return Math.max(...tasks.map(({ tdur = 0 }) => tdur)) / 1000
}

/** Returns the size of the JavaScript heap in bytes, after garbage collection. */
export async function measureHeap(session: CDPSession): Promise<number> {
  for (let i = 0; i < 3; i++) await session.send('HeapProfiler.collectGarbage')
  return (await session.send('Runtime.getHeapUsage')).usedSize
}

export const waitForFrames = (page: Page, count = 2) =>
  page.evaluate(async (remainingFrames) => {
    while (remainingFrames--) await new Promise(requestAnimationFrame)
  }, count)
