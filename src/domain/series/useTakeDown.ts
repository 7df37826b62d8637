import { reactive } from 'vue'
import { setOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { apiTable } from '@/utils/apiTable'
import { showApiError } from '@/domain/account/requireSignIn'
import { isDefinitiveReply, request } from '@/utils/request'
import { ConsignmentTab, loadConsignments } from './consignments'
import type { Consignment } from './records'

type Listed = Pick<Consignment, 'id' | 'price'>

/** Takes a consignment off the market, once the user has said so twice. `ended` hears whether it worked. */
export function useTakeDown(ended: (isDown: boolean) => void | (() => void)) {
  const submit = useSubmit()
  const removal = reactive({
    /** What the dialog asks about. */
    listed: undefined as Listed | undefined,
    underCarriage(listed: Listed) {
      removal.listed = listed
    },
    /** Stays open while the server is asked, so that the answer is about what is on screen. */
    closePop() {
      if (!submit.busy) removal.listed = undefined
    },
    submitUnSale: () =>
      submit.run(async () => {
        const { id, price } = removal.listed!
        const reply = await setOnce(
          request(apiTable.updateSellWorks, { id, price, onSell: false }, 'PUT'),
          async () => {
            // what was sold has left the market, too
            const { onSale, sold } = ConsignmentTab
            const rows = await Promise.all([onSale, sold].map(loadConsignments))
            return !rows.flat().some((one) => one.id === id)
          },
        )
        if (reply.errno !== 0) showApiError(reply)
        // what was sold meanwhile is nothing to ask about any more
        if (isDefinitiveReply(reply)) removal.listed = undefined
        return ended(reply.errno === 0)
      }),
  })
  return removal
}
