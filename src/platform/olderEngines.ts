/** Methods that the script engines of phones got late, those of iOS with 15.4. */
function supply(owner: object, methods: Record<string, unknown>) {
  for (const [name, value] of Object.entries(methods)) {
    if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true })
  }
}

supply(Array.prototype, {
  at<Item>(this: Item[], place: number) {
    return this[place < 0 ? this.length + place : place]
  },
})
supply(String.prototype, {
  replaceAll(this: string, text: string, by: string) {
    return this.split(text).join(by)
  },
  matchAll(this: string, pattern: RegExp) {
    const all: string[][] = []
    this.replace(pattern, (...found) => String(all.push(found)))
    return all
  },
})
