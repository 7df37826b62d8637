import { defineConfig } from '@playwright/test'
import { findChromium, browserArguments, phoneDevice } from './e2e/browser'
import './sandbox/timezone'

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/setup.ts',
  fullyParallel: true,
  workers: '100%',
  // the timeouts are long, so that tests don't fail on a busy machine
  timeout: 120_000,
  retries: 1,
  expect: { timeout: 20_000 },
  reporter: [['list']],
  use: {
    ...phoneDevice,
    deviceScaleFactor: 1,
    launchOptions: {
      executablePath: findChromium(),
      // tests load the app so often that optimizing its scripts takes longer than running them
      args: [...browserArguments, '--js-flags=--no-maglev,--no-turbofan'],
    },
    trace: 'off',
    reuseContext: true,
  },
})
