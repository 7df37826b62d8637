/** Displayed instead of a blockchain id if the server has sent none. */
const PLACEHOLDER_CHAIN_ID = 'ba159f775ae6...'

/**
 * Returns the blockchain id to display in the row at `position`. If there are fewer ids than rows, the remaining rows
 * show the first id.
 */
export const getChainIdAt = (chainIds: readonly (string | null)[] | null | undefined, position: number) =>
  chainIds?.[0] ? (chainIds[position] ?? chainIds[0]) : PLACEHOLDER_CHAIN_ID
