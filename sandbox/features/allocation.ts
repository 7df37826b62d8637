const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)

/**
 * Allocates the shares of a group buy: each application gets all requested shares if there are enough, otherwise a
 * proportional part. Shares left over by rounding go to the applications with the largest remainders, earlier ones
 * first.
 */
export function allocateShares(requestedCounts: readonly number[], shareCount: number): number[] {
  const requestedShares = sum(requestedCounts)
  if (requestedShares <= shareCount) return [...requestedCounts]
  const allocatedCounts = requestedCounts.map((count) => Math.floor((count * shareCount) / requestedShares))
  const remainderOf = (index: number) => (requestedCounts[index] * shareCount) % requestedShares
  const indexesByRemainder = requestedCounts
    .map((_, index) => index)
    .sort((a, b) => remainderOf(b) - remainderOf(a))
  for (const index of indexesByRemainder.slice(0, shareCount - sum(allocatedCounts))) allocatedCounts[index]++
  return allocatedCounts
}
