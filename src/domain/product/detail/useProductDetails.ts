import { onLoad, onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { useSubmit } from '@/app/submit'
import { useInvitation } from '@/domain/referral/invitation'
import { decodeScene } from '@/domain/referral/inviter'
import { afterFrame } from '@/platform/frame'
import { apiTable } from '@/utils/apiTable'
import { isUnknownAmount } from '@/utils/money'
import { dataOrUndefined, request, trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import type { CardRow } from '../records'
import { cachedPreview } from '../cardPreviewCache'
import { toggleFavorite } from './favorite'
import type { ProductPageBaseOptions } from './pageOptions'
import { usePageStay } from './pageStay'
import type { ProductDetails } from './record'
import { openService } from './service'
import { usePieceShare } from './share'

/** The second part of a piece's QR code when it invites new users. */
const INVITES = '1'
const UNPRICED = '敬请期待'
const RELATED = 6

type Query = Record<'id' | 'scene' | 'recommand' | 'recommandId', string | undefined>

/** The platform has told what it costs, if only for one of its kinds; a lot's price is that of its bids. */
const isPriced = ({ info, productList, auction_info: lot }: ProductDetails): boolean =>
  lot !== undefined || ![info.retailPrice, ...productList.map(({ price }) => price)].every(isUnknownAmount)

/** What every page of a single piece has, however the piece is sold. Called in the setup of the page itself. */
export function useProductDetails<Form extends ProductPageBaseOptions>(form: Form) {
  const collecting = useSubmit()

  const piece = shallowReactive({
    form,
    texts: form.texts() as ReturnType<Form['texts']>,
    invitation: useInvitation(form),

    id: 0,
    /** Of the card that was tapped: it shows until the record is there. */
    row: undefined as CardRow | undefined,
    record: undefined as ProductDetails | undefined,
    userHasCollect: false,
    relatedGoods: [] as CardRow[],

    get goods(): CardRow | undefined {
      return piece.record?.info ?? piece.row
    },
    get name(): string {
      return piece.goods?.name ?? ''
    },
    /** The piece has no price yet, or none that the platform has told. */
    get isUnpriced(): boolean {
      return piece.priceText(0) === UNPRICED || (piece.record !== undefined && !isPriced(piece.record))
    },
    priceText: (price: number): string => form.priceText(price, undefined, piece.id),

    show(record: ProductDetails) {
      piece.record = record
      piece.userHasCollect = record.userHasCollect === 1
      trackEvent('藏品相关', '访问藏品详情页', 'PageView', 'DetailsPage_View', piece.name)
    },
    addCollectOrNot: () =>
      collecting.run(async () => {
        if (!piece.id) return
        const isCollected = await toggleFavorite(
          !piece.userHasCollect,
          piece.id,
          piece.name,
          form.collectType,
        )
        piece.userHasCollect = isCollected ?? piece.userHasCollect
      }),
    gokefu() {
      if (!piece.goods) return
      const { id, name, picUrl, retailPrice: price, counterPrice } = piece.goods
      openService({ id, name, picUrl, price, counterPrice, path: `${form.servicePath}?id=${id}` })
    },
    share: usePieceShare(form.path, (): CardRow | undefined => piece.goods),
  })

  async function getGoodsRelated() {
    const data = await dataOrUndefined(request(apiTable.GoodsRelated, { id: piece.id }))
    if (data) piece.relatedGoods = data.goodsList.slice(0, RELATED)
  }

  onLoad((query) => {
    const { id = '', scene, recommand, recommandId } = (query ?? {}) as Query
    const [pieceId = '', flag] = scene ? decodeScene(scene).split('-') : []
    piece.id = parseInt(pieceId) || parseInt(id) || 0
    piece.row = cachedPreview(piece.id)
    if (flag === INVITES && !form.ignoresInvites) void piece.invitation.fromGoods(pieceId)
    if (recommand === 'recommend' && recommandId && !session.hasLogin) {
      void piece.invitation.fromUser(recommandId)
    }
  })
  onShow(() => {
    if (piece.id) afterFrame(getGoodsRelated)
  })
  usePageStay('藏品详情页', () => piece.name)

  return piece
}

export type Piece<Form extends ProductPageBaseOptions = ProductPageBaseOptions> = ReturnType<
  typeof useProductDetails<Form>
>
