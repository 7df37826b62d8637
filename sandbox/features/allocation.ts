const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)

/**
 * The sheets that each application wins: all it asks for while there are enough, else its share of them. What no
 * whole share takes goes to the largest remainders, the earlier ones first.
 */
export function allocateShares(counts: readonly number[], sheets: number): number[] {
  const asked = sum(counts)
  if (asked <= sheets) return [...counts]
  const won = counts.map((count) => Math.floor((count * sheets) / asked))
  const rest = (at: number) => (counts[at] * sheets) % asked
  const byRest = counts.map((_, at) => at).sort((one, other) => rest(other) - rest(one))
  for (const at of byRest.slice(0, sheets - sum(won))) won[at]++
  return won
}
