/** What an engine lacks, by what it would belong to. */
type Lacks = [owner: string, names: string[]][]

/** The language after 2020; what hangs on Iterator goes before Iterator itself. */
const language: Lacks = [
  ['Array.prototype', ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with']],
  ['Uint8Array.__proto__.prototype', ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'with']],
  ['String.prototype', ['at', 'isWellFormed', 'toWellFormed']],
  ['Object', ['hasOwn', 'groupBy']],
  ['Map', ['groupBy']],
  ['Array', ['fromAsync']],
  ['Promise', ['try', 'withResolvers']],
  ['RegExp', ['escape']],
  ['Uint8Array', ['fromBase64', 'fromHex']],
  ['Uint8Array.prototype', ['toBase64', 'toHex', 'setFromBase64', 'setFromHex']],
  [
    'Set.prototype',
    [
      'difference',
      'intersection',
      'isDisjointFrom',
      'isSubsetOf',
      'isSupersetOf',
      'symmetricDifference',
      'union',
    ],
  ],
  [
    'Iterator.prototype',
    ['drop', 'every', 'filter', 'find', 'flatMap', 'forEach', 'map', 'reduce', 'some', 'take', 'toArray'],
  ],
  ['globalThis', ['Iterator', 'WeakRef', 'FinalizationRegistry', 'structuredClone']],
]

const engines = {
  /** The script engine that the framework brings to every Android phone: as old as Chrome 83, and without Intl. */
  Android: [
    ...language,
    ['String.prototype', ['replaceAll']],
    ['Promise', ['any']],
    ['globalThis', ['AggregateError', 'Intl']],
  ] as Lacks,
  /** iOS 14.0, with what its browser lacks. */
  iOS: [
    ...language,
    ['Crypto.prototype', ['randomUUID']],
    ['Navigator.prototype', ['connection', 'locks', 'permissions', 'storage', 'userAgentData', 'wakeLock']],
    ['CanvasRenderingContext2D.prototype', ['createConicGradient', 'filter', 'reset', 'roundRect']],
    ['AbortSignal', ['any', 'timeout']],
    ['URL', ['canParse', 'parse']],
    [
      'globalThis',
      [
        'BroadcastChannel',
        'CompressionStream',
        'DecompressionStream',
        'OffscreenCanvas',
        'TransformStream',
        'cancelIdleCallback',
        'createImageBitmap',
        'navigation',
        'reportError',
        'requestIdleCallback',
        'scheduler',
      ],
    ],
  ] as Lacks,
}

export type Phone = keyof typeof engines
export const lackingOn = (phone: Phone) => engines[phone]

/** Runs in a page of its own, too, where nothing but its own lines is known. */
export function takeAway([frame, lacks]: [object | undefined, Lacks]) {
  type Owner = Record<string, object>
  for (const [path, names] of lacks) {
    let owner = (frame ?? globalThis) as Owner | undefined
    if (path !== 'globalThis') for (const name of path.split('.')) owner = owner?.[name] as Owner | undefined
    for (const name of names) if (owner) Reflect.deleteProperty(owner, name)
  }
}
