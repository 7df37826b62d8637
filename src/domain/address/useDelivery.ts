import { reactive } from 'vue'
import { openPicker } from '@/app/picker'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import type { AddressRow } from './records'

declare module '@/app/picker' {
  interface PickerResults {
    address: number
  }
}

/** Where a checkout sends its goods: an address that the user taps in the address book. */
export function useDelivery(isFixed: () => boolean) {
  const book = useAsyncData(() => dataOrThrow(request(apiTable.AddressList)))
  /** The address that was saved last when the user last chose one. */
  let saved: unknown
  const delivery = reactive({
    addressId: '' as number | string,
    get where(): string {
      return delivery.row?.detailedAddress ?? ''
    },
    /** Nothing as long as the address book does not have it. */
    get row(): AddressRow | undefined {
      return book.data?.find(({ id }) => isSameId(id, delivery.addressId))
    },
    get isMissing(): boolean {
      return book.empty
    },
    get isKnown(): boolean {
      return Number(delivery.addressId) > 0
    },
    load: () => book.reload(),
    /** Takes what was saved since the last choice. */
    takeSaved() {
      const id: unknown = uni.getStorageSync('addressId')
      if (id && id !== saved) delivery.addressId = Number((saved = id))
    },
    /** An order that is being paid keeps its address. */
    async choose() {
      if (isFixed()) return
      delivery.addressId = await openPicker('address', '/ucenter/pages/ucenter/address/address')
      saved = uni.getStorageSync('addressId')
    },
  })
  return delivery
}
