import { onLoad, onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { openPage } from '@/app/openPage'
import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { AddressRow } from './records'

/** Where a checkout sends its goods: an address that the user taps in the address book. */
export function useDelivery(isFixed: () => boolean) {
  const book = useRecord(() => granted(request(apiTable.AddressList)))
  /** The address that was saved last when the user last chose one. */
  let saved: unknown
  const delivery = reactive({
    addressId: '' as number | string,
    get where(): string {
      return delivery.row?.detailedAddress ?? ''
    },
    /** Nothing as long as the address book does not have it. */
    get row(): AddressRow | undefined {
      return book.data?.find(({ id }) => id === Number(delivery.addressId))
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
    choose() {
      if (!isFixed()) openPage('/ucenter/pages/ucenter/address/address')
    },
  })
  function take({ addressId }: { addressId: number }) {
    delivery.addressId = addressId
    saved = uni.getStorageSync('addressId')
  }
  onLoad(() => uni.$on('addressId', take))
  onUnload(() => uni.$off('addressId', take))
  return delivery
}
