import uniPlugin from '@dcloudio/vite-plugin-uni'
import { defineConfig, type Plugin } from 'vite'
import { flexGaps } from './scripts/flexGaps'
import { getReplySchema } from './scripts/replySchema'
import { restrictFileAccess } from './scripts/restrictFileAccess'
import { generatePagesJson } from './scripts/generatePagesJson'
import { calculateSourceDigest, STAMP_FILE } from './scripts/buildStamp'
import { splitRuntime } from './scripts/splitRuntime'

// the plugin is a CommonJS module, so its function may be in `default`
const uni = (uniPlugin as unknown as { default?: typeof uniPlugin }).default ?? uniPlugin

generatePagesJson()

const sandboxUrl = `http://127.0.0.1:${process.env.SANDBOX_PORT ?? 8081}`

/**
 * Shortens file names in the browser build, because the first script to load contains the file names of all pages.
 */
const shortFileNames: Plugin = {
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

/** Bundles the phone app into a single script, because the phone build can't load scripts on demand. */
const singleScript: Plugin = {
  name: 'single-script',
  enforce: 'post',
  apply: () => process.env.UNI_PLATFORM !== 'h5',
  config({ build }) {
    const output = build?.rollupOptions?.output
    if (output && !Array.isArray(output))
      Object.assign(output, { manualChunks: undefined, inlineDynamicImports: true })
  },
}

/**
 * Rejects sums such as `calc(0 + 1rem)`. Browsers ignore them, because the 0 has no unit. The framework turns `0rpx`
 * into a plain 0, so write `0px` in sums.
 */
const rejectInvalidCalc: Plugin = {
  name: 'validate-calc',
  enforce: 'post',
  apply: 'build',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
      const [sum] = /calc\((?:[^;}]* )?\(*0(?: [+-] [^;}]*|\))/.exec(String(file.source)) ?? []
      if (sum) this.error(`${file.fileName} has a calc() with a 0 without a unit, use 0px: ${sum}`)
    }
  },
}

/** Stores a digest of the source files in the build, so that tests can detect an outdated build. */
const buildStamp: Plugin = {
  name: 'build-stamp',
  apply: 'build',
  // the digest is calculated at the start, because the build may not contain changes that are made while it runs
  buildStart() {
    this.emitFile({ type: 'asset', fileName: STAMP_FILE, source: calculateSourceDigest() })
  },
}

/**
 * Security: the framework also passes the URL's query to the page as attributes, so a link could set `innerHTML` and
 * run a script. This plugin removes the attributes, because pages only need the query in `onLoad`.
 */
const noQueryAsAttributes: Plugin = {
  name: 'no-query-as-attributes',
  apply: () => process.env.UNI_PLATFORM === 'h5',
  transform(code, id) {
    if (!/pages-json-js$/.test(id)) return null
    const queryAttributes = /extend\(\{\},\s*props,\s*(\{\s*ref: "page"\s*\})\)/
    if (!queryAttributes.test(code))
      this.error('The framework passes the query to pages in a new way. Adapt noQueryAsAttributes to it.')
    return { code: code.replace(queryAttributes, '$1'), map: null }
  },
}

/**
 * Imports the polyfills before all other modules. An import in main.ts would be too late, because the framework adds
 * the imports of all pages above it.
 */
const polyfillsFirst: Plugin = {
  name: 'polyfills-first',
  enforce: 'post',
  transform: (code, id) =>
    /src\/main\.ts$/.test(id) ? { code: `import './platform/olderEngines'\n${code}`, map: null } : null,
}

/**
 * Serves the `static` folders in `src/ancientArt` and `src/zefDANFT` during development. In a build, the framework copies
 * these folders.
 */
const serveStaticFolders: Plugin = {
  name: 'serve-static-folders',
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
    shortFileNames,
    singleScript,
    rejectInvalidCalc,
    flexGaps,
    buildStamp,
    restrictFileAccess,
    serveStaticFolders,
    polyfillsFirst,
  ],
  // the schema is inserted as a JSON string, so that the app can parse it later and starts faster
  define: { REPLY_SCHEMA: JSON.stringify(JSON.stringify(getReplySchema())) },
  css: {
    // hides a warning that future versions of Sass will change the order of declarations after nested rules
    preprocessorOptions: { scss: { silenceDeprecations: ['mixed-decls'] } },
  },
  build: {
    commonjsOptions: { include: [/node_modules/, /\.cjs$/] },
    // merges small files, because a page loads faster with fewer requests
    rollupOptions: { output: { experimentalMinChunkSize: 20_000 } },
  },
  server: {
    // prevents other websites from reading the source files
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
      ].map((path) => [path, { target: sandboxUrl, ws: true }]),
    ),
  },
})
