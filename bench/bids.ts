import type { Browser, Page } from 'playwright-core'
import { WebSocket } from 'ws'
import { median, slowPhone, type Bench, type Result } from './measure'

/** Lots without a deposit that run for hours: both go up in steps of 50. */
const CENSER = 10182
const GOURD = 10062

const LISTENERS = 20
const BIDS = 200
const ROWS = 1000

async function post<Reply>(url: string, body: object = {}, token = ''): Promise<Reply> {
  const headers = { 'Content-Type': 'application/json', 'X-Qvr-Token': token }
  const reply = await fetch(url, { method: 'POST', headers, body: JSON.stringify(body) })
  return (await reply.json()) as Reply
}

/** Opens a lot and notes for each price when it first stood on the screen. */
async function watch(page: Page, app: string, id: number) {
  await page.addInitScript(() => {
    const seen: Record<string, number> = {}
    const look = () => {
      const price = document.querySelector('.sale .price')?.textContent?.replace(/\D/g, '')
      if (price) seen[price] ??= Date.now()
      requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
    Object.assign(window, { seen })
  })
  await page.goto(`${app}/#/pages/auction/auction?id=${id}`)
  await page.waitForSelector('.list .row')
}

/** Bids of two users by turns; resolves with the time that each took to a third one's screen. */
async function bidOn(page: Page, app: string, id: number, count: number): Promise<number[]> {
  const tokens = await Promise.all(
    ['13800000001', '13800000002'].map(
      async (mobile) => (await post<{ token: string }>(`${app}/sandbox/signIn?mobile=${mobile}`)).token,
    ),
  )
  let price = Number((await page.textContent('.sale .price'))!.replace(/\D/g, ''))
  const times = []
  for (let i = 0; i < count; i++) {
    price += 50
    const start = Date.now()
    const url = `${app}/tamricwx/wx/auction/handsUp/${id}/${price}`
    const { errno, errmsg } = await post<{ errno: number; errmsg: string }>(url, {}, tokens[i % 2])
    if (errno) throw new Error(`bid refused: ${errmsg}`)
    const shown = await page.waitForFunction(
      (price) => (window as unknown as { seen: Record<string, number> }).seen[price],
      price,
    )
    times.push((await shown.jsonValue()) - start)
  }
  return times
}

async function delivery(browser: Browser, app: string) {
  const { page, fast, close } = await slowPhone(browser)
  await watch(page, app, CENSER)
  const others = Array.from({ length: LISTENERS - 1 }, () => {
    const socket = new WebSocket(`${app.replace('http', 'ws')}/tamricwx/wx/auction/guest`)
    socket.on('open', () => socket.send(JSON.stringify({ type: 5, data: CENSER })))
    return socket
  })
  await Promise.all(others.map((socket) => new Promise((resolve) => socket.once('message', resolve))))
  let times: number[] = []
  await fast(async () => (times = await bidOn(page, app, CENSER, BIDS)))
  others.forEach((socket) => socket.close())
  await close()
  return times
}

async function longList(browser: Browser, app: string) {
  await post(`${app}/sandbox/lot`, { id: GOURD, bids: ROWS })
  const { page, close } = await slowPhone(browser)
  await watch(page, app, GOURD)
  const folded = median(await bidOn(page, app, GOURD, 10))
  const pause = await page.evaluate(async () => {
    let longest = 0
    let last = performance.now()
    document.querySelector<HTMLElement>('.list .more')!.click()
    while (document.querySelectorAll('.list .row').length < 1000) {
      await new Promise(requestAnimationFrame)
      longest = Math.max(longest, performance.now() - last)
      last = performance.now()
    }
    return longest
  })
  const open = median(await bidOn(page, app, GOURD, 10))
  await close()
  return { folded, pause, open }
}

/** From one user's bid to another one's screen, and what a long list of bids costs there. */
export async function benchBids({ browser, app }: Bench): Promise<Result[]> {
  const times = await delivery(browser, app)
  const { folded, pause, open } = await longList(browser, app)
  return [
    { name: 'bid to the screen of another bidder', value: median(times), unit: 'ms', limit: 100 },
    { name: `slowest of ${BIDS}`, value: Math.max(...times), unit: 'ms' },
    { name: `the same on a slow phone with ${ROWS} bids`, value: folded, unit: 'ms' },
    { name: 'with all of them on the page', value: open, unit: 'ms' },
    { name: 'longest pause while they come onto it', value: pause, unit: 'ms' },
  ]
}
