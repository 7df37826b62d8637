import { dirname, join } from 'node:path'
import { runInNewContext } from 'node:vm'
import ts from 'typescript'
import type { Engine, Language } from './engines'

/** The names that a script engine has by itself, without a browser around it. */
export const names = runInNewContext('Object.getOwnPropertyNames(globalThis)') as string[]

/** What came later than Node's own engine is young, too. */
const younger = [
  'Iterator',
  'Temporal',
  'Float16Array',
  'DisposableStack',
  'AsyncDisposableStack',
  'SuppressedError',
]

/** The language of 2020, as the compiler describes it. */
function languageOf2020(): Language {
  const options = { lib: ['lib.es2020.d.ts'], types: [] }
  const file = join(dirname(ts.getDefaultLibFilePath(options)), options.lib[0])
  const program = ts.createProgram([file], options)
  const types = program.getTypeChecker()
  const library = program.getSourceFile(file)!
  const members = (type?: ts.Type) => type?.getProperties().map(({ name }) => name) ?? []
  const always = ['globalThis', 'undefined', 'console', 'WebAssembly']
  return Object.fromEntries(
    [...names, ...younger]
      .filter((name) => !always.includes(name))
      .map((name) => {
        const value = types.resolveName(name, undefined, ts.SymbolFlags.Value, false)
        if (!value) return [name, undefined]
        const type = types.getTypeOfSymbolAtLocation(value, library)
        const made = type.getProperty('prototype')
        return [
          name,
          { own: members(type), made: members(made && types.getTypeOfSymbolAtLocation(made, library)) },
        ]
      }),
  )
}

const language = languageOf2020()

/** By what the phone's system is called. */
export const engines: Record<string, Engine> = {
  /** The framework brings the engine of the logic, on new phones, too: as old as Chrome 83. */
  Android: { language, plain: true },
  /** iOS 14.0. */
  iOS: {
    language,
    more: ['AggregateError', 'Promise.any', 'String.replaceAll'],
    lacks: [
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
