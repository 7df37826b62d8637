import { addOnce, ALREADY_SUBMITTED } from '@/app/sendOnce'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { everyRow, type Page } from '@/components/pagedList'
import { sayRefusal } from '@/domain/account/gate'
import { apiTable } from '@/utils/apiTable'
import { notice } from '@/utils/feedback'
import { granted, request } from '@/utils/request'
import { toMs } from '@/utils/time'
import type { GroupBuyRow } from './records'

interface Application {
  goodsId: number
  /** The platform's list of applications tells the goods by name only. */
  name: string
  /** Sheets. */
  count: number
}

export async function loadApplications(page: number): Promise<Page<GroupBuyRow>> {
  const { list, totalPages } = await granted(request(apiTable.coPurchasing, { page, size: 10 }))
  return { rows: list, more: page < totalPages }
}

/** Nothing says in which order they come. */
const allApplications = () => everyRow(loadApplications)

const apply = (application: Application) =>
  addOnce({
    // another product may have the same name
    kind: `groupBuy ${application.goodsId}`,
    send: ({ goodsId, count }: Application) => request(apiTable.coPurchasing, { goodsId, count }, 'POST'),
    fetchRows: allApplications,
    // whoever has applied unheard is told so before more is taken, however many sheets are wanted now
    requestKey: ({ name }) => [name],
    rowKey: ({ name }) => [name],
  })(application)

const openSuccess = () => openPage('/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess', {}, 'replace')

/** Applies for sheets, and takes the points for them once. `moved` hears when the balance may be another one. */
export function useApplication(moved: () => void) {
  const submit = useSubmit()

  const send = (application: Application) =>
    submit.run(
      async () => {
        const reply = await apply(application)
        if (reply.errno === 0) return openSuccess
        moved()
        if (reply.errno !== ALREADY_SUBMITTED) return sayRefusal(reply)
        const [{ count }] = (await allApplications())
          .filter(({ name }) => name === application.name)
          .map(({ coPurchasingRecord }) => coPurchasingRecord)
          .sort((one, other) => toMs(other.boughtTime) - toMs(one.boughtTime))
        void notice('', `您之前申请的${count}张已提交，如需继续申购请再次确认`)
      },
      { elsewhere: '成功申请合买，可在合买记录中查看' },
    )
  return { submit, send }
}
