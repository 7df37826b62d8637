const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)

/**
 * Allocates the shares of a group buy: each application gets all requested shares if there are enough, otherwise a
 * proportional part. Shares left over by rounding go to the applications with the largest remainders, earlier ones
 * first.
 */
export function allocateShares(counts: readonly number[], shareCount: number): number[] {
  const requestedShares = sum(counts)
  if (requestedShares <= shareCount) return [...counts]
  const allocated = counts.map((count) => Math.floor((count * shareCount) / requestedShares))
  const remainderOf = (index: number) => (counts[index] * shareCount) % requestedShares
  const byRemainder = counts.map((_, index) => index).sort((a, b) => remainderOf(b) - remainderOf(a))
  for (const index of byRemainder.slice(0, shareCount - sum(allocated))) allocated[index]++
  return allocated
}
