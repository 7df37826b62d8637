import { addOnce, ALREADY_SUBMITTED } from '@/app/sendOnce'
import { trackCurrentPage } from '@/app/currentPage'
import { fetchNewestRows } from '@/app/newestRows'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import type { Page } from '@/components/pagedList'
import { showApiError } from '@/domain/account/requireSignIn'
import { findPriceProblem } from '@/domain/payment/pay'
import { apiTable } from '@/utils/apiTable'
import { dailyCache } from '@/utils/dailyCache'
import { showAlert } from '@/utils/feedback'
import { dataOrThrow, request } from '@/utils/request'
import { session } from '@/utils/session'
import type { GroupBuyApplication } from './records'

interface Application {
  goodsId: number
  /** Name of the product. The server's list of applications contains this name, but no product id. */
  name: string
  /** Number of shares. */
  count: number
}

async function fetchApplicationPage(page: number) {
  const query = { page, size: 10 }
  const { list: rows, totalPages: pageCount } = await dataOrThrow(request(apiTable.coPurchasing, query))
  return { rows, pageCount }
}

export async function loadApplications(page: number): Promise<Page<GroupBuyApplication>> {
  const { rows, pageCount } = await fetchApplicationPage(page)
  return { rows, hasMore: page < pageCount }
}

const fetchNewestApplications = () =>
  fetchNewestRows(fetchApplicationPage, ({ coPurchasingRecord }) => coPurchasingRecord.boughtTime)

/**
 * For each product, the number of shares in the latest application that this phone has sent. The number is stored
 * because the server's list of applications has no product ids, and two products may have the same name.
 */
const sentShareCounts = dailyCache<number>('groupBuyShareCounts')
const getCacheKey = (goodsId: number) => `${session.user.userId} ${goodsId}`

const submitApplication = (application: Application) =>
  addOnce({
    // identifies the product by its id, because another product may have the same name
    kind: `groupBuy ${application.goodsId}`,
    send({ goodsId, count }: Application) {
      sentShareCounts.set(getCacheKey(goodsId), count)
      return request(apiTable.coPurchasing, { goodsId, count }, 'POST')
    },
    // different products can have the same name, so `addOnce` also compares the times of the applications
    fetchRows: async () =>
      (await fetchNewestApplications()).map(({ id, name, coPurchasingRecord }) => ({
        id,
        name,
        addTime: coPurchasingRecord.boughtTime,
      })),
    // The key does not contain the number of shares: if the reply to an application was lost, the user is
    // informed about it before they apply again, even for another number of shares.
    requestKey: ({ name }) => [name],
    rowKey: ({ name }) => [name],
  })(application)

const openSuccessPage = () =>
  openPage('/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess', {}, 'replace')

interface ApplicationOptions {
  /** Loads the current price per share, in points, and shows it on the page. */
  fetchPrice: () => Promise<number>
  reloadBalance: () => void
}

/**
 * Applies for shares of a group buy, at most once even if the reply is lost. If the price has changed, the user is told
 * instead.
 */
export function useApplication({ fetchPrice, reloadBalance }: ApplicationOptions) {
  const submission = useSubmit()

  const send = (application: Application, displayedPrice: number) =>
    submission.run(
      async () => {
        const isStillOnPage = trackCurrentPage()
        const priceProblem = await findPriceProblem(displayedPrice, fetchPrice())
        if (!isStillOnPage()) return
        if (priceProblem) return showApiError(priceProblem.reply)
        const reply = await submitApplication(application)
        if (reply.errno === 0) return openSuccessPage
        reloadBalance()
        const count = sentShareCounts.get(getCacheKey(application.goodsId))
        if (reply.errno !== ALREADY_SUBMITTED || !count) return showApiError(reply)
        void showAlert('', `您之前申请的${count}张已提交，如需继续申购请再次确认`)
      },
      { messageAfterLeaving: '成功申请合买，可在合买记录中查看' },
    )
  return { submission, send }
}
