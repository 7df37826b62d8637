import { reactive } from 'vue'
import { openPicker } from '@/app/picker'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import type { AddressRow } from './records'

declare module '@/app/picker' {
  interface PickerResultByKind {
    /** Id of the chosen address. */
    address: number
  }
}

/**
 * The delivery address of an order. `isLocked` tells whether the order has been submitted: the address is then fixed.
 */
export function useDeliveryAddress(isLocked: () => boolean) {
  const addressBook = useAsyncData(() => dataOrThrow(request(apiTable.AddressList)))
  /**
   * Id of the most recently saved address, as read from the storage when the checkout last selected an address. Each
   * saved address is selected only once, so that the user can choose another one afterwards.
   */
  let lastSeenSavedId: unknown
  const delivery = reactive({
    addressId: '' as number | string,
    get fullAddress(): string {
      return delivery.address?.detailedAddress ?? ''
    },
    /** The chosen address; `undefined` if none is chosen, or while the address book is loading. */
    get address(): AddressRow | undefined {
      return addressBook.data?.find(({ id }) => isSameId(id, delivery.addressId))
    },
    get hasNoAddresses(): boolean {
      return addressBook.isEmpty
    },
    get isAddressChosen(): boolean {
      return Number(delivery.addressId) > 0
    },
    load: () => addressBook.reload(),
    /** Selects the most recently saved address, unless the user has chosen another one after saving it. */
    applySavedAddress() {
      const savedAddressId: unknown = uni.getStorageSync('addressId')
      if (savedAddressId && savedAddressId !== lastSeenSavedId)
        delivery.addressId = Number((lastSeenSavedId = savedAddressId))
    },
    async choose() {
      if (isLocked()) return
      delivery.addressId = await openPicker('address', '/ucenter/pages/ucenter/address/address')
      lastSeenSavedId = uni.getStorageSync('addressId')
    },
  })
  return delivery
}
