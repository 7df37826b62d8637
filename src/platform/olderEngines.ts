/** Methods that script engines got late: that of iOS with 15.4, that of Android's package is of 2020 for good. */
function supply(owner: object, methods: Record<string, unknown>) {
  for (const [name, value] of Object.entries(methods)) {
    if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true })
  }
}

supply(Object, {
  hasOwn: (owner: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(owner, name),
})
supply(Array.prototype, {
  at<Item>(this: Item[], place: number) {
    return this[place < 0 ? this.length + place : place]
  },
})
supply(String.prototype, {
  replaceAll(this: string, text: string, by: string) {
    return this.split(text).join(by)
  },
})
