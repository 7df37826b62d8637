import uniPlugin from '@dcloudio/vite-plugin-uni'
import { defineConfig, type Plugin } from 'vite'
import { writePages } from './scripts/pages'
import { splitRuntime } from './scripts/splitRuntime'

// the plugin is CommonJS: its function may sit one level down
const uni = (uniPlugin as unknown as { default?: typeof uniPlugin }).default ?? uniPlugin

writePages()

const sandbox = `http://127.0.0.1:${process.env.SANDBOX_PORT ?? 8081}`

/** The app's first script lists the files of all pages: each letter of a name is there 272 times. */
const shortNames: Plugin = {
  name: 'short-names',
  enforce: 'post',
  apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
  config: () => ({
    build: {
      rollupOptions: {
        output: { chunkFileNames: 'assets/[hash].js', assetFileNames: 'assets/[hash][extname]' },
      },
    },
  }),
}

/** Phones take the logic as one script, with what the browser loads later. */
const oneScript: Plugin = {
  name: 'one-script',
  enforce: 'post',
  apply: () => process.env.UNI_PLATFORM !== 'h5',
  config({ build }) {
    const output = build?.rollupOptions?.output
    if (output && !Array.isArray(output))
      Object.assign(output, { manualChunks: undefined, inlineDynamicImports: true })
  },
}

export default defineConfig({
  plugins: [splitRuntime, uni(), shortNames, oneScript],
  build: {
    commonjsOptions: { include: [/node_modules/, /\.cjs$/] },
    // a page that is one file and not ten is there sooner
    rollupOptions: { output: { experimentalMinChunkSize: 20_000 } },
  },
  server: {
    hmr: process.env.HMR === 'on',
    proxy: Object.fromEntries(
      [
        '/tamricwx',
        '/art',
        '/codes',
        '/media',
        '/uploads',
        '/cashier',
        '/outside',
        '/papers',
        '/chat',
        '/sandbox',
      ].map((path) => [path, { target: sandbox, ws: true }]),
    ),
  },
})
