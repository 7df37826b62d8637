import { onLoad, onShow } from '@dcloudio/uni-app'
import { globalData } from '@/app/globalData'
import { goBack } from '@/app/openPage'
import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import './records'

/** The article that the page was opened with, asked for whenever it shows. */
export function useArticle() {
  let id = ''
  const article = useRecord((asked: { id: string }) => granted(request(apiTable.ArticleDetail, asked)))
  onLoad((query: { id?: string; title?: string } = {}) => {
    id = query.id ?? ''
    if (!id) goBack()
    else if (query.title) globalData.modifiyNav(query.title)
  })
  onShow(() => void (id && article.reload({ id })))
  return article
}
