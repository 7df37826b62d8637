import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import './sandbox/timezone'

export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  define: { 'process.env.UNI_PLATFORM': '"h5"', REPLY_SCHEMA: '"{}"' },
  test: {
    include: ['{src,sandbox,assets,scripts}/**/*.test.ts'],
    setupFiles: ['./src/testing/phone.ts'],
    // with a process for each test file, the tests would take three times as long. Test files can share a process,
    // because `setupFiles` resets the mocked phone for each file
    isolate: false,
    // the timeouts are long, so that tests don't fail on a busy machine
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
})
