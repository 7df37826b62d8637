import { median, type Bench, type Result } from './measure'
import { start } from './start'

const pages = '/ucenter/pages/ucenter'

/** The first screen of the longest text against that of a short one. */
export async function benchTexts({ browser, app }: Bench): Promise<Result[]> {
  const long: number[] = []
  const short: number[] = []
  for (let i = 0; i < 15; i++) {
    long.push((await start(browser, `${app}/#${pages}/platformRules/platformRules`)).work)
    short.push((await start(browser, `${app}/#${pages}/jingpaifuwu/jingpaifuwu`)).work)
  }
  return [
    { name: 'work for the first screen of the longest text', value: median(long), unit: 'ms' },
    { name: 'the same against a short one', value: median(long) / median(short), unit: 'times', limit: 1.2 },
  ]
}
