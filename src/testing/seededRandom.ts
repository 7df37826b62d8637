/** Returns a function like `Math.random` that produces the same numbers for the same seed. */
function createGenerator(seed: number) {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296
  }
}

/** Random values for simulations in tests. The same seed produces the same values, so a failure can be repeated. */
export function createSeededRandom(seed: number) {
  const random = createGenerator(seed)
  return {
    random,
    /** Short delays are more likely than long ones. */
    randomDelay: (maxMs: number) => random() ** 3 * maxMs,
    happens: (probability: number) => random() < probability,
  }
}
