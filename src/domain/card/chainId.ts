const PLACEHOLDER_CHAIN_ID = 'ba159f775ae6...'

/** The chain id displayed in the row at this position of a list. */
export const chainIdAt = (chain: readonly (string | null)[] | null | undefined, position: number) =>
  chain?.[0] ? (chain[position] ?? chain[0]) : PLACEHOLDER_CHAIN_ID
