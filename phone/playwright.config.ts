import { defineConfig } from '@playwright/test'
import browserBuild from '../playwright.config'

export default defineConfig(browserBuild, {
  testDir: '../e2e',
  globalSetup: './build.ts',
  // a separate folder, because the browser tests may run at the same time, and empty their folder when they start
  outputDir: '../dist/phone-results',
  // the desktop tests need a large screen, a keyboard and a mouse
  testIgnore: 'desktop.spec.ts',
  // these tests need something that phones don't have: a URL bar, a window title, a second tab, sites that embed the
  // app, or the browser's router
  grepInvert: /@browser-only/,
  projects: [
    { name: 'phone', use: { phone: 'os=Android' } as object },
    { name: 'older phone', use: { phone: 'os=iOS' } as object },
  ],
})
