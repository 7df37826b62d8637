/** An entry of the search history or of the suggested keywords. */
export interface Keyword {
  keyword: string
}

const STORAGE_KEY = 'historyKeyword'

export const readKeywords = (): Keyword[] => uni.getStorageSync(STORAGE_KEY) || []
export const storeKeywords = (keywords: Keyword[]) => uni.setStorageSync(STORAGE_KEY, keywords)

/**
 * Returns the phone's search history with the keyword added, unless it is already there. If only the server has a
 * history, returns an empty list, because the app shows the server's history.
 */
export function addKeyword(storedKeywords: Keyword[], keyword: string, hasServerHistory: boolean): Keyword[] {
  if (!storedKeywords.length) return hasServerHistory ? [] : [{ keyword }]
  return storedKeywords.some((entry) => entry.keyword === keyword)
    ? storedKeywords
    : [...storedKeywords, { keyword }]
}
