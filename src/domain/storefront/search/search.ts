import { onLoad, onReachBottom, onUnload } from '@dcloudio/uni-app'
import { computed, reactive } from 'vue'
import { withSlowNotice } from '@/app/submit'
import { usePagedList } from '@/components/pagedList'
import { showApiError } from '@/domain/account/requireSignIn'
import { loadCollectibles } from '@/domain/digital/collectibles'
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
  /** The history as it is kept, oldest first; else the newest goes first. */
  keptOrder?: boolean
  /** Another search beside that for goods: true when it has taken the keyword. */
  instead?: (keyword: string, platform: string) => boolean
}

const SHOWN = 20

/** The keyword screen and the search for goods, or for digital series when the page is opened so. */
export function useSearch(form: SearchOptions = {}) {
  const feed = useProductList()
  const series = usePagedList<CollectibleRow, { searchData: string }>(loadCollectibles)
  /** What the goods were last asked for. */
  let listed = ''

  /** Whose words are suggested: what is found there must be found by them. */
  const platform = () => (search.type === 'sz' ? Mall.digital : search.tradingType)

  const search = reactive({
    tradingType: '3',
    type: '',
    keyword: '',
    /** Results are on screen, not the keywords. */
    searchStatus: false,
    helpKeyword: [] as string[],
    historyKeyword: [] as Keyword[],
    defaultKeyword: undefined as Keyword | undefined,
    hotKeyword: [] as KeywordLists['hotKeywordList'],
    /** The soft keyboard is down. */
    boardHeightChange: false,

    async getSearchKeyword() {
      const { keyword } = search
      const data = await dataOrUndefined(request(apiTable.SearchIndex, { platform: platform() }))
      if (!data) return
      if (keyword) storeKeywords(addKeyword(readKeywords(), keyword, search.historyKeyword.length > 0))
      const own = data.historyKeywordList ?? []
      search.historyKeyword = own.length ? [...own].reverse() : readKeywords()
      search.defaultKeyword = data.defaultKeyword ?? undefined
      search.hotKeyword = data.hotKeywordList ?? []
    },

    async getHelpKeyword() {
      const { keyword } = search
      if (!keyword) return
      const texts = await dataOrUndefined(request(apiTable.SearchHelper, { keyword, platform: platform() }))
      if (texts && keyword === search.keyword) search.helpKeyword = texts
    },
    inputChange(keyword: string) {
      // browsers tell the last letters late: by then they may have been searched for
      if (keyword === search.keyword) return
      search.searchStatus = false
      search.keyword = keyword
      search.getHelpKeyword()
    },
    inputFocus() {
      search.boardHeightChange = false
      search.searchStatus = false
      feed.list.clear()
      series.clear()
      search.getHelpKeyword()
    },
    inputBlur() {
      search.boardHeightChange = true
    },
    clearKeyword() {
      search.searchStatus = false
      search.keyword = ''
    },

    async getSearchResult(text: string) {
      const keyword = text.trim() || search.defaultKeyword?.keyword
      if (!keyword) return
      Object.assign(search, { keyword, searchStatus: true })
      if (!form.instead?.(keyword, search.tradingType)) await search.getGoodsList()
    },
    async getGoodsList() {
      if (search.type === 'sz') return series.reload({ searchData: search.keyword })
      const { tradingType: tradingPlatform, keyword } = search
      listed = keyword
      await feed.getGoodsList({ tradingPlatform, keyword, sort: 'name', order: 'desc' })
      search.getSearchKeyword()
    },

    async clearHistory() {
      // what a guest has searched for lies on the phone alone
      if (session.hasLogin) {
        const reply = await withSlowNotice(request(apiTable.SearchClearHistory, {}, 'POST')).catch(
          () => undefined,
        )
        if (reply?.errno !== 0) return showApiError(reply)
      }
      search.historyKeyword = []
      if (!form.keptOrder) storeKeywords([])
    },
  })

  const historys = computed(() => {
    const { historyKeyword } = search
    return (form.keptOrder ? historyKeyword : [...historyKeyword].reverse()).slice(0, SHOWN)
  })

  const followKeyboard = ({ height }: { height: number }) => (search.boardHeightChange = height < 20)

  onLoad(({ tradingType, type = '' }: Record<string, string | undefined> = {}) => {
    if (tradingType) search.tradingType = tradingType
    if (!form.instead) search.type = type
    search.getSearchKeyword()
    // browsers have no such event
    uni.onKeyboardHeightChange?.(followKeyboard)
  })
  onUnload(() => uni.offKeyboardHeightChange?.(followKeyboard))
  onReachBottom(async () => {
    if (!search.searchStatus) return
    if (search.type === 'sz') return series.ended ? showToast('已经到底了!') : series.next()
    // artists were searched: no goods go on below them
    if (listed !== search.keyword) return showToast('已经到底了!')
    const asks = !feed.list.ended
    await feed.onReachBottom()
    if (asks) search.getSearchKeyword()
  })

  return { search, historys, feed, series }
}

export type Search = ReturnType<typeof useSearch>
