/**
 * Adds an emulated native container to the phone build, so that dist/build/phone/index.html runs it in a browser. As
 * on a phone, the app logic and each page have their own window, and exchange only text messages.
 */
import { copyFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { build } from 'esbuild'
import { assertFreshBuild } from '../scripts/buildStamp'
import { engines, jsGlobalNames } from './jsGlobals'

const resolvePath = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const frameworkFolder = resolvePath('../node_modules/@dcloudio')
const appBuildPath = (file: string) => resolvePath(`../dist/build/app/${file}`)
const outputPath = (file: string) => resolvePath(`../dist/build/phone/${file}`)

export default async function buildPhoneEmulator() {
  assertFreshBuild('app')
  mkdirSync(outputPath(''), { recursive: true })
  for (const file of ['index.html', 'native.css']) copyFileSync(resolvePath(file), outputPath(file))

  await build({
    entryPoints: { container: resolvePath('container.ts'), runtime: resolvePath('runtime.js') },
    outdir: outputPath(''),
    bundle: true,
    target: 'es2020',
    mainFields: ['module', 'main'],
    alias: { vue: `${frameworkFolder}/uni-app-vue/dist/vue.runtime.esm.prod.js` },
    define: {
      JS_GLOBALS: JSON.stringify(jsGlobalNames),
      ENGINES: JSON.stringify(engines),
      'process.env.NODE_ENV': '"production"',
      global: 'globalThis',
      __VUE_OPTIONS_API__: 'true',
      __VUE_PROD_DEVTOOLS__: 'false',
    },
  })

  // the app logic must not see these browser globals, but browsers do not allow deleting them. Function parameters with
  // the same names and without a value hide them
  const hideWindowGlobals = (script: string) =>
    `(function (window, document, location, top) {${script}\n}).call(undefined)`
  writeFileSync(outputPath('runtime.js'), hideWindowGlobals(readFileSync(outputPath('runtime.js'), 'utf8')))
  writeFileSync(
    outputPath('app-service.js'),
    hideWindowGlobals(readFileSync(appBuildPath('app-service.js'), 'utf8')),
  )

  const scripts = ['../app/app-config.js', '../app/app-config-service.js', 'runtime.js', 'app-service.js']
  writeFileSync(
    outputPath('logic.html'),
    `<script>parent.container.initLogic(window)</script>${scripts.map((file) => `<script src="${file}"></script>`).join('')}`,
  )
  writeFileSync(
    outputPath('view.html'),
    readFileSync(appBuildPath('__uniappview.html'), 'utf8').replace(
      '<head>',
      '<head><base href="../app/"><link rel="stylesheet" href="../phone/native.css"><script>parent.container.initView(window)</script>',
    ),
  )
}
