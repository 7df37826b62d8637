import { defineConfig } from '@playwright/test'
import browserBuild from '../playwright.config'

/** The same roads through the phone package: npx playwright test -c phone */
export default defineConfig(browserBuild, {
  testDir: '../e2e',
  globalSetup: './build.ts',
  projects: [
    { name: 'phone', use: { phone: 'os=Android' } as object },
    { name: 'older phone', use: { phone: 'os=iOS&engine=older' } as object },
  ],
})
