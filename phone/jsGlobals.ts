import { dirname, join } from 'node:path'
import { runInNewContext } from 'node:vm'
import ts from 'typescript'
import type { Engine, JsGlobals } from './engines'

/** The globals of JavaScript itself, without those of browsers or Node. */
export const jsGlobalNames = runInNewContext('Object.getOwnPropertyNames(globalThis)') as string[]

/** Globals added after 2020. They are listed here because the installed version of Node may not have them yet. */
const newerGlobals = [
  'Iterator',
  'Temporal',
  'Float16Array',
  'DisposableStack',
  'AsyncDisposableStack',
  'SuppressedError',
]

/** Reads the members of all globals in ES2020 from TypeScript's type declarations. */
function readGlobalsOf2020(): JsGlobals {
  const options = { lib: ['lib.es2020.d.ts'], types: [] }
  const declarationFile = join(dirname(ts.getDefaultLibFilePath(options)), options.lib[0])
  const program = ts.createProgram([declarationFile], options)
  const typeChecker = program.getTypeChecker()
  const library = program.getSourceFile(declarationFile)!
  const memberNames = (type?: ts.Type) => type?.getProperties().map(({ name }) => name) ?? []
  const alwaysAvailableGlobals = ['globalThis', 'undefined', 'console', 'WebAssembly']
  return Object.fromEntries(
    [...jsGlobalNames, ...newerGlobals]
      .filter((name) => !alwaysAvailableGlobals.includes(name))
      .map((name) => {
        const value = typeChecker.resolveName(name, undefined, ts.SymbolFlags.Value, false)
        if (!value) return [name, undefined]
        const type = typeChecker.getTypeOfSymbolAtLocation(value, library)
        const prototype = type.getProperty('prototype')
        return [
          name,
          {
            staticMembers: memberNames(type),
            instanceMembers: memberNames(
              prototype && typeChecker.getTypeOfSymbolAtLocation(prototype, library),
            ),
          },
        ]
      }),
  )
}

const globalsOf2020 = readGlobalsOf2020()

/** The JavaScript engine of the oldest supported phones, by operating system. */
export const engines: Record<string, Engine> = {
  /** The framework runs the app logic in an engine as old as Chrome 83, which it also installs on new phones. */
  Android: { globals: globalsOf2020, lacksIntl: true },
  /** The engine of iOS 14.0. */
  iOS: {
    globals: globalsOf2020,
    newerMembers: ['AggregateError', 'Promise.any', 'String.replaceAll'],
    missingFeatures: [
      ...['any', 'timeout'].map((name) => `AbortSignal.${name}`),
      'BroadcastChannel',
      ...['createConicGradient', 'filter', 'reset', 'roundRect'].map(
        (name) => `CanvasRenderingContext2D.prototype.${name}`,
      ),
      'CompressionStream',
      'Crypto.prototype.randomUUID',
      'DecompressionStream',
      ...['connection', 'locks', 'permissions', 'storage', 'userAgentData', 'wakeLock'].map(
        (name) => `Navigator.prototype.${name}`,
      ),
      'OffscreenCanvas',
      'TransformStream',
      'URL.canParse',
      'URL.parse',
      'cancelIdleCallback',
      'createImageBitmap',
      'navigation',
      'reportError',
      'requestIdleCallback',
      'scheduler',
      'structuredClone',
    ],
  },
}
