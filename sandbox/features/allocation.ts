const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)

/**
 * Allocates the shares of a group buy to its applicants. If there are too few shares, each applicant gets a part in
 * proportion to the request, rounded down. The shares that are left go to the applicants who lost most by rounding. If
 * several applicants have lost equally much, the earliest application comes first.
 */
export function allocateShares(requestedCounts: readonly number[], shareCount: number): number[] {
  const requestedShares = sum(requestedCounts)
  if (requestedShares <= shareCount) return [...requestedCounts]
  const allocatedCounts = requestedCounts.map((count) => Math.floor((count * shareCount) / requestedShares))
  const getRemainder = (index: number) => (requestedCounts[index] * shareCount) % requestedShares
  const indexesByRemainder = requestedCounts
    .map((_, index) => index)
    .sort((a, b) => getRemainder(b) - getRemainder(a))
  for (const index of indexesByRemainder.slice(0, shareCount - sum(allocatedCounts))) allocatedCounts[index]++
  return allocatedCounts
}
