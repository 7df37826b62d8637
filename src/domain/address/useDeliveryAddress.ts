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

/** The delivery address of an order during the checkout. The user can choose it from their address book. */
export function useDeliveryAddress(isLocked: () => boolean) {
  const addressBook = useAsyncData(() => dataOrThrow(request(apiTable.AddressList)))
  /**
   * The value of the storage key `addressId` when it was last read. The key contains the id of the most recently saved
   * address. The checkout selects that address only once, so that the user can then choose another one.
   */
  let previousSavedAddressId: unknown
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
    /** Selects the most recently saved address, unless the user has chosen an address after saving it. */
    applySavedAddress() {
      const savedAddressId: unknown = uni.getStorageSync('addressId')
      if (savedAddressId && savedAddressId !== previousSavedAddressId)
        delivery.addressId = Number((previousSavedAddressId = savedAddressId))
    },
    /** Lets the user choose an address. Does nothing once the order has been submitted. */
    async choose() {
      if (isLocked()) return
      delivery.addressId = await openPicker('address', '/ucenter/pages/ucenter/address/address')
      previousSavedAddressId = uni.getStorageSync('addressId')
    },
  })
  return delivery
}
