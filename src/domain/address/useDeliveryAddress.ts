import { reactive } from 'vue'
import { openPicker } from '@/app/picker'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import type { AddressRow } from './records'

declare module '@/app/picker' {
  interface PickerResultByKind {
    address: number
  }
}

/** The delivery address of an order during the checkout. The user can choose it from their address book. */
export function useDeliveryAddress(isLocked: () => boolean) {
  const addressBook = useAsyncData(() => dataOrThrow(request(apiTable.AddressList)))
  /**
   * The id of the most recently saved address that the checkout has already taken into account. If the storage contains
   * another id, the user has saved an address since then.
   */
  let lastAppliedId: unknown
  const delivery = reactive({
    addressId: '' as number | string,
    get fullAddress(): string {
      return delivery.address?.detailedAddress ?? ''
    },
    /** `undefined` until the address book has loaded. */
    get address(): AddressRow | undefined {
      return addressBook.data?.find(({ id }) => isSameId(id, delivery.addressId))
    },
    get hasNoAddresses(): boolean {
      return addressBook.isEmpty
    },
    get isChosen(): boolean {
      return Number(delivery.addressId) > 0
    },
    load: () => addressBook.reload(),
    /** Selects the most recently saved address, unless the user has chosen an address after saving it. */
    applySavedAddress() {
      const id: unknown = uni.getStorageSync('addressId')
      if (id && id !== lastAppliedId) delivery.addressId = Number((lastAppliedId = id))
    },
    /** Lets the user choose an address, unless the order has been submitted: its address can no longer change. */
    async choose() {
      if (isLocked()) return
      delivery.addressId = await openPicker('address', '/ucenter/pages/ucenter/address/address')
      lastAppliedId = uni.getStorageSync('addressId')
    },
  })
  return delivery
}
