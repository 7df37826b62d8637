/** Displayed instead of a blockchain id if the server has sent none. */
const PLACEHOLDER_TOKEN_ID = 'ba159f775ae6...'

/**
 * Returns the blockchain id to display in the row at `position`. If there are fewer ids than rows, the remaining rows
 * show the first id.
 */
export const getTokenIdAt = (tokenIds: readonly (string | null)[] | null | undefined, position: number) =>
  tokenIds?.[0] ? (tokenIds[position] ?? tokenIds[0]) : PLACEHOLDER_TOKEN_ID
