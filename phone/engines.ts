/**
 * The script engines of the oldest phones that the app is for. A browser of today knows more: that is taken away, so
 * that a call of it fails here as it fails there.
 */

/** What each name of the language had in 2020: on itself, and on what is made by it. */
export type Language = Record<string, { own: string[]; made: string[] } | undefined>

export interface Engine {
  language: Language
  /** What it has beside that. */
  more?: string[]
  /** Built without the languages of the world: no `Intl`, and only two of the four forms that letters can take. */
  plain?: boolean
  /** What its browser lacks, by its path. */
  lacks?: string[]
}

/** Makes the engine of a window an old one. It is also sent there alone, so it needs nothing from outside. */
export function removeNewerFeatures(
  { language, more = [], plain, lacks = [] }: Engine,
  frame: object = globalThis,
) {
  const scope = frame as Record<string, (object & { prototype?: object }) | undefined>
  // older than the list of names, or the engine's own
  const isKept = /^__|^(caller|arguments|compile|captureStackTrace|[gs]etYear|toGMTString)$/

  function strip(owner: object | undefined, name: string, known: string[]) {
    if (!owner) return
    for (const [member, { value }] of Object.entries(Object.getOwnPropertyDescriptors(owner)))
      if (typeof value === 'function' && !known.includes(member) && !isKept.test(member))
        if (!more.includes(`${name}.${member}`)) Reflect.deleteProperty(owner, member)
  }

  const rows = scope.Array!.prototype as unknown[]
  strip(Object.getPrototypeOf(Object.getPrototypeOf(rows[Symbol.iterator]())), 'Iterator', [])
  for (const [name, members] of Object.entries(language)) {
    const known = scope[name]
    if (!members) {
      if (!more.includes(name)) Reflect.deleteProperty(scope, name)
    } else if (typeof known === 'function' || typeof known === 'object') {
      strip(known, name, members.own)
      // kinds of numbered rows have most of it from one that has no name
      for (let made = known.prototype; made; made = Object.getPrototypeOf(made))
        if (made !== scope.Object!.prototype || name === 'Object')
          strip(made, name, [...members.made, 'constructor'])
    }
  }
  for (const path of lacks) {
    const names = path.split('.')
    const name = names.pop()!
    const owner = names.reduce((owner: object | undefined, name) => owner && Reflect.get(owner, name), frame)
    if (owner) Reflect.deleteProperty(owner, name)
  }
  if (!plain) return

  Reflect.deleteProperty(scope, 'Intl')
  const text = scope.String!.prototype as unknown as { normalize(form?: string): string }
  const { normalize } = text
  text.normalize = function (form = 'NFC') {
    if (form !== 'NFC' && form !== 'NFD') throw new RangeError(`no such form: ${form}`)
    return normalize.call(this, form)
  }
}
