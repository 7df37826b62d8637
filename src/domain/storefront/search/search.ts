import { onLoad, onReachBottom, onUnload } from '@dcloudio/uni-app'
import { computed, reactive } from 'vue'
import { setOnce } from '@/app/sendOnce'
import { withSlowNotice } from '@/app/submit'
import { usePagedList } from '@/components/pagedList'
import { showApiError } from '@/domain/account/requireSignIn'
import { fetchCollectibles } from '@/domain/digital/collectibles'
import type { CollectibleRow } from '@/domain/digital/records'
import { useProductList } from '@/domain/product/productList'
import { Mall } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { dataOrThrow, dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'
import { addKeyword, readKeywords, storeKeywords, type Keyword } from './keywords'

/** The keywords that are displayed before the user has typed anything. */
interface KeywordLists {
  /** The user's search history, latest first. */
  historyKeywordList: Keyword[]
  /** Searched if the user submits an empty field. */
  defaultKeyword: Keyword | null
  /** Popular keywords. `is_hot` is 1 for those that are highlighted. */
  hotKeywordList: (Keyword & { id: number; is_hot: number })[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    SearchIndex: KeywordLists
    /** Suggested keywords for a text that the user is typing. */
    SearchHelper: string[]
  }
}

export interface SearchOptions {
  /** Shows the oldest entries of the search history first. By default, the latest entries are first. */
  showsOldestFirst?: boolean
  /**
   * Called before the product search. Returns true if it has handled the keyword itself, so that no products are
   * searched.
   */
  searchInstead?: (keyword: string, platform: string) => boolean
}

const MAX_HISTORY_ENTRIES = 20

/**
 * State of the search page: suggested keywords, search history and results. Searches for collectibles if the page was
 * opened with the `type` "sz", otherwise for products.
 */
export function useSearch(options: SearchOptions = {}) {
  const products = useProductList()
  const collectibles = usePagedList<CollectibleRow, { searchData: string }>(fetchCollectibles)
  /** Keyword of the last product search. */
  let searchedKeyword = ''

  const getSearchedMallId = () => (search.type === 'sz' ? Mall.digital : search.tradingType)
  const requestKeywords = () => request(apiTable.SearchIndex, { platform: getSearchedMallId() })

  const search = reactive({
    /** Id of the mall that is searched. */
    tradingType: '3',
    /** What is searched: "sz" stands for digital collectibles, any other value for products. */
    type: '',
    keyword: '',
    /** Whether the page shows results instead of keywords. */
    showsResults: false,
    suggestions: [] as string[],
    storedHistory: [] as Keyword[],
    defaultKeyword: undefined as Keyword | undefined,
    popularKeywords: [] as KeywordLists['hotKeywordList'],
    isKeyboardHidden: false,

    async loadKeywords() {
      const { keyword } = search
      const data = await dataOrUndefined(requestKeywords())
      if (!data) return
      if (keyword) storeKeywords(addKeyword(readKeywords(), keyword, search.storedHistory.length > 0))
      const serverHistory = data.historyKeywordList ?? []
      search.storedHistory = serverHistory.length ? [...serverHistory].reverse() : readKeywords()
      search.defaultKeyword = data.defaultKeyword ?? undefined
      search.popularKeywords = data.hotKeywordList ?? []
    },

    async loadSuggestions() {
      const { keyword } = search
      if (!keyword) return
      const suggestions = await dataOrUndefined(
        request(apiTable.SearchHelper, { keyword, platform: getSearchedMallId() }),
      )
      if (suggestions && keyword === search.keyword) search.suggestions = suggestions
    },
    onInput(keyword: string) {
      // Browsers can send the last input event after the search has started. This event must not hide the results.
      if (keyword === search.keyword) return
      search.showsResults = false
      search.keyword = keyword
      search.loadSuggestions()
    },
    onFocus() {
      search.isKeyboardHidden = false
      search.showsResults = false
      products.list.clear()
      collectibles.clear()
      search.loadSuggestions()
    },
    onBlur() {
      search.isKeyboardHidden = true
    },
    clearKeyword() {
      search.showsResults = false
      search.keyword = ''
    },

    async submit(text: string) {
      const keyword = text.trim() || search.defaultKeyword?.keyword
      if (!keyword) return
      Object.assign(search, { keyword, showsResults: true })
      if (!options.searchInstead?.(keyword, search.tradingType)) await search.loadResults()
    },
    async loadResults() {
      if (search.type === 'sz') return collectibles.reload({ searchData: search.keyword })
      const { tradingType: tradingPlatform, keyword } = search
      searchedKeyword = keyword
      await products.load({ tradingPlatform, keyword, sort: 'name', order: 'desc' })
      search.loadKeywords()
    },

    async clearHistory() {
      // only signed-in users have a history on the server
      if (session.isSignedIn) {
        const reply = await withSlowNotice(
          setOnce(
            request(apiTable.SearchClearHistory, {}, 'POST'),
            async () => !(await dataOrThrow(requestKeywords())).historyKeywordList?.length,
          ),
        ).catch(() => undefined)
        if (reply?.errno !== 0) return showApiError(reply)
      }
      search.storedHistory = []
      storeKeywords([])
    },
  })

  /** The keywords of the search history that the page shows, in display order. */
  const history = computed(() => {
    const { storedHistory } = search
    return (options.showsOldestFirst ? storedHistory : [...storedHistory].reverse()).slice(
      0,
      MAX_HISTORY_ENTRIES,
    )
  })

  const onKeyboardHeightChange = ({ height }: { height: number }) => (search.isKeyboardHidden = height < 20)

  onLoad(({ tradingType, type = '' }: Record<string, string | undefined> = {}) => {
    if (tradingType) search.tradingType = tradingType
    if (!options.searchInstead) search.type = type
    search.loadKeywords()
    // browsers do not support this function
    uni.onKeyboardHeightChange?.(onKeyboardHeightChange)
  })
  onUnload(() => uni.offKeyboardHeightChange?.(onKeyboardHeightChange))
  onReachBottom(async () => {
    if (!search.showsResults) return
    if (search.type === 'sz')
      return collectibles.isComplete ? showToast('已经到底了!') : collectibles.loadMore()
    // This keyword was not used for a product search, but handled by `searchInstead`, whose results have only one page.
    if (searchedKeyword !== search.keyword) return showToast('已经到底了!')
    const loadsMore = !products.list.isComplete
    await products.onReachBottom()
    if (loadsMore) search.loadKeywords()
  })

  return { search, history, products, collectibles }
}

export type Search = ReturnType<typeof useSearch>
