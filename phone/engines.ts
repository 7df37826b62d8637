/**
 * Emulates the JavaScript engines of the oldest supported phones: newer features are removed from the browser, so that
 * code which uses them fails in the tests as well.
 */

/** The members that each JavaScript global had in 2020; undefined for globals that were added later. */
export type JsGlobals = Record<string, { staticMembers: string[]; instanceMembers: string[] } | undefined>

export interface Engine {
  globals: JsGlobals
  /** Globals and members newer than 2020 that this engine supports. */
  newerMembers?: string[]
  /** Whether the engine has no `Intl`, and supports only two forms of `String.normalize`. */
  lacksIntl?: boolean
  /** Browser features that this engine doesn't support, such as `URL.canParse`. */
  missingFeatures?: string[]
}

/**
 * Removes from a window the features that an older engine lacks. This function must not use anything outside of its
 * body, because tests also send its source code to the browser as an init script.
 */
export function removeNewerFeatures(
  { globals, newerMembers = [], lacksIntl, missingFeatures = [] }: Engine,
  targetWindow: object = globalThis,
) {
  const windowGlobals = targetWindow as Record<string, (object & { prototype?: object }) | undefined>
  // older engines have these members, although the type declarations don't list them
  const keptMembers = /^__|^(caller|arguments|compile|captureStackTrace|[gs]etYear|toGMTString)$/

  function removeUnknownMembers(owner: object | undefined, name: string, knownMembers: string[]) {
    if (!owner) return
    for (const [member, { value }] of Object.entries(Object.getOwnPropertyDescriptors(owner)))
      if (typeof value === 'function' && !knownMembers.includes(member) && !keptMembers.test(member))
        if (!newerMembers.includes(`${name}.${member}`)) Reflect.deleteProperty(owner, member)
  }

  const arrayPrototype = windowGlobals.Array!.prototype as unknown[]
  removeUnknownMembers(
    Object.getPrototypeOf(Object.getPrototypeOf(arrayPrototype[Symbol.iterator]())),
    'Iterator',
    [],
  )
  for (const [name, members] of Object.entries(globals)) {
    const globalValue = windowGlobals[name]
    if (!members) {
      if (!newerMembers.includes(name)) Reflect.deleteProperty(windowGlobals, name)
    } else if (typeof globalValue === 'function' || typeof globalValue === 'object') {
      removeUnknownMembers(globalValue, name, members.staticMembers)
      // inherited prototypes are included, because typed arrays inherit most members from a prototype that is not a
      // global
      for (let prototype = globalValue.prototype; prototype; prototype = Object.getPrototypeOf(prototype))
        if (prototype !== windowGlobals.Object!.prototype || name === 'Object')
          removeUnknownMembers(prototype, name, [...members.instanceMembers, 'constructor'])
    }
  }
  for (const path of missingFeatures) {
    const names = path.split('.')
    const name = names.pop()!
    const owner = names.reduce(
      (owner: object | undefined, name) => owner && Reflect.get(owner, name),
      targetWindow,
    )
    if (owner) Reflect.deleteProperty(owner, name)
  }
  if (!lacksIntl) return

  Reflect.deleteProperty(windowGlobals, 'Intl')
  const stringPrototype = windowGlobals.String!.prototype as unknown as {
    normalize(normalizationForm?: string): string
  }
  const { normalize } = stringPrototype
  stringPrototype.normalize = function (normalizationForm = 'NFC') {
    if (normalizationForm !== 'NFC' && normalizationForm !== 'NFD')
      throw new RangeError(`unsupported normalization form: ${normalizationForm}`)
    return normalize.call(this, normalizationForm)
  }
}
