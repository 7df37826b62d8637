import { onLoad, onReachBottom, onUnload } from '@dcloudio/uni-app'
import { computed, reactive } from 'vue'
import { withSlowNotice } from '@/app/submit'
import { usePagedList } from '@/components/pagedList'
import { showApiError } from '@/domain/account/requireSignIn'
import { fetchCollectibles } from '@/domain/digital/collectibles'
import type { CollectibleRow } from '@/domain/digital/records'
import { useProductList } from '@/domain/product/productList'
import { Mall } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'
import { addKeyword, readKeywords, storeKeywords, type Keyword } from './keywords'

interface KeywordLists {
  historyKeywordList: Keyword[]
  defaultKeyword: Keyword | null
  hotKeywordList: (Keyword & { id: number; is_hot: number })[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    SearchIndex: KeywordLists
    SearchHelper: string[]
  }
}

export interface SearchOptions {
  /** Shows the oldest entries of the history first instead of the latest. */
  oldestFirst?: boolean
  /** Alternative to the product search; returns whether it has handled the keyword. */
  searchInstead?: (keyword: string, platform: string) => boolean
}

const MAX_HISTORY_ENTRIES = 20

/** The search page: keyword suggestions, history, and results. Searches products, or collectibles with `type` "sz". */
export function useSearch(options: SearchOptions = {}) {
  const feed = useProductList()
  const collectibles = usePagedList<CollectibleRow, { searchData: string }>(fetchCollectibles)
  /** Keyword of the last product search. */
  let searchedKeyword = ''

  /** The mall whose keywords are suggested. It has to be the one that is searched. */
  const platform = () => (search.type === 'sz' ? Mall.digital : search.tradingType)

  const search = reactive({
    tradingType: '3',
    type: '',
    keyword: '',
    /** Shows results instead of keywords. */
    showsResults: false,
    suggestions: [] as string[],
    storedHistory: [] as Keyword[],
    defaultKeyword: undefined as Keyword | undefined,
    popularKeywords: [] as KeywordLists['hotKeywordList'],
    /** The software keyboard is hidden. */
    isKeyboardHidden: false,

    async loadKeywords() {
      const { keyword } = search
      const data = await dataOrUndefined(request(apiTable.SearchIndex, { platform: platform() }))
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
      const texts = await dataOrUndefined(request(apiTable.SearchHelper, { keyword, platform: platform() }))
      if (texts && keyword === search.keyword) search.suggestions = texts
    },
    onInput(keyword: string) {
      // browsers can report the last input after the search has started
      if (keyword === search.keyword) return
      search.showsResults = false
      search.keyword = keyword
      search.loadSuggestions()
    },
    onFocus() {
      search.isKeyboardHidden = false
      search.showsResults = false
      feed.list.clear()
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
      await feed.load({ tradingPlatform, keyword, sort: 'name', order: 'desc' })
      search.loadKeywords()
    },

    async clearHistory() {
      // the history of guests is only stored on the phone
      if (session.isSignedIn) {
        const reply = await withSlowNotice(request(apiTable.SearchClearHistory, {}, 'POST')).catch(
          () => undefined,
        )
        if (reply?.errno !== 0) return showApiError(reply)
      }
      search.storedHistory = []
      if (!options.oldestFirst) storeKeywords([])
    },
  })

  const history = computed(() => {
    const { storedHistory } = search
    return (options.oldestFirst ? storedHistory : [...storedHistory].reverse()).slice(0, MAX_HISTORY_ENTRIES)
  })

  const followKeyboard = ({ height }: { height: number }) => (search.isKeyboardHidden = height < 20)

  onLoad(({ tradingType, type = '' }: Record<string, string | undefined> = {}) => {
    if (tradingType) search.tradingType = tradingType
    if (!options.searchInstead) search.type = type
    search.loadKeywords()
    // not available in browsers
    uni.onKeyboardHeightChange?.(followKeyboard)
  })
  onUnload(() => uni.offKeyboardHeightChange?.(followKeyboard))
  onReachBottom(async () => {
    if (!search.showsResults) return
    if (search.type === 'sz')
      return collectibles.isComplete ? showToast('已经到底了!') : collectibles.loadMore()
    // the results on screen are artists, which have no further pages
    if (searchedKeyword !== search.keyword) return showToast('已经到底了!')
    const loadsMore = !feed.list.isComplete
    await feed.onReachBottom()
    if (loadsMore) search.loadKeywords()
  })

  return { search, history, feed, collectibles }
}

export type Search = ReturnType<typeof useSearch>
