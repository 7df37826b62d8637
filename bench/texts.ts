import { calculateMedian, type BenchContext, type Measurement } from './measure'
import { measureStart } from './start'

const PAGES_FOLDER = '/ucenter/pages/ucenter'

/** Measures how long pages with legal texts take to open. A long text must open almost as fast as a short text. */
export async function benchTexts({ browser, appUrl }: BenchContext): Promise<Measurement[]> {
  const longTextTimes: number[] = []
  const shortTextTimes: number[] = []
  for (let i = 0; i < 15; i++) {
    longTextTimes.push(
      (await measureStart(browser, `${appUrl}/#${PAGES_FOLDER}/platformRules/platformRules`)).cpuMs,
    )
    shortTextTimes.push(
      (await measureStart(browser, `${appUrl}/#${PAGES_FOLDER}/jingpaifuwu/jingpaifuwu`)).cpuMs,
    )
  }
  return [
    { name: 'CPU time to open the longest text', value: calculateMedian(longTextTimes), unit: 'ms' },
    {
      name: 'longest text, relative to a short one',
      value: calculateMedian(longTextTimes) / calculateMedian(shortTextTimes),
      unit: 'x',
      limit: 1.2,
    },
  ]
}
