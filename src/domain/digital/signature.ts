/** By goods: what the private signature of a piece about to be bought is read with. It stands in no address. */
export const passwords = new Map<number, string>()
