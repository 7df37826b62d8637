import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import './sandbox/timezone'

export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  define: { 'process.env.UNI_PLATFORM': '"h5"', REPLY_SCHEMA: '"{}"' },
  test: {
    include: ['{src,sandbox,assets,scripts}/**/*.test.ts'],
    setupFiles: ['./src/testing/phone.ts'],
    // a process per test file would take three times as long; setupFiles resets the mocked phone for each file
    isolate: false,
    // generous, so that tests don't fail on a busy machine
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
})
