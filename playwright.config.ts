import { defineConfig } from '@playwright/test'
import { chromiumPath, launchArguments, phone } from './e2e/browser'
import './sandbox/timezone'

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/setup.ts',
  fullyParallel: true,
  workers: '100%',
  // a busy machine is no fault
  timeout: 120_000,
  retries: 1,
  expect: { timeout: 20_000 },
  reporter: [['list']],
  use: {
    ...phone,
    deviceScaleFactor: 1,
    launchOptions: { executablePath: chromiumPath(), args: launchArguments },
    trace: 'off',
    reuseContext: true,
  },
})
