import { ref, watch, type Ref } from 'vue'
import { apiTable } from '@/utils/apiTable'
import { defaultPriceFormat } from '@/utils/price'
import { dataOrUndefined, request } from '@/utils/request'

/** What a goods costs in yuan beside its points, as it is written; nothing for most, and until the platform has told. */
export function useCashPart(goodsId: () => number | undefined): Ref<string | undefined> {
  const money = ref<string>()
  watch(
    goodsId,
    async (id) => {
      money.value = undefined
      const price = id && (await dataOrUndefined(request(apiTable.moneyandPoint, { goodsId: id, number: 1 })))
      if (price && price.money && id === goodsId())
        money.value = defaultPriceFormat.priceToLocaleString(price.money)
    },
    { immediate: true },
  )
  return money
}
