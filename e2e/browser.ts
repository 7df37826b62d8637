import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium, type Browser, type Page } from 'playwright-core'

export function chromiumPath(): string {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const names = ['chromium', 'chromium-browser', 'google-chrome']
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
      try {
        accessSync(join(folder, name), constants.X_OK)
        return join(folder, name)
      } catch {
        // not here
      }
    }
  }
  throw new Error('no chromium on PATH: install it or name it in CHROMIUM')
}

export const launchArguments = [
  '--disable-quic',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
]

export const launch = (): Promise<Browser> =>
  chromium.launch({ executablePath: chromiumPath(), args: launchArguments })

export const phone = {
  viewport: { width: 375, height: 812 },
  hasTouch: true,
  isMobile: true,
  deviceScaleFactor: 2,
}

/** Signs a demo user in before the app starts, as an earlier visit would have left it. */
export async function signedInAs(page: Page, base: string, mobile: string) {
  const reply = await fetch(`${base}/sandbox/signIn?mobile=${mobile}`, { method: 'POST' })
  const { token, userInfo } = (await reply.json()) as { token: string; userInfo: unknown }
  await page.addInitScript(
    ([stored, user]) => {
      // a blank page between two visits has no storage
      if (!location.host || sessionStorage.getItem('arranged')) return
      sessionStorage.setItem('arranged', 'yes')
      localStorage.setItem('token', stored)
      localStorage.setItem('userInfo', user)
    },
    [token, JSON.stringify({ type: 'object', data: userInfo })],
  )
}
