import type { App, ComponentPublicInstance } from 'vue'
import { isBrowser } from '@/platform/host'
import { loadSerif } from '@/platform/serif'
import { decodeQuery } from './openPage'

type Fields = Record<string, unknown>
type DatasetEvent = { currentTarget?: { dataset?: Fields } }

/** Assigns a value at a path such as `order.unpaid` or `catalog[0].iconUrl`. */
function assign(owner: Fields, path: string, value: unknown) {
  const names = path.split(/[.[\]]+/).filter(Boolean)
  const last = names.pop()!
  for (const [place, name] of names.entries()) {
    const next = names[place + 1] ?? last
    if (typeof owner[name] !== 'object' || owner[name] === null) owner[name] = /^\d+$/.test(next) ? [] : {}
    owner = owner[name] as Fields
  }
  owner[last] = value
}

const entities: Record<string, string> = {
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: '\u00a0',
  amp: '&',
}

/** Turns escaped server HTML back into HTML; it goes to RichText only, which cleans it. */
export const escape2Html = (text: string | null | undefined): string =>
  (text ?? '').replace(/&(?:#(\d+)|#x([\da-f]+)|([a-z]+));/gi, (whole, decimal, hex, name) => {
    if (name) return entities[name.toLowerCase()] ?? whole
    const code = decimal ? Number(decimal) : parseInt(hex, 16)
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : whole
  })

const onPhones = {
  beforeCreate(this: ComponentPublicInstance) {
    const { attrs, vnode } = this.$
    const query = attrs.__pageQuery as Fields | undefined
    if (!query) return
    decodeQuery(query)
    // the container makes attributes of them, too, and some of those are calls
    for (const name of Object.keys(query)) {
      delete attrs[name]
      delete vnode.props?.[name]
    }
    vnode.ref = null
  },
  onReady: loadSerif,
}

/** What every page and component has. */
export const pageMethods = {
  setData(this: Fields, changes: Fields) {
    for (const [path, value] of Object.entries(changes)) assign(this, path, value)
  },
  /** Hands values of a view's call to a handler that reads the event's dataset. */
  datasetHandle(event: DatasetEvent, extra: Fields) {
    const target = (event.currentTarget ??= {})
    target.dataset = { ...target.dataset, ...extra }
  },
  escape2Html,
  parseEventDynamicCode(this: Fields, event: unknown, method: string) {
    const handler = this[method]
    if (method && typeof handler === 'function') handler.call(this, event)
  },
}

/** As methods of a mixin they would be bound anew for each of the hundreds of components on a screen. */
export function pageMixin(app: App) {
  Object.assign(app.config.globalProperties, pageMethods)
  if (!isBrowser) app.mixin(onPhones)
}

declare module 'vue' {
  interface ComponentCustomProperties {
    setData(changes: Fields): void
    datasetHandle(event: DatasetEvent, extra: Fields): void
    escape2Html: typeof escape2Html
    parseEventDynamicCode(event: unknown, method: string): void
  }
}
