import { defineConfig } from '@playwright/test'
import browserBuild from '../playwright.config'

/**
 * Tests tagged `@browser-only` need what no phone has: a URL bar, a window title, a second tab, sites that embed the
 * app, or the browser's router.
 */
export default defineConfig(browserBuild, {
  testDir: '../e2e',
  globalSetup: './build.ts',
  // the browser's run empties its own folder
  outputDir: '../dist/phone-results',
  // a computer's screen, keys and mouse
  testIgnore: 'window.spec.ts',
  grepInvert: /@browser-only/,
  // files that one test leaves in the storage would be visible to the next
  use: { reuseContext: false },
  projects: [
    { name: 'phone', use: { phone: 'os=Android' } as object },
    { name: 'older phone', use: { phone: 'os=iOS' } as object },
  ],
})
