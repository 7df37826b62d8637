import { onLoad, onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { openPage } from '@/app/openPage'
import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'

/** Where a checkout sends its goods: an address that the user taps in the address book. */
export function useDelivery(isFixed: () => boolean) {
  const book = useRecord(() => granted(request(apiTable.AddressList)))
  const delivery = reactive({
    addressId: '' as number | string,
    /** The whole address in one text. */
    get where(): string {
      return book.data?.find(({ id }) => id === Number(delivery.addressId))?.detailedAddress ?? ''
    },
    get isKnown(): boolean {
      return Number(delivery.addressId) > 0
    },
    load: () => book.reload(),
    /** An order that is being paid keeps its address. */
    choose() {
      if (!isFixed()) openPage('/ucenter/pages/ucenter/address/address')
    },
  })
  const take = ({ addressId }: { addressId: number }) => void (delivery.addressId = addressId)
  onLoad(() => uni.$on('addressId', take))
  onUnload(() => uni.$off('addressId', take))
  return delivery
}
