function polyfill(owner: object, methods: Record<string, unknown>) {
  for (const [name, value] of Object.entries(methods)) {
    if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true })
  }
}

// These methods are missing in iOS before 15.4 and in the JavaScript engine of the Android app, which is from 2020.
polyfill(Object, {
  hasOwn: (owner: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(owner, name),
})
polyfill(Array.prototype, {
  at<Item>(this: Item[], index: number) {
    return this[index < 0 ? this.length + index : index]
  },
})
polyfill(String.prototype, {
  replaceAll(this: string, text: string, replacement: string) {
    return this.split(text).join(replacement)
  },
})
