import { defineConfig } from '@playwright/test'
import browserBuild from '../playwright.config'

/**
 * Tests tagged `@browser-only` need what no phone has: a URL bar, a window title, a second tab, sites that embed the
 * app, or the browser's router.
 */
export default defineConfig(browserBuild, {
  testDir: '../e2e',
  globalSetup: './build.ts',
  // a run of the browser tests deletes the contents of its own output folder
  outputDir: '../dist/phone-results',
  // these tests need a large screen, a keyboard and a mouse
  testIgnore: 'desktop.spec.ts',
  grepInvert: /@browser-only/,
  // files that one test leaves in the storage would be visible to the next
  use: { reuseContext: false },
  projects: [
    { name: 'phone', use: { phone: 'os=Android' } as object },
    { name: 'older phone', use: { phone: 'os=iOS' } as object },
  ],
})
