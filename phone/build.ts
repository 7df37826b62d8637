/**
 * Puts the built phone package into a stand-in for its native container: dist/build/phone/index.html runs it whole
 * in a browser. The logic and each page live in frames of their own, which talk only by text, as on a phone.
 */
import { copyFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { build } from 'esbuild'
import { assertFreshBuild } from '../scripts/buildStamp'
import { engines, names } from './jsGlobals'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const modules = here('../node_modules/@dcloudio')
const packaged = (file: string) => here(`../dist/build/app/${file}`)
const output = (file: string) => here(`../dist/build/phone/${file}`)

export default async function putIntoContainer() {
  assertFreshBuild('app')
  mkdirSync(output(''), { recursive: true })
  for (const file of ['index.html', 'native.css']) copyFileSync(here(file), output(file))

  await build({
    entryPoints: { container: here('container.ts'), runtime: here('runtime.js') },
    outdir: output(''),
    bundle: true,
    target: 'es2020',
    mainFields: ['module', 'main'],
    alias: { vue: `${modules}/uni-app-vue/dist/vue.runtime.esm.prod.js` },
    define: {
      LANGUAGE: JSON.stringify(names),
      ENGINES: JSON.stringify(engines),
      'process.env.NODE_ENV': '"production"',
      global: 'globalThis',
      __VUE_OPTIONS_API__: 'true',
      __VUE_PROD_DEVTOOLS__: 'false',
    },
  })

  // a browser never lets go of these names: the scripts of the logic see nothing behind them
  const alone = (script: string) =>
    `(function (window, document, location, top) {${script}\n}).call(undefined)`
  writeFileSync(output('runtime.js'), alone(readFileSync(output('runtime.js'), 'utf8')))
  writeFileSync(output('app-service.js'), alone(readFileSync(packaged('app-service.js'), 'utf8')))

  const scripts = ['../app/app-config.js', '../app/app-config-service.js', 'runtime.js', 'app-service.js']
  writeFileSync(
    output('logic.html'),
    `<script>parent.container.enterLogic(window)</script>${scripts.map((file) => `<script src="${file}"></script>`).join('')}`,
  )
  writeFileSync(
    output('view.html'),
    readFileSync(packaged('__uniappview.html'), 'utf8').replace(
      '<head>',
      '<head><base href="../app/"><link rel="stylesheet" href="../phone/native.css"><script>parent.container.enterView(window)</script>',
    ),
  )
}
