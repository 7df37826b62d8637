import type { App } from './fixtures'

/** Adds `window.waitForReplies()` to a page, which resolves when no request is pending. */
function trackRequests() {
  const { send } = XMLHttpRequest.prototype
  const pendingRequests = new Set<Promise<unknown>>()
  XMLHttpRequest.prototype.send = function (body) {
    const request = new Promise((resolve) => this.addEventListener('loadend', resolve))
    pendingRequests.add(request)
    void request.then(() => pendingRequests.delete(request))
    send.call(this, body)
  }
  const waitForReplies = async () => {
    while (pendingRequests.size) await Promise.all(pendingRequests)
  }
  Object.assign(window, { waitForReplies })
}

/** Gives the app a fake clock for `fastForwardRetries`. Must be called before the app is loaded. */
export async function prepareFastForward({ page }: App) {
  await page.clock.install()
  await page.addInitScript(trackRequests)
}

/**
 * Fast-forwards the three seconds in which the app repeats failed requests. The steps are short, because a failed
 * repetition starts the waiting time before the next one.
 */
export async function fastForwardRetries({ page }: App) {
  for (let step = 0; step < 12; step++) {
    await page.evaluate(() => (window as unknown as { waitForReplies(): Promise<void> }).waitForReplies())
    await page.clock.runFor(250)
  }
}
