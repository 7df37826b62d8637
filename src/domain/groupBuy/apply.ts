import { sendOnce } from '@/app/sendOnce'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { sayRefusal } from '@/domain/account/gate'
import { apiTable } from '@/utils/apiTable'
import { notice } from '@/utils/feedback'
import { granted, request } from '@/utils/request'

interface Application {
  goodsId: number
  /** The platform's list of applications tells the goods by name only. */
  name: string
  /** Sheets. */
  count: number
}

async function applicationsFor(name: string) {
  const { list } = await granted(request(apiTable.coPurchasing, { page: 1, size: 10 }))
  return list.filter((row) => row.name === name)
}

const openSuccess = () => openPage('/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess', {}, 'replace')

/**
 * Applies for sheets, and takes the points for them once: as long as nobody knows what became of an application, no
 * other one for the same goods is sent. `moved` hears when the balance may be another one.
 */
export function useApplication(moved: () => void) {
  const submit = useSubmit()

  const send = ({ goodsId, name, count }: Application) =>
    submit.run(
      async () => {
        let isSent = false
        const place = () =>
          sendOnce({
            key: ['groupBuy', goodsId],
            send() {
              isSent = true
              return request(apiTable.coPurchasing, { goodsId, count }, 'POST')
            },
            look: async () => (await applicationsFor(name)).map(({ id }) => id),
          })
        let reply = await place()
        // refused was one from another page, for other sheets
        if (!isSent && reply.errno !== 0) reply = await place()
        if (reply.errno === 0 && isSent) return openSuccess
        moved()
        if (reply.errno !== 0) return sayRefusal(reply)
        const [{ coPurchasingRecord: earlier }] = await applicationsFor(name)
        void notice('', `您之前申请的${earlier.count}张已提交，如需继续申购请再次确认`)
      },
      { elsewhere: '成功申请合买，可在合买记录中查看' },
    )
  return { submit, send }
}
