import { ref, watch, type Ref } from 'vue'
import { apiTable } from '@/utils/apiTable'
import { formatAmount, formatPrice } from '@/utils/price'
import { dataOrUndefined, request } from '@/utils/request'

/**
 * Loads and formats the part of a product's price that is paid in yuan in addition to points. The result is `undefined`
 * until the amount has loaded, and for products that only cost points. It is "--" if the amount can't be loaded.
 */
export function useCashPart(goodsId: () => number | undefined): Ref<string | undefined> {
  const cashText = ref<string>()
  watch(
    goodsId,
    async (id) => {
      cashText.value = undefined
      if (!id) return
      const price = await dataOrUndefined(request(apiTable.moneyandPoint, { goodsId: id, number: 1 }))
      if (id !== goodsId()) return
      if (!price) cashText.value = formatAmount(NaN)
      else if (price.money) cashText.value = formatPrice(price.money)
    },
    { immediate: true },
  )
  return cashText
}
