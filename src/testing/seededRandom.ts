/** Returns a generator of random numbers from 0 to 1. The same seed produces the same numbers. */
function createGenerator(seed: number) {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296
  }
}

/** Reproducible random values for simulations in tests. */
export function createSeededRandom(seed: number) {
  const random = createGenerator(seed)
  return {
    random,
    /** A delay up to `maxMs`; short delays are more likely. */
    randomDelay: (maxMs: number) => random() ** 3 * maxMs,
    /** Returns true with the given probability. */
    happens: (probability: number) => random() < probability,
  }
}
