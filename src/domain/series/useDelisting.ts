import { reactive } from 'vue'
import { setOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { apiTable } from '@/utils/apiTable'
import { showApiError } from '@/domain/account/requireSignIn'
import { isDefinitiveReply, request } from '@/utils/request'
import { ConsignmentTab, fetchConsignments } from './consignments'
import type { Consignment } from './records'

type ListedConsignment = Pick<Consignment, 'id' | 'price'>

/** Takes a consignment off the market after a confirmation dialog. */
export function useDelisting(onEnd: (isDelisted: boolean) => void | (() => void)) {
  const submit = useSubmit()
  const delisting = reactive({
    /** The consignment that the open dialog is about. */
    consignment: undefined as ListedConsignment | undefined,
    openDialog(consignment: ListedConsignment) {
      delisting.consignment = consignment
    },
    /** Does nothing during the request, so that its result refers to the dialog on screen. */
    closeDialog() {
      if (!submit.isBusy) delisting.consignment = undefined
    },
    confirm: () =>
      submit.run(async () => {
        const { id, price } = delisting.consignment!
        const reply = await setOnce(
          request(apiTable.updateSellWorks, { id, price, onSell: false }, 'PUT'),
          async () => {
            // a copy that is no longer on sale may have been sold, not delisted
            const { onSale, sold } = ConsignmentTab
            const rows = await Promise.all([onSale, sold].map(fetchConsignments))
            return !rows.flat().some((row) => row.id === id)
          },
        )
        if (reply.errno !== 0) showApiError(reply)
        // after a definitive reply, even a rejection, there is nothing left to confirm
        if (isDefinitiveReply(reply)) delisting.consignment = undefined
        return onEnd(reply.errno === 0)
      }),
  })
  return delisting
}
