import { onLoad, onShow } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { useClock } from '@/app/clock'
import { localized } from '@/app/language'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage, type Query } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { useBuyGate } from '@/domain/account/buyGate'
import { afterFrame } from '@/platform/frame'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { phaseOf } from '@/utils/time'
import { otherPageOf } from '../productRoute'
import { shelfWindow } from '../saleLabel'
import { useDismissal } from './useDismissal'
import type { ProductPageOptions } from './pageOptions'
import { usePurchase } from './purchase'
import { secondsLeft } from './saleState'
import { useProductDetails } from './useProductDetails'

/** A page's goods, and the way to buy it. Called in the setup of the page itself. */
export function useProductPage(form: ProductPageOptions) {
  const piece = useProductDetails<ProductPageOptions>(form)
  const clock = useClock()
  const gate = useBuyGate()
  const dismiss = useDismissal()
  const purchase = usePurchase({
    gate,
    load: getGoodsInfo,
    isOpen: () => !piece.goods || phaseOf(shelfWindow(piece.goods), clock.read()) !== 'before',
    checkout: form.checkout,
  })
  const record = useAsyncData(() => dataOrThrow(request(apiTable.GoodsDetail, { id: piece.id })))
  /** The record got no answer. */
  const isLost = computed(() => record.state === 'failed' && !record.refusal)
  /** The channel that the page was opened from. */
  const channelTypeId = ref('')

  /** What is sold elsewhere is looked at there. */
  function moveOn(): boolean {
    const other = record.data && otherPageOf(record.data.info, form, opened)
    if (other && isHere()) openPage(...other, 'replace')
    return other !== undefined
  }

  async function getGoodsInfo() {
    if (record.state !== 'loading') await record.next()
  }
  watch(
    () => record.data,
    (detail) => {
      if (!detail || moveOn()) return
      piece.show(detail)
      purchase.offer(detail)
    },
  )
  watch(
    () => record.refusal,
    (refusal) => refusal && dismiss('网络错误或该商品已下架'),
  )

  let isHere = () => false
  let opened: Query = {}
  onShow(() => void moveOn())
  onLoad((query = {}) => {
    isHere = trackCurrentPage()
    opened = query
    channelTypeId.value = query.channeltype ?? ''
    // what the card knew is on screen first
    if (piece.id) afterFrame(getGoodsInfo)
    else dismiss(localized('没有找到这件商品', 'There is no such piece'))
  })

  if (form.closesWithSale) {
    watch(
      () => piece.record && secondsLeft(piece.record.info, clock.now.value) <= 0,
      (hasEnded) => hasEnded && dismiss('该商品已下架'),
    )
  }

  return { piece, clock, gate, purchase, channelTypeId, isLost, getGoodsInfo }
}

export type ProductPage = ReturnType<typeof useProductPage>
