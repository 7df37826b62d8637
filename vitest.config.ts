import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import './sandbox/timezone'

export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  define: { 'process.env.UNI_PLATFORM': '"h5"', REPLY_FORMS: '"{}"' },
  test: {
    include: ['{src,sandbox,assets,scripts}/**/*.test.ts'],
    setupFiles: ['./src/testing/phone.ts'],
    // a process for each file takes three times as long; the phone above is new for each
    isolate: false,
    // a busy machine is no fault
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
})
