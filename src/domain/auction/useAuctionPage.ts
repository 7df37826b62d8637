import { onLoad, onShow } from '@dcloudio/uni-app'
import { computed, shallowReactive } from 'vue'
import { useClock } from '@/app/clock'
import { globalData } from '@/app/globalData'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { codePoster } from '@/components/poster'
import { useAsyncData } from '@/components/asyncData'
import { showApiError } from '@/domain/account/requireSignIn'
import { depositPaymentFlow } from '@/domain/lot/depositPaymentFlow'
import { paidDeposits } from '@/domain/lot/paidDeposits'
import { productPageRoute, type CardKind } from '@/domain/product/productRoute'
import type { CardRow } from '@/domain/product/records'
import { openService } from '@/domain/product/detail/service'
import { resetTapGuard, tapGuard, usePayment, type PaymentMethod } from '@/domain/payment/pay'
import { decodeScene, takeInviter, type Inviter } from '@/domain/referral/inviter'
import type { Poster } from '@/platform/canvas'
import { allowReminders } from '@/platform/subscription'
import { apiPath, apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { dataOrThrow, NOT_SIGNED_IN, errorMessageOf, request } from '@/utils/request'
import { session } from '@/utils/session'
import { durationParts, phaseOf, toMs } from '@/utils/time'
import type { AuctionPageOptions } from './pageOptions'
import { SHELF } from './lots'

/** The lots come in one reply; so many shelves of them, and their pictures, are shown at a time. */
const SHELVES = 3

/** From the lot pages, whose deposit can also be paid for the whole scene. */
const FOR_DEPOSIT = 'auctionNavigate'

const NOT_PAID = 2
const PAID = 1

type Query = Record<
  'id' | 'from' | 'scene' | 'recommendId' | 'takeId' | 'take' | 'recommand' | 'recommandId',
  string | undefined
>

const signIn = () => openPage('/pages/auth/login/login')

/** A scene with its lots, and all that the user does to it as a whole. Called in the setup of the page itself. */
export function useAuctionPage(form: AuctionPageOptions) {
  const { tmplIds } = globalData
  const clock = useClock()
  const record = useAsyncData(async () => {
    try {
      const { iteam, ...more } = await dataOrThrow(
        request(apiTable.getAuctionDetail, { id: scene.id, ...form.fields }),
      )
      return iteam ? { iteam, ...more } : undefined
    } catch (reason) {
      await form.otherwise?.()
      throw reason
    }
  })
  const sold = useAsyncData(() => dataOrThrow(request(apiTable.getTakeSoldGoods, { takeId: scene.id })))

  const row = computed(() => record.data?.iteam)
  const times = computed(() => ({ start: toMs(row.value?.startTime), end: toMs(row.value?.endTime) }))
  const phase = computed(() => row.value && phaseOf(times.value, clock.now.value))
  /** Until the next change: the start, or the end. */
  const left = computed(() => {
    if (!phase.value || phase.value === 'ended') return undefined
    const change = times.value[phase.value === 'before' ? 'start' : 'end']
    return change ? durationParts(change - clock.now.value) : undefined
  })

  let from: string | undefined

  const place = () => `scene ${scene.id}` as const

  let asking: Promise<void> | undefined
  async function askDeposit() {
    const { id } = scene
    const reply = session.hasLogin
      ? await request(apiPath('getTakeRight', id)).catch(() => undefined)
      : undefined
    if (id !== scene.id) return
    scene.hasPayDeposit = reply?.errno === 0 || paidDeposits.has(place()) ? PAID : NOT_PAID
    if (scene.hasPayDeposit === PAID) scene.depositPop = false
    else if (from === FOR_DEPOSIT) void scene.openPop()
  }

  async function load() {
    const data = await record.reload()
    if (!data) {
      if (form.asksSignIn && record.refusal?.isSignedOut) signIn()
      return
    }
    scene.special = data.isCollect
    if (data.iteam.deposit > 0) asking = askDeposit()
  }

  async function invite(userId: string, id = '', isCode = false) {
    const isHere = trackCurrentPage()
    const source = form.source(id, scene.isAuction)
    const inviter = await takeInviter(userId, { sign: 'take', source, unnamed: '' })
    if (!inviter || !isHere()) return
    // whoever comes by somebody's code signs in anew
    if (isCode) session.forgetUser()
    scene.recommandInfo = inviter
    scene.showRecommend = true
  }

  /** By a code or a link; a guest's own has nobody who invites. */
  function enter(userId = '', id = '', flag?: string) {
    scene.id = id
    scene.isAuction = Number(flag) === 1
    form.kept.write(id)
    if (Number(userId)) void invite(userId, id, true)
  }

  const payment = usePayment()
  const deposit = depositPaymentFlow('sceneDeposit', {
    fetchPrice: async () => (await record.renew())?.iteam.deposit,
    loading: '支付中...',
    onPaid() {
      paidDeposits.add(place())
      for (const id of row.value?.goodsIds ?? []) paidDeposits.add(id)
      scene.depositPop = false
      scene.hasPayDeposit = PAID
      void allowReminders(tmplIds.depositReturn)
    },
    onPrepayFailed: (_, reply) =>
      reply?.errno === NOT_SIGNED_IN ? signIn : showToast(errorMessageOf(reply)),
  })

  const following = useSubmit()

  const scene = shallowReactive({
    id: '',
    /** Known to be a scene, as the code or the link says. */
    isAuction: false,
    /** The user follows it. */
    special: false,
    /** Nothing while unknown, 1 paid, 2 not. */
    hasPayDeposit: undefined as number | undefined,
    depositPop: false,
    /** The user waits for whether the deposit is paid. */
    isAsking: false,
    payPlatform: 'wx' as PaymentMethod,
    /** Sold lots are shown. */
    showsSold: false,
    shelves: SHELVES,
    poster: undefined as Poster | undefined,
    showRecommend: false,
    recommandInfo: {} as Partial<Inviter>,

    oneSwitch(tab: number) {
      if (scene.showsSold === (tab === 1)) return
      scene.showsSold = tab === 1
      scene.shelves = SHELVES
      if (scene.showsSold) void sold.reload()
      else void load()
    },

    onReachBottom() {
      const { goods = [] } = (scene.showsSold ? sold : record).data ?? {}
      if (scene.shelves * SHELF < goods.length) scene.shelves += SHELVES
      else showToast('已经到底了!')
    },

    /** Why no deposit is to be paid, if so. */
    get noDeposit(): 'auctionover' | 'Norequired' | 'Depositpaid' | undefined {
      if (phase.value === 'ended') return 'auctionover'
      if (!row.value?.deposit) return 'Norequired'
      return scene.hasPayDeposit === PAID ? 'Depositpaid' : undefined
    },
    async openPop() {
      if (!row.value || scene.noDeposit || scene.isAsking) return
      if (!session.hasLogin) return signIn()
      if (!scene.hasPayDeposit) {
        scene.isAsking = true
        await asking
        scene.isAsking = false
      }
      scene.depositPop = !scene.noDeposit
    },
    closeDeposit() {
      from = undefined
      scene.depositPop = false
    },
    goPayDeposit() {
      const kind = `${form.path} deposit`
      if (scene.noDeposit || payment.busy || !tapGuard(kind)) return
      const method = form.payWays ? scene.payPlatform : undefined
      const displayedPrice = row.value!.deposit
      return payment
        .pay({ ...deposit, displayedPrice, method }, Number(scene.id))
        .finally(() => resetTapGuard(kind))
    },

    changeSpecail: () =>
      following.run(async () => {
        if (phase.value === 'ended') return showToast('当前拍场已结束拍卖，请关注其他拍场。')
        if (!session.hasLogin) return signIn
        const { topicSceneId, topicEndId } = tmplIds
        if (form.remindsFirst && !scene.special && !(await allowReminders(topicSceneId, topicEndId))) return
        const wanted = !scene.special
        // the call only toggles, and the mark on screen can be out of date
        if ((await record.renew())?.isCollect !== wanted) {
          const reply = await request(apiTable.collectAuction, { takeId: Number(scene.id) })
          if (reply.errno !== 0) return showApiError(reply)
        }
        scene.special = wanted
        showToast(scene.special ? '关注成功，开始或结束拍卖前将会通知您' : '已取消关注')
      }),

    goshare() {
      const { iteam, shareUserImage } = record.data!
      void request(apiPath('updateCount', scene.id)).catch(() => undefined)
      const { shareImgUrl: picture, position } = iteam
      if (!picture || !shareUserImage) return showToast('分享海报暂未生成，请稍后再试')
      scene.poster = codePoster(form.poster, { picture, code: shareUserImage, position })
    },

    gokefu() {
      const { id, takeName: name, auctionUrl: picUrl, takeStatue } = row.value!
      openService({ id, name, picUrl, path: `${form.path}?id=${id}&status=${takeStatue}` })
    },

    openGoods(goods: CardRow, kind: CardKind) {
      const fields = { goodsId: String(goods.id), takeId: scene.id }
      void request(apiTable.censusOutRate, fields, 'POST').catch(() => undefined)
      const haspaydeposit = scene.hasPayDeposit ?? form.unknownDeposit
      productPageRoute(goods, kind, form.mall, { from: 'deposit', haspaydeposit })
      from = undefined
    },
  })

  onLoad((query = {}) => {
    const { id, scene: code, recommendId, takeId, take, recommand, recommandId } = query as Query
    from = (query as Query).from
    if (id) form.kept.write(id)
    scene.id = id ?? form.kept.read()
    if (code) {
      const [sceneId, userId, flag] = decodeScene(code).split('-')
      enter(userId, sceneId, flag)
    } else if (recommendId) enter(recommendId, takeId, take)
    else if (recommand === 'recommend' && recommandId && !session.hasLogin) void invite(recommandId, scene.id)
  })
  onShow(() => {
    if (session.hasLogin) scene.showRecommend = false
    void load()
    if (scene.showsSold) void sold.reload()
  })

  return { form, clock, record, sold, row, phase, left, scene }
}

export type AuctionPage = ReturnType<typeof useAuctionPage>
