import { onLoad } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { localized, textsFor } from '@/app/language'
import { useAsyncData } from '@/components/asyncData'
import { blockChainInfo } from '@/lang/blockChainInfo'
import { onChain, pieceOf } from './pieces'

/** The piece that a page is opened with: its goods, and what the chain holds of it. Called in the page's setup. */
export function useChainPiece() {
  const goods = useAsyncData(({ id }: { id: string }) => pieceOf(id))
  const piece = shallowReactive({
    id: '',
    texts: textsFor(blockChainInfo),
    goods,
    record: useAsyncData(({ id }: { id: string }) => onChain('ChainArtInfo', id)),
    /** Why the chain has nothing. */
    get none(): string {
      return goods.empty
        ? localized(
            `没有找到编号为“${piece.id}”的藏品，请核对后重试`,
            `There is no piece with the number "${piece.id}"`,
          )
        : localized('这件藏品尚未上链，没有可查的记录', 'This piece is not on the blockchain yet')
    },
  })
  onLoad(({ id = '' }: { id?: string } = {}) => {
    piece.id = id
    void goods.reload({ id })
    void piece.record.reload({ id })
  })
  return piece
}

export type ChainPiece = ReturnType<typeof useChainPiece>
