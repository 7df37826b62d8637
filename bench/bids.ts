/*
 * Measures how long a bid takes to appear on the pages of other users. Two signed-in bidders post
 * bids over HTTP while the pages record, in each animation frame, when they first display a price;
 * the delay is that time minus the time just before the request. One run compares the app with a
 * bare page on the same lot, among further socket viewers. Another uses a slow phone and a long
 * list of bids, before and after the list is expanded.
 */
import type { Browser, Page } from 'playwright-core'
import { WebSocket } from 'ws'
import { calculateMedian, openPhone, openSlowPhone, type BenchContext, type Measurement } from './measure'

/** Ids of two demo lots that need no deposit, stay open for hours and have a bid increment of 50. */
const LATENCY_LOT_ID = 10182
const LONG_LIST_LOT_ID = 10062

/**
 * Includes the two measured pages, so 18 plain sockets are added to them.
 */
const VIEWER_COUNT = 20
const BID_COUNT = 200
const LONG_LIST_LENGTH = 1000

/**
 * Replaces only the first match, so http becomes ws and https becomes wss.
 */
const getSocketUrl = (appUrl: string) => `${appUrl.replace('http', 'ws')}/tamricwx/wx/auction/guest`

async function sendPostRequest<Reply>(url: string, body: object = {}, token = ''): Promise<Reply> {
  const headers = { 'Content-Type': 'application/json', 'X-Qvr-Token': token }
  const reply = await fetch(url, { method: 'POST', headers, body: JSON.stringify(body) })
  return (await reply.json()) as Reply
}

/** Makes the page record in `window.firstShownAt` when it first displayed each price. */
const recordPriceTimes = (page: Page) =>
  page.addInitScript(() => {
    const firstShownAt: Record<string, number> = {}
    const checkPrice = () => {
      // Keeps only the digits, so a price shown as 1,250 is stored under 1250, the form in which
      // waitForPrice looks it up.
      const price = document.querySelector('.sale .price')?.textContent?.replace(/\D/g, '')
      // Only the first sighting counts; later frames with the same price leave the time alone.
      if (price) firstShownAt[price] ??= Date.now()
      requestAnimationFrame(checkPrice)
    }
    requestAnimationFrame(checkPrice)
    Object.assign(window, { firstShownAt })
  })

async function openLot(page: Page, appUrl: string, lotId: number) {
  // Must come before the navigation, since an init script only runs in documents that are loaded
  // after it was added.
  await recordPriceTimes(page)
  await page.goto(`${appUrl}/#/pages/auction/auction?id=${lotId}`)
  await page.waitForSelector('.list .row')
}

/** Opens a minimal page for comparison. It only displays the prices that it receives from the WebSocket. */
async function openLotOnBaseline(page: Page, appUrl: string, baselineUrl: string, lotId: number) {
  await recordPriceTimes(page)
  await page.goto(`${baselineUrl}/#/pages/product/product`)
  await page.evaluate(
    ([url, lotId]) => {
      // Uses the same class names as the app, so that the recorder and measureBids find the price
      // on either page.
      document.body.insertAdjacentHTML('afterbegin', '<p class="sale"><b class="price"></b></p>')
      // This function runs in the page, so WebSocket is the browser's own class here, not the
      // import from ws.
      const socket = new WebSocket(url)
      socket.onopen = () => socket.send(JSON.stringify({ type: 5, data: lotId }))
      socket.onmessage = ({ data }) => {
        const message = JSON.parse(data as string) as { type: number; data: { bidPrice: number } }
        if (message.type === 1) document.querySelector('.price')!.textContent = String(message.data.bidPrice)
      }
      // Resolves with the first message, so no bid is placed before the page is receiving.
      return new Promise((resolve) => socket.addEventListener('message', resolve, { once: true }))
    },
    [getSocketUrl(appUrl), lotId] as const,
  )
}

/** Waits until a page displays a price, and returns the time at which the price was first displayed. */
async function waitForPrice(page: Page, price: number): Promise<number> {
  // Polls until the price has an entry. A late poll doesn't distort the result, because the page
  // noted the time itself. The times are comparable only if the browser and this process share a
  // clock.
  const shownAt = await page.waitForFunction(
    (price) => (window as unknown as { firstShownAt: Record<string, number> }).firstShownAt[price],
    price,
  )
  return shownAt.jsonValue()
}

/** Makes two bidders outbid each other. Returns the milliseconds that each page took to display each bid. */
async function measureBids(
  pages: Page[],
  appUrl: string,
  lotId: number,
  bidCount: number,
): Promise<number[][]> {
  const tokens = await Promise.all(
    ['13800000001', '13800000002'].map(
      async (mobile) =>
        (await sendPostRequest<{ token: string }>(`${appUrl}/sandbox/signIn?mobile=${mobile}`)).token,
    ),
  )
  // Continues from the price on display, so the function can run again on a lot that already has
  // bids, as measureLongList does.
  let price = Number((await pages[0].textContent('.sale .price'))!.replace(/\D/g, ''))
  const timesByPage = pages.map((): number[] => [])
  for (let i = 0; i < bidCount; i++) {
    price += 50
    // Taken before the request, so the delay includes sending the bid and the server's work on it.
    const bidTime = Date.now()
    const url = `${appUrl}/tamricwx/wx/auction/handsUp/${lotId}/${price}`
    // The bidders take turns, so neither bids against their own leading bid.
    const { errno, errmsg } = await sendPostRequest<{ errno: number; errmsg: string }>(url, {}, tokens[i % 2])
    if (errno) throw new Error(`the bid was rejected: ${errmsg}`)
    // Waiting for the pages one after the other is harmless, as each has its own record. The next
    // bid starts only when all of them show this one.
    for (const [index, page] of pages.entries())
      timesByPage[index].push((await waitForPrice(page, price)) - bidTime)
  }
  return timesByPage
}

async function measureLatency({ browser, appUrl, baselineUrl }: BenchContext) {
  const [appPhone, baselinePhone] = [await openPhone(browser), await openPhone(browser)]
  await openLot(appPhone.page, appUrl, LATENCY_LOT_ID)
  await openLotOnBaseline(baselinePhone.page, appUrl, baselineUrl, LATENCY_LOT_ID)
  const otherViewers = Array.from({ length: VIEWER_COUNT - 2 }, () => {
    const socket = new WebSocket(getSocketUrl(appUrl))
    socket.on('open', () => socket.send(JSON.stringify({ type: 5, data: LATENCY_LOT_ID })))
    return socket
  })
  // The first message shows that a viewer is connected and being served; only then does the
  // bidding start.
  await Promise.all(otherViewers.map((socket) => new Promise((resolve) => socket.once('message', resolve))))
  const timesByPage = await measureBids(
    [appPhone.page, baselinePhone.page],
    appUrl,
    LATENCY_LOT_ID,
    BID_COUNT,
  )
  otherViewers.forEach((socket) => socket.close())
  await appPhone.close()
  await baselinePhone.close()
  return timesByPage
}

async function measureLongList(browser: Browser, appUrl: string) {
  // Gives the lot its 1000 earlier bids before the page loads them.
  await sendPostRequest(`${appUrl}/sandbox/updateLot`, { id: LONG_LIST_LOT_ID, bids: LONG_LIST_LENGTH })
  const { page, close } = await openSlowPhone(browser)
  await openLot(page, appUrl, LONG_LIST_LOT_ID)
  const [bidTimesWithCollapsedList] = await measureBids([page], appUrl, LONG_LIST_LOT_ID, 10)
  const longestFrameMs = await page.evaluate(async () => {
    let longestFrame = 0
    // The clock starts before the click, so the first interval includes the work that the click
    // sets off.
    let previousFrameTime = performance.now()
    document.querySelector<HTMLElement>('.list .more')!.click()
    // The number repeats LONG_LIST_LENGTH, because code that runs in the page can't see the
    // constants of this module. Change both together.
    while (document.querySelectorAll('.list .row').length < 1000) {
      await new Promise(requestAnimationFrame)
      longestFrame = Math.max(longestFrame, performance.now() - previousFrameTime)
      previousFrameTime = performance.now()
    }
    return longestFrame
  })
  // The same page is still open with its list expanded, so the difference from the first ten bids
  // comes from the longer list.
  const [bidTimesWithExpandedList] = await measureBids([page], appUrl, LONG_LIST_LOT_ID, 10)
  await close()
  return {
    collapsedMs: calculateMedian(bidTimesWithCollapsedList),
    longestFrameMs,
    expandedMs: calculateMedian(bidTimesWithExpandedList),
  }
}

/**
 * Measures the time until other users see a new bid: on a page with few bids, and on a page with a long list of bids.
 */
export async function benchBids(context: BenchContext): Promise<Measurement[]> {
  const [appTimes, baselineTimes] = await measureLatency(context)
  const { collapsedMs, longestFrameMs, expandedMs } = await measureLongList(context.browser, context.appUrl)
  return [
    { name: 'time until other users see a bid', value: calculateMedian(appTimes), unit: 'ms' },
    {
      name: 'time until other users see a bid, relative to a minimal page',
      value: calculateMedian(appTimes) / calculateMedian(baselineTimes),
      unit: 'x',
      limit: 2,
    },
    { name: `slowest of ${BID_COUNT} bids`, value: Math.max(...appTimes), unit: 'ms' },
    {
      name: `time with ${LONG_LIST_LENGTH} earlier bids, list collapsed, slow phone`,
      value: collapsedMs,
      unit: 'ms',
    },
    {
      name: `time with ${LONG_LIST_LENGTH} earlier bids, list expanded, slow phone`,
      value: expandedMs,
      unit: 'ms',
    },
    { name: 'longest frame while the list expands', value: longestFrameMs, unit: 'ms' },
  ]
}
