import type { App, ComponentPublicInstance } from 'vue'
import { closeTopOverlay } from '@/platform/backButton'
import { isBrowser } from '@/platform/host'
import { decodeQuery, openHomeInsteadOfExit } from './openPage'

type Fields = Record<string, unknown>
type DatasetEvent = { currentTarget?: { dataset?: Fields } }

/** Assigns a value at a path such as `order.unpaid` or `catalog[0].iconUrl`. */
function assignAtPath(target: Fields, path: string, value: unknown) {
  const propertyNames = path.split(/[.[\]]+/).filter(Boolean)
  const lastPropertyName = propertyNames.pop()!
  for (const [index, propertyName] of propertyNames.entries()) {
    const nextPropertyName = propertyNames[index + 1] ?? lastPropertyName
    if (typeof target[propertyName] !== 'object' || target[propertyName] === null)
      target[propertyName] = /^\d+$/.test(nextPropertyName) ? [] : {}
    target = target[propertyName] as Fields
  }
  target[lastPropertyName] = value
}

const characterByEntity: Record<string, string> = {
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: '\u00a0',
  amp: '&',
}

/** Decodes HTML that the server has escaped. Pass the result only to RichText, which sanitizes it. */
export const unescapeHtml = (text: string | null | undefined): string =>
  (text ?? '').replace(/&(?:#(\d+)|#x([\da-f]+)|([a-z]+));/gi, (whole, decimal, hex, name) => {
    if (name) return characterByEntity[name.toLowerCase()] ?? whole
    const code = decimal ? Number(decimal) : parseInt(hex, 16)
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : whole
  })

const phoneMixin = {
  beforeCreate(this: ComponentPublicInstance) {
    const { attrs, vnode } = this.$
    const query = attrs.__pageQuery as Fields | undefined
    if (!query) return
    decodeQuery(query)
    // the framework also turns query values into attributes of the page. They are removed, because a malicious link
    // could add event handlers this way
    for (const name of Object.keys(query)) {
      delete attrs[name]
      delete vnode.props?.[name]
    }
    vnode.ref = null
  },
  onBackPress: ({ from }: { from: string }) =>
    from === 'backbutton' && (closeTopOverlay() || openHomeInsteadOfExit()),
}

/** Methods that are available in every page and component, even if no page calls some of them at the moment. */
export const pageMethods = {
  setData(this: Fields, changes: Fields) {
    for (const [path, value] of Object.entries(changes)) assignAtPath(this, path, value)
  },
  /** Adds fields to the `dataset` of an event, from which handlers read their arguments. */
  datasetHandle(event: DatasetEvent, extraFields: Fields) {
    const target = (event.currentTarget ??= {})
    target.dataset = { ...target.dataset, ...extraFields }
  },
  unescapeHtml,
  /** Calls the component's method with the given name. Does nothing if there is no such method. */
  parseEventDynamicCode(this: Fields, event: unknown, method: string) {
    const handler = this[method]
    if (method && typeof handler === 'function') handler.call(this, event)
  },
}

/**
 * Adds `pageMethods` to all components. They are global properties instead of mixin methods, because Vue would bind
 * mixin methods again for each of the hundreds of components on a page.
 */
export function pageMixin(app: App) {
  Object.assign(app.config.globalProperties, pageMethods)
  if (!isBrowser) app.mixin(phoneMixin)
}

declare module 'vue' {
  interface ComponentCustomProperties {
    setData(changes: Fields): void
    datasetHandle(event: DatasetEvent, extraFields: Fields): void
    unescapeHtml: typeof unescapeHtml
    parseEventDynamicCode(event: unknown, method: string): void
  }
}
