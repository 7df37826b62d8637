import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { onThisPage } from '@/app/onThisPage'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { useSendOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { notice, toast } from '@/utils/feedback'
import { reasonOf, request } from '@/utils/request'
import { session } from '@/utils/session'
import type { GroupBuyRow } from './records'

interface Application {
  goodsId: number
  count: number
  /** Records of applications from before this one. */
  earlier: Set<number>
  token: string
  /** The call ended without an answer. */
  isLost?: boolean
}

/** Sent, and the user has not been told what became of it; the page that sent it may be gone. */
let open: Application | undefined

const newest = () => request(apiTable.coPurchasing, { page: 1, size: 10 })

const isOpen = ({ id, coPurchasingRecord }: GroupBuyRow) =>
  coPurchasingRecord.count === open?.count && !open.earlier.has(id)

const UNKNOWN = '暂未收到答复，正在确认申请结果'

/**
 * Applies for sheets, and takes the points for them once: as long as nobody knows what became of an application,
 * no other one is sent. Called in the setup of the page itself.
 */
export function useApplication(refused: () => void) {
  const submit = useSubmit()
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
          isHere = onThisPage()
          const known = await newest()
          if (known.errno !== 0) return toast(reasonOf(known))
          const { list } = known.data
          if (open?.token === session.token) {
            if (list.some(isOpen)) return tellEarlier()
            if (!open.isLost) return toast(UNKNOWN)
          }
          open = { goodsId: id, count, earlier: new Set(list.map((row) => row.id)), token: session.token }
          application.pending = count
        }
        if (!(await place(application.pending))) toast(UNKNOWN)
      }),
  })

  const place = useSendOnce({
    send(count) {
      const sent = open!
      const call = request(apiTable.coPurchasing, { goodsId: sent.goodsId, count }, 'POST')
      call.then(
        ({ errno }) => errno !== 0 && open === sent && (open = undefined),
        () => (sent.isLost = true),
      )
      return call
    },
    async isThere() {
      const reply = await newest().catch(() => undefined)
      return reply?.errno === 0 ? reply.data.list.some(isOpen) : undefined
    },
    settled(fate) {
      application.pending = 0
      if (fate === 'placed') applied()
      else {
        open = undefined
        toast(reasonOf(fate === 'lost' ? undefined : fate))
        refused()
      }
    },
  })

  function applied() {
    open = undefined
    application.isApplied = true
    leave()
  }
  /** Its page was closed before the answer came. */
  function tellEarlier() {
    const { count } = open!
    open = undefined
    refused()
    void notice('', `您之前申请的${count}张已提交，如需继续申购请再次确认`)
  }
  function leave() {
    if (isHere()) openPage('/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess', {}, 'replace')
  }
  onShow(() => application.isApplied && leave())

  return application
}
