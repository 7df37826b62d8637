import { ref, watch, type Ref } from 'vue'
import { apiTable } from '@/utils/apiTable'
import { formatPrice } from '@/utils/price'
import { dataOrUndefined, request } from '@/utils/request'

/**
 * Loads and formats the part of a product's price that is paid in yuan in addition to points. The result is `undefined`
 * until the amount has loaded, and for products that only cost points.
 */
export function useCashPart(goodsId: () => number | undefined): Ref<string | undefined> {
  const cashText = ref<string>()
  watch(
    goodsId,
    async (id) => {
      cashText.value = undefined
      if (!id) return
      const price = await dataOrUndefined(request(apiTable.moneyandPoint, { goodsId: id, number: 1 }))
      if (price?.money && id === goodsId()) cashText.value = formatPrice(price.money)
    },
    { immediate: true },
  )
  return cashText
}
