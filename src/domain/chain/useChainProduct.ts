import { onLoad } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { localized, textsFor } from '@/app/language'
import { useAsyncData } from '@/components/asyncData'
import { communityTexts } from '@/lang/communityTexts'
import { fetchChainRecord, fetchProduct } from './chainRecords'

/** Loads the product whose id is in the URL, and its blockchain record. Must be called in the page's `setup`. */
export function useChainProduct() {
  const product = useAsyncData(({ id }: { id: string }) => fetchProduct(id))
  const chainProduct = shallowReactive({
    id: '',
    texts: textsFor(communityTexts),
    product,
    chainRecord: useAsyncData(({ id }: { id: string }) => fetchChainRecord('ChainArtInfo', id)),
    /** Text for a missing record: either the product does not exist, or it is not on the blockchain. */
    get emptyText(): string {
      return product.isEmpty
        ? localized(
            `没有找到编号为“${chainProduct.id}”的藏品，请核对后重试`,
            `No item has the number "${chainProduct.id}"`,
          )
        : localized('这件藏品尚未上链，没有可查的记录', 'This item is not on the blockchain yet')
    },
  })
  onLoad(({ id = '' }: { id?: string } = {}) => {
    chainProduct.id = id
    void product.reload({ id })
    void chainProduct.chainRecord.reload({ id })
  })
  return chainProduct
}

export type ChainProduct = ReturnType<typeof useChainProduct>
