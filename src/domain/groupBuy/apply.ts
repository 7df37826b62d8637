import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { onThisPage } from '@/app/onThisPage'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { usePlaceBid } from '@/domain/auction/placeBid'
import { apiTable } from '@/utils/apiTable'
import { toast } from '@/utils/feedback'
import { reasonOf, request } from '@/utils/request'

const newest = () => request(apiTable.coPurchasing, { page: 1, size: 10 })

/**
 * Applies for sheets, and takes the points for them once: as long as nobody knows what became of an application,
 * no other one is sent. Called in the setup of the page itself.
 */
export function useApplication(refused: () => void) {
  const submit = useSubmit()
  let goodsId = 0
  /** Applications from before this one. */
  let earlier = new Set<number>()
  let isHere = () => true

  const application = shallowReactive({
    submit,
    /** Sheets of the application whose fate is open. */
    pending: 0,
    isApplied: false,

    send: (id: number, count: number) =>
      submit.run(async () => {
        if (application.isApplied) return leave()
        if (!application.pending) {
          const known = await newest()
          if (known.errno !== 0) return toast(reasonOf(known))
          earlier = new Set(known.data.list.map((row) => row.id))
          goodsId = id
          application.pending = count
          isHere = onThisPage()
        }
        if (!(await place(application.pending))) toast('暂未收到答复，正在确认申请结果')
      }),
  })

  const place = usePlaceBid({
    send: (count) => request<unknown>(apiTable.coPurchasing, { goodsId, count }, 'POST'),
    async isThere(count) {
      const reply = await newest().catch(() => undefined)
      if (reply?.errno !== 0) return undefined
      return reply.data.list.some(
        ({ id, coPurchasingRecord }) => !earlier.has(id) && coPurchasingRecord.count === count,
      )
    },
    settled(fate) {
      application.pending = 0
      if (fate === 'placed') {
        application.isApplied = true
        leave()
      } else {
        toast(reasonOf(fate === 'lost' ? undefined : fate))
        refused()
      }
    },
  })

  function leave() {
    if (isHere()) openPage('/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess', {}, 'replace')
  }
  onShow(() => application.isApplied && leave())

  return application
}
