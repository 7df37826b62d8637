/** Displayed instead of a blockchain id if the server has sent none. */
const PLACEHOLDER_CHAIN_ID = 'ba159f775ae6...'

/**
 * The blockchain id to display for the row at `position` in a list. `chainIds` can be shorter than the list; the
 * remaining rows then show the first id.
 */
export const getChainIdAt = (chainIds: readonly (string | null)[] | null | undefined, position: number) =>
  chainIds?.[0] ? (chainIds[position] ?? chainIds[0]) : PLACEHOLDER_CHAIN_ID
