/** A pseudorandom generator that always returns the same sequence for the same key. */
export class SeededRandom {
  private state: number

  constructor(key: string) {
    let hash = 2166136261
    for (const character of key) hash = Math.imul(hash ^ character.codePointAt(0)!, 16777619)
    this.state = hash >>> 0
    this.next()
  }

  next(): number {
    this.state = (this.state + 0x6d2b79f5) >>> 0
    let mixedState = this.state
    mixedState = Math.imul(mixedState ^ (mixedState >>> 15), mixedState | 1)
    mixedState ^= mixedState + Math.imul(mixedState ^ (mixedState >>> 7), mixedState | 61)
    // `>>> 0` turns the signed result of the bit operations into 0 to 4294967295, so the quotient
    // is at least 0 and always below 1.
    return ((mixedState ^ (mixedState >>> 14)) >>> 0) / 4294967296
  }

  between(min: number, max: number): number {
    return min + this.next() * (max - min)
  }

  integer(min: number, max: number): number {
    // Both ends can occur: for 1 and 3, a draw of 0.99 gives 1 + 0.99 * 3 = 3.97, which is rounded
    // down to 3.
    return Math.floor(this.between(min, max + 1))
  }

  pick<Item>(items: readonly Item[]): Item {
    return items[Math.floor(this.next() * items.length)]
  }

  chance(probability: number): boolean {
    return this.next() < probability
  }
}
