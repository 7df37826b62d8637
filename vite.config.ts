import uniPlugin from '@dcloudio/vite-plugin-uni'
import { defineConfig, type Plugin } from 'vite'
import { flexGaps } from './scripts/flexGaps'
import { readReplySchema } from './scripts/replySchema'
import { restrictFileAccess } from './scripts/restrictFileAccess'
import { generatePagesJson } from './scripts/generatePagesJson'
import { digestOfSources, STAMP } from './scripts/buildStamp'
import { splitRuntime } from './scripts/splitRuntime'

// the plugin is CommonJS: its function may sit one level down
const uni = (uniPlugin as unknown as { default?: typeof uniPlugin }).default ?? uniPlugin

generatePagesJson()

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

/** `0rpx` is built to a bare 0, which is no length: a browser drops the whole line in which it is added to one. */
const soundSums: Plugin = {
  name: 'sound-sums',
  enforce: 'post',
  apply: 'build',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
      const [sum] = /calc\((?:[^;}]* )?\(*0(?: [+-] [^;}]*|\))/.exec(String(file.source)) ?? []
      if (sum) this.error(`${file.fileName} adds a 0 without a unit: ${sum}`)
    }
  },
}

/** Tests refuse a build that is older than the code. */
const stamp: Plugin = {
  name: 'stamp',
  apply: 'build',
  // what changes while it builds is not in it
  buildStart() {
    this.emitFile({ type: 'asset', fileName: STAMP, source: digestOfSources() })
  },
}

/**
 * The container's page list gives each page its query as attributes, where `innerHTML` is code. The page hears the
 * query in `onLoad`, and has no other use for it.
 */
const noQueryAsAttributes: Plugin = {
  name: 'no-query-as-attributes',
  apply: () => process.env.UNI_PLATFORM === 'h5',
  transform(code, id) {
    if (!/pages-json-js$/.test(id)) return null
    const given = /extend\(\{\},\s*props,\s*(\{\s*ref: "page"\s*\})\)/
    if (!given.test(code)) this.error('the page list hands the query to its pages in another way')
    return { code: code.replace(given, '$1'), map: null }
  },
}

/** The framework lists all pages above the app's first line, and they run before it: only this comes earlier. */
const enginesFirst: Plugin = {
  name: 'engines-first',
  enforce: 'post',
  transform: (code, id) =>
    /src\/main\.ts$/.test(id) ? { code: `import './platform/olderEngines'\n${code}`, map: null } : null,
}

/** Two folders of pages have pictures of their own: the build copies them, the compiler finds them here. */
const picturesOfFolders: Plugin = {
  name: 'pictures-of-folders',
  apply: 'serve',
  configureServer({ middlewares }) {
    middlewares.use((request, _, next) => {
      request.url = request.url?.replace(/^\/(ancientArt|zefDANFT)\/static\//, '/src/$1/static/')
      next()
    })
  },
}

export default defineConfig({
  plugins: [
    splitRuntime,
    uni(),
    noQueryAsAttributes,
    shortNames,
    oneScript,
    soundSums,
    flexGaps,
    stamp,
    restrictFileAccess,
    picturesOfFolders,
    enginesFirst,
  ],
  // as text: the app starts before it reads it
  define: { REPLY_FORMS: JSON.stringify(JSON.stringify(readReplySchema())) },
  css: {
    // for a newer Sass, declarations after nested rules have to go before them
    preprocessorOptions: { scss: { silenceDeprecations: ['mixed-decls'] } },
  },
  build: {
    commonjsOptions: { include: [/node_modules/, /\.cjs$/] },
    // a page that is one file and not ten is there sooner
    rollupOptions: { output: { experimentalMinChunkSize: 20_000 } },
  },
  server: {
    // it hands out every file of the machine: pages of other sites must not read them
    cors: false,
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
