import { reactive } from 'vue'
import { setOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { apiTable } from '@/utils/apiTable'
import { showApiError } from '@/domain/account/requireSignIn'
import { isDefinitiveReply, request } from '@/utils/request'
import { ConsignmentTab, fetchConsignments } from './consignments'
import type { Consignment } from './records'

type ListedConsignment = Pick<Consignment, 'id' | 'price'>

/** Lets the seller take a copy off the market after a confirmation dialog. */
export function useDelisting(onEnd: (isDelisted: boolean) => void | (() => void)) {
  const submission = useSubmit()
  const delisting = reactive({
    /** The copy that the seller is about to take off the market; undefined while the dialog is closed. */
    consignment: undefined as ListedConsignment | undefined,
    openDialog(consignment: ListedConsignment) {
      delisting.consignment = consignment
    },
    /** Does nothing during the request, because the dialog has to stay open until the result is known. */
    closeDialog() {
      if (!submission.isBusy) delisting.consignment = undefined
    },
    confirm: () =>
      submission.run(async () => {
        const { id, price } = delisting.consignment!
        const reply = await setOnce(
          request(apiTable.updateSellWorks, { id, price, onSell: false }, 'PUT'),
          async () => {
            // the copy was delisted if it is neither on sale nor sold
            const { onSale, sold } = ConsignmentTab
            const rows = await Promise.all([onSale, sold].map(fetchConsignments))
            return !rows.flat().some((consignment) => consignment.id === id)
          },
        )
        if (reply.errno !== 0) showApiError(reply)
        // closes the dialog once the result is certain, even if the server has rejected the request
        if (isDefinitiveReply(reply)) delisting.consignment = undefined
        return onEnd(reply.errno === 0)
      }),
  })
  return delisting
}
