/**
 * Adds an emulated native container to the phone build, so that dist/build/phone/index.html runs the app in a
 * browser. As on a phone, the app logic and each page have their own window, and exchange only text messages.
 */
import { copyFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { build } from 'esbuild'
import { assertFreshBuild } from '../scripts/buildStamp'
import { engines, jsGlobalNames } from './jsGlobals'

const resolvePath = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const frameworkFolder = resolvePath('../node_modules/@dcloudio')
const resolveAppBuildPath = (file: string) => resolvePath(`../dist/build/app/${file}`)
const resolveOutputPath = (file: string) => resolvePath(`../dist/build/phone/${file}`)

export default async function buildPhoneEmulator() {
  assertFreshBuild('app')
  mkdirSync(resolveOutputPath(''), { recursive: true })
  for (const file of ['index.html', 'native.css']) copyFileSync(resolvePath(file), resolveOutputPath(file))

  const { permissions: modules } = JSON.parse(readFileSync(resolveAppBuildPath('manifest.json'), 'utf8')) as {
    permissions: object
  }
  await build({
    entryPoints: { nativeContainer: resolvePath('nativeContainer.ts'), runtime: resolvePath('runtime.js') },
    outdir: resolveOutputPath(''),
    bundle: true,
    target: 'es2020',
    mainFields: ['module', 'main'],
    alias: { vue: `${frameworkFolder}/uni-app-vue/dist/vue.runtime.esm.prod.js` },
    define: {
      JS_GLOBALS: JSON.stringify(jsGlobalNames),
      ENGINES: JSON.stringify(engines),
      MODULES: JSON.stringify(Object.keys(modules)),
      'process.env.NODE_ENV': '"production"',
      global: 'globalThis',
      __VUE_OPTIONS_API__: 'true',
      __VUE_PROD_DEVTOOLS__: 'false',
    },
  })

  // the app logic must not use these four globals of the browser, but browsers do not allow deleting them. Instead,
  // function parameters with the same names hide them
  const hideWindowGlobals = (script: string) =>
    `(function (window, document, location, top) {${script}\n}).call(undefined)`
  writeFileSync(
    resolveOutputPath('runtime.js'),
    hideWindowGlobals(readFileSync(resolveOutputPath('runtime.js'), 'utf8')),
  )
  writeFileSync(
    resolveOutputPath('app-service.js'),
    hideWindowGlobals(readFileSync(resolveAppBuildPath('app-service.js'), 'utf8')),
  )

  const scripts = ['../app/app-config.js', '../app/app-config-service.js', 'runtime.js', 'app-service.js']
  writeFileSync(
    resolveOutputPath('logic.html'),
    `<script>parent.nativeContainer.initLogic(window)</script>${scripts.map((file) => `<script src="${file}"></script>`).join('')}`,
  )
  writeFileSync(
    resolveOutputPath('view.html'),
    readFileSync(resolveAppBuildPath('__uniappview.html'), 'utf8').replace(
      '<head>',
      '<head><base href="../app/"><link rel="stylesheet" href="../phone/native.css"><script>parent.nativeContainer.initView(window)</script>',
    ),
  )
}
