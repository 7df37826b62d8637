import type { Browser, Page } from 'playwright-core'
import { WebSocket } from 'ws'
import { median, phoneOf, slowPhone, type Bench, type Result } from './measure'

/** Lots without a deposit that run for hours: both go up in steps of 50. */
const CENSER = 10182
const GOURD = 10062

const LISTENERS = 20
const BIDS = 200
const ROWS = 1000

const socketOf = (app: string) => `${app.replace('http', 'ws')}/tamricwx/wx/auction/guest`

async function post<Reply>(url: string, body: object = {}, token = ''): Promise<Reply> {
  const headers = { 'Content-Type': 'application/json', 'X-Qvr-Token': token }
  const reply = await fetch(url, { method: 'POST', headers, body: JSON.stringify(body) })
  return (await reply.json()) as Reply
}

/** Notes for each price when it first stood on the screen. */
const noteTimes = (page: Page) =>
  page.addInitScript(() => {
    const seen: Record<string, number> = {}
    const look = () => {
      const price = document.querySelector('.sale .price')?.textContent?.replace(/\D/g, '')
      if (price) seen[price] ??= Date.now()
      requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
    Object.assign(window, { seen })
  })

/** Opens a lot. */
async function watch(page: Page, app: string, id: number) {
  await noteTimes(page)
  await page.goto(`${app}/#/pages/auction/auction?id=${id}`)
  await page.waitForSelector('.list .row')
}

/** A bare page that does nothing but write each price of a lot as it comes. */
async function watchBarely(page: Page, app: string, bare: string, id: number) {
  await noteTimes(page)
  await page.goto(`${bare}/#/pages/piece/piece`)
  await page.evaluate(
    ([address, id]) => {
      document.body.insertAdjacentHTML('afterbegin', '<p class="sale"><b class="price"></b></p>')
      const socket = new WebSocket(address)
      socket.onopen = () => socket.send(JSON.stringify({ type: 5, data: id }))
      socket.onmessage = ({ data }) => {
        const frame = JSON.parse(data as string) as { type: number; data: { bidPrice: number } }
        if (frame.type === 1) document.querySelector('.price')!.textContent = String(frame.data.bidPrice)
      }
      return new Promise((resolve) => socket.addEventListener('message', resolve, { once: true }))
    },
    [socketOf(app), id] as const,
  )
}

/** When a price first stood on a screen. */
async function timeOf(page: Page, price: number): Promise<number> {
  const shown = await page.waitForFunction(
    (price) => (window as unknown as { seen: Record<string, number> }).seen[price],
    price,
  )
  return shown.jsonValue()
}

/** Bids of two users by turns; resolves with the time that each took to a third one's screen, or to several. */
async function bidOn(pages: Page[], app: string, id: number, count: number): Promise<number[][]> {
  const tokens = await Promise.all(
    ['13800000001', '13800000002'].map(
      async (mobile) => (await post<{ token: string }>(`${app}/sandbox/signIn?mobile=${mobile}`)).token,
    ),
  )
  let price = Number((await pages[0].textContent('.sale .price'))!.replace(/\D/g, ''))
  const times = pages.map((): number[] => [])
  for (let i = 0; i < count; i++) {
    price += 50
    const start = Date.now()
    const url = `${app}/tamricwx/wx/auction/handsUp/${id}/${price}`
    const { errno, errmsg } = await post<{ errno: number; errmsg: string }>(url, {}, tokens[i % 2])
    if (errno) throw new Error(`bid refused: ${errmsg}`)
    for (const [place, page] of pages.entries()) times[place].push((await timeOf(page, price)) - start)
  }
  return times
}

async function delivery({ browser, app, bare }: Bench) {
  const [ours, theirs] = [await phoneOf(browser), await phoneOf(browser)]
  await watch(ours.page, app, CENSER)
  await watchBarely(theirs.page, app, bare, CENSER)
  const others = Array.from({ length: LISTENERS - 2 }, () => {
    const socket = new WebSocket(socketOf(app))
    socket.on('open', () => socket.send(JSON.stringify({ type: 5, data: CENSER })))
    return socket
  })
  await Promise.all(others.map((socket) => new Promise((resolve) => socket.once('message', resolve))))
  const times = await bidOn([ours.page, theirs.page], app, CENSER, BIDS)
  others.forEach((socket) => socket.close())
  await ours.close()
  await theirs.close()
  return times
}

async function longList(browser: Browser, app: string) {
  await post(`${app}/sandbox/lot`, { id: GOURD, bids: ROWS })
  const { page, close } = await slowPhone(browser)
  await watch(page, app, GOURD)
  const [folded] = await bidOn([page], app, GOURD, 10)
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
  const [open] = await bidOn([page], app, GOURD, 10)
  await close()
  return { folded: median(folded), pause, open: median(open) }
}

/** From one user's bid to another one's screen, and what a long list of bids costs there. */
export async function benchBids(bench: Bench): Promise<Result[]> {
  const [times, bareTimes] = await delivery(bench)
  const { folded, pause, open } = await longList(bench.browser, bench.app)
  return [
    { name: 'bid to the screen of another bidder', value: median(times), unit: 'ms' },
    { name: 'against a bare page', value: median(times) / median(bareTimes), unit: 'times', limit: 2 },
    { name: `slowest of ${BIDS}`, value: Math.max(...times), unit: 'ms' },
    { name: `the same on a slow phone with ${ROWS} bids`, value: folded, unit: 'ms' },
    { name: 'with all of them on the page', value: open, unit: 'ms' },
    { name: 'longest pause while they come onto it', value: pause, unit: 'ms' },
  ]
}
