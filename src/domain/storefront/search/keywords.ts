export interface Keyword {
  keyword: string
}

const STORAGE_KEY = 'historyKeyword'

export const readKeywords = (): Keyword[] => uni.getStorageSync(STORAGE_KEY) || []
export const storeKeywords = (keywords: Keyword[]) => uni.setStorageSync(STORAGE_KEY, keywords)

/**
 * Adds a keyword to the search history stored on the phone. A known keyword keeps its position. No history is started
 * on the phone if the server already has one.
 */
export function addKeyword(stored: Keyword[], keyword: string, hasServerHistory: boolean): Keyword[] {
  if (!stored.length) return hasServerHistory ? [] : [{ keyword }]
  return stored.some((entry) => entry.keyword === keyword) ? stored : [...stored, { keyword }]
}
