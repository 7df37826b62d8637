import { onLoad, onShow } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { setPageTitle } from '@/app/language'
import { goBack } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { ArticleType } from './records'

/** Loads the article whose id is in the URL, and reloads it whenever the page is shown. */
export function useArticle() {
  let id = ''
  const article = useAsyncData((query: { id: string }) => dataOrThrow(request(apiTable.ArticleDetail, query)))
  onLoad((query: { id?: string } = {}) => {
    id = query.id ?? ''
    if (!id) goBack()
  })
  onShow(() => void (id && article.reload({ id })))
  watch(
    () => article.data?.type,
    (type) => {
      if (type === ArticleType.news) setPageTitle('行业新闻', 'Industry news')
      else if (type !== undefined) setPageTitle('公告详情', 'Announcement')
    },
  )
  return article
}
