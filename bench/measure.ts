import type { Browser, CDPSession, Page } from 'playwright-core'
import { phone, signedInAs } from '../e2e/browser'

export interface Result {
  name: string
  value: number
  unit: string
  /** The value must not be above it. */
  limit?: number
}

export interface Bench {
  browser: Browser
  /** Address of the built app with its sandbox. */
  app: string
  /** Address of an app of two pages and a tab bar, made by the same tools. */
  bare: string
}

export const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]

/** What never comes ends a bench with words: a question to a page alone would wait for ever. */
export async function withTimeout<Value>(
  seconds: number,
  what: string,
  work: Promise<Value>,
): Promise<Value> {
  let timer: NodeJS.Timeout
  const end = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`${what}: nothing within ${seconds} seconds`)), seconds * 1000)
  })
  return Promise.race([work, end]).finally(() => clearTimeout(timer))
}

interface TraceEvent {
  name: string
  pid: number
  tid: number
  /** When it began, and how long it took, in microseconds that its thread was at work: what else the machine does is not in them. */
  tts: number
  tdur?: number
  ts: number
  args: { data?: { type?: string; message?: string } }
}

/** What the browser did meanwhile. */
export async function traced(
  session: CDPSession,
  work: () => Promise<unknown>,
  more: string[] = [],
): Promise<TraceEvent[]> {
  const events: TraceEvent[] = []
  const collect = ({ value }: { value: object[] }) => void events.push(...(value as TraceEvent[]))
  session.on('Tracing.dataCollected', collect)
  await session.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['devtools.timeline', ...more] },
  })
  await work()
  const complete = new Promise((resolve) => session.once('Tracing.tracingComplete', resolve))
  await session.send('Tracing.end')
  await complete
  session.off('Tracing.dataCollected', collect)
  return events.sort((one, other) => one.ts - other.ts)
}

/** Milliseconds: on a busy machine a step takes long. */
export const TIMEOUT_MS = 300_000

export async function phoneOf(browser: Browser, user?: { base: string; mobile: string }) {
  const context = await browser.newContext(phone)
  context.setDefaultTimeout(TIMEOUT_MS)
  // the loader of these scripts names functions by a helper, which the page lacks
  await context.addInitScript('globalThis.__name = (named) => named')
  const page = await context.newPage()
  if (user) await signedInAs(page, user.base, user.mobile)
  const session = await context.newCDPSession(page)
  return { page, session, close: () => context.close() }
}

/** A page on a phone whose processor is four times slower than this one. */
export async function slowPhone(browser: Browser) {
  const { page, session, close } = await phoneOf(browser)
  const slowed = (rate: number) => session.send('Emulation.setCPUThrottlingRate', { rate })
  await slowed(4)
  return {
    page,
    session,
    /** Does at full speed what is not measured. */
    async fast(work: () => Promise<unknown>) {
      await slowed(1)
      await work()
      await slowed(4)
    },
    close,
  }
}

/** Says in a trace which thread is the page's. */
export const TRACE_MARK = `console.timeStamp('here')`

/** Milliseconds of work of the longest task of a page: as long does a tap wait at worst. The work runs `HERE` in it. */
export async function longestTask(session: CDPSession, work: () => Promise<unknown>): Promise<number> {
  const events = await traced(session, work, ['disabled-by-default-devtools.timeline'])
  const here = events.find(({ args }) => args.data?.message === 'here')
  const tasks = events.filter(
    ({ name, pid, tid }) => name === 'RunTask' && pid === here?.pid && tid === here.tid,
  )
  if (!tasks.length) throw new Error('no task of the page is in the trace')
  return Math.max(...tasks.map(({ tdur = 0 }) => tdur)) / 1000
}

/** Bytes on the heap after everything that can go has gone. */
export async function heap(session: CDPSession): Promise<number> {
  for (let i = 0; i < 3; i++) await session.send('HeapProfiler.collectGarbage')
  return (await session.send('Runtime.getHeapUsage')).usedSize
}

export const waitForFrames = (page: Page, count = 2) =>
  page.evaluate(async (left) => {
    while (left--) await new Promise(requestAnimationFrame)
  }, count)
