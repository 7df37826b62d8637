/** Numbers below 1 by chance, the same ones for the same seed. */
function numbers(seed: number) {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296
  }
}

/** What happens by chance in one life, the same for the same seed. */
export function seededRandom(seed: number) {
  const chance = numbers(seed)
  return {
    chance,
    /** Mostly short. */
    upTo: (ms: number) => chance() ** 3 * ms,
    is: (share: number) => chance() < share,
  }
}
