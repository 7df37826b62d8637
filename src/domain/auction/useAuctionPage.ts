import { onLoad, onShow } from '@dcloudio/uni-app'
import { computed, shallowReactive } from 'vue'
import { useClock } from '@/app/clock'
import { globalData } from '@/app/globalData'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage } from '@/app/openPage'
import { setOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { createQrCodePoster } from '@/components/poster'
import { useAsyncData } from '@/components/asyncData'
import { showApiError } from '@/domain/account/requireSignIn'
import { auctionDepositPaymentKind } from '@/domain/lot/depositKinds'
import { paidDeposits } from '@/domain/payment/paidDeposits'
import { openFromCard, type CardKind } from '@/domain/product/productRoute'
import type { CardRow } from '@/domain/product/records'
import { openCustomerService } from '@/domain/product/detail/customerService'
import {
  resetTapThrottle,
  acceptTap,
  usePayment,
  type PaymentFlow,
  type PaymentMethod,
} from '@/domain/payment/pay'
import { decodeScene, recordInviter, type Inviter } from '@/domain/referral/inviter'
import type { Poster } from '@/platform/canvas'
import { requestReminderPermission } from '@/platform/subscription'
import { apiPath, apiTable } from '@/utils/apiTable'
import { scrollToTop } from '@/utils/display'
import { showToast } from '@/utils/feedback'
import {
  dataOrThrow,
  getErrorMessage,
  request,
  requestWithoutRetry,
  toErrorReply,
  type ApiReply,
} from '@/utils/request'
import { session } from '@/utils/session'
import { splitDuration, getPhase, toMs } from '@/utils/time'
import type { AuctionPageConfig } from './pageConfig'
import { LOTS_PER_GROUP } from './lots'

/**
 * The server sends all lots in a single reply, but the page first renders only this number of lot groups, and adds as
 * many each time the user reaches the bottom.
 */
const GROUPS_PER_STEP = 3

/** Value of the `from` query parameter if the user came from a lot page in order to pay the deposit of the auction. */
const FROM_LOT_DEPOSIT = 'auctionNavigate'

/** Values of the `haspaydeposit` query parameter of a lot page. */
const DEPOSIT_NOT_PAID = 2
const DEPOSIT_PAID = 1

/** Query parameters. Older links and QR codes use other names for the inviter's id and the auction's id. */
type Query = Record<
  'id' | 'from' | 'scene' | 'recommendId' | 'takeId' | 'take' | 'recommand' | 'recommandId',
  string | undefined
>

const openSignIn = () => openPage('/pages/auth/login/login')

/** Registers page lifecycle hooks, so it must be called in the `setup` of the page itself. */
export function useAuctionPage(config: AuctionPageConfig) {
  const { messageTemplates } = globalData
  const clock = useClock()
  const details = useAsyncData(async () => {
    try {
      const { iteam, ...otherDetails } = await dataOrThrow(
        request(apiTable.getAuctionDetail, { id: auction.id, ...config.extraDetailsRequestFields }),
      )
      return iteam ? { iteam, ...otherDetails } : undefined
    } catch (reason) {
      await config.onLoadFailed?.()
      throw reason
    }
  })
  const soldLots = useAsyncData(() => dataOrThrow(request(apiTable.getTakeSoldGoods, { takeId: auction.id })))

  const summary = computed(() => details.data?.iteam)
  const times = computed(() => ({ start: toMs(summary.value?.startTime), end: toMs(summary.value?.endTime) }))
  const phase = computed(() => summary.value && getPhase(times.value, clock.now.value))
  /** Time until the auction starts or, if it is running, ends. `undefined` if that time is not known or has passed. */
  const timeLeft = computed(() => {
    if (!phase.value || phase.value === 'ended') return undefined
    const nextPhaseChangeAt = times.value[phase.value === 'before' ? 'start' : 'end']
    return nextPhaseChangeAt ? splitDuration(nextPhaseChangeAt - clock.now.value) : undefined
  })

  /**
   * The `from` query parameter. While this is `FROM_LOT_DEPOSIT`, the deposit sheet opens by itself each time the page
   * is shown. Cleared when the user closes the sheet or opens a lot, so that the sheet does not open again.
   */
  let openedFrom: string | undefined

  const getDepositKey = () => `scene ${auction.id}` as const

  let pendingDepositCheck: Promise<void> | undefined
  /** The server's reply to the latest check of the deposit, if the server was too busy to tell. */
  let depositError: ApiReply | undefined
  async function checkDeposit() {
    const { id } = auction
    let isPaid: boolean | undefined = paidDeposits.has(getDepositKey())
    if (!isPaid && session.isSignedIn)
      isPaid = await request(apiPath('getTakeRight', id)).then(
        ({ errno }) => errno === 0,
        (reason) => void (depositError = toErrorReply(reason)),
      )
    if (id !== auction.id) return
    // the user may have paid during the request
    isPaid = paidDeposits.has(getDepositKey()) || isPaid
    // a busy server doesn't change what is already known
    if (isPaid !== undefined) auction.depositStatus = isPaid ? DEPOSIT_PAID : DEPOSIT_NOT_PAID
    if (auction.depositStatus === DEPOSIT_PAID) auction.isDepositSheetOpen = false
    else if (openedFrom === FROM_LOT_DEPOSIT) void auction.startDeposit()
  }

  let hasOpenedSignIn = false
  async function loadAuction() {
    const data = await details.reload()
    if (!data) {
      // only once, so that users who go back from the sign-in page can leave the auction
      if (config.requiresSignIn && details.error?.isSignedOut && !hasOpenedSignIn) {
        hasOpenedSignIn = true
        openSignIn()
      }
      return
    }
    hasOpenedSignIn = false
    auction.isFollowed = data.isCollect
    if (data.iteam.deposit > 0) pendingDepositCheck = checkDeposit()
  }

  async function handleInvitation(userId: string, id = '', requiresNewSignIn = false) {
    const isStillOnPage = trackCurrentPage()
    const source = config.toInvitationSource(id, auction.isAuction)
    const inviter = await recordInviter(userId, { inviterType: 'take', source, fallbackName: '' })
    if (!inviter || !isStillOnPage()) return
    // the invitation asks the user to sign in, even if they were signed in when they opened the link or QR code
    if (requiresNewSignIn) session.forgetUser()
    auction.inviter = inviter
    auction.isInvitationOpen = true
  }

  /**
   * Opens the auction of a QR code or shared link. `userId` is the id of the inviter, or 0 if a guest has shared the
   * link. `idType` is "1" if `id` is the id of an auction, not of a channel (a selection of products).
   */
  function openFromInvitation(userId = '', id = '', idType?: string) {
    auction.id = id
    auction.isAuction = Number(idType) === 1
    config.lastOpenedIdStorage.write(id)
    if (Number(userId)) void handleInvitation(userId, id, true)
  }

  const payment = usePayment()
  const depositFlow: Omit<PaymentFlow, 'displayedPrice'> = {
    kind: auctionDepositPaymentKind,
    async fetchPrice() {
      const deposit = (await details.reloadOrThrow())?.iteam.deposit
      return phase.value === 'ended' ? undefined : deposit
    },
    loadingText: '支付中...',
    onPaid() {
      paidDeposits.add(getDepositKey())
      for (const id of summary.value?.goodsIds ?? []) paidDeposits.add(id)
      auction.isDepositSheetOpen = false
      auction.depositStatus = DEPOSIT_PAID
      void requestReminderPermission(messageTemplates.depositReturn)
    },
    // after a failed payment, the deposit sheet stays open, so that the user can try again
    onFailed: () => undefined,
  }

  const followSubmission = useSubmit()

  const auction = shallowReactive({
    id: '',
    /** Whether the shared link or QR code marks `id` as an auction's id. Otherwise, it may be the id of a channel. */
    isAuction: false,
    isFollowed: false,
    /** `DEPOSIT_PAID`, `DEPOSIT_NOT_PAID` or, until the server has replied, `undefined`. */
    depositStatus: undefined as number | undefined,
    isDepositSheetOpen: false,
    /** True while a tap on the deposit button waits for the server to say whether the deposit has been paid. */
    isCheckingDeposit: false,
    paymentMethod: 'wx' as PaymentMethod,
    showsSoldLots: false,
    visibleGroupCount: GROUPS_PER_STEP,
    poster: undefined as Poster | undefined,
    isInvitationOpen: false,
    inviter: {} as Partial<Inviter>,

    switchTab(tab: number) {
      if (auction.showsSoldLots === (tab === 1)) return
      scrollToTop()
      auction.showsSoldLots = tab === 1
      auction.visibleGroupCount = GROUPS_PER_STEP
      if (auction.showsSoldLots) void soldLots.reload()
      else void loadAuction()
    },

    onReachBottom() {
      const { goods = [] } = (auction.showsSoldLots ? soldLots : details).data ?? {}
      if (auction.visibleGroupCount * LOTS_PER_GROUP < goods.length)
        auction.visibleGroupCount += GROUPS_PER_STEP
      else showToast('已经到底了!')
    },

    /** Key of the text that explains why the deposit can't be paid; `undefined` if no such reason is known. */
    get depositDisabledReason(): 'auctionEnded' | 'noDepositRequired' | 'depositPaid' | undefined {
      if (phase.value === 'ended') return 'auctionEnded'
      if (!summary.value?.deposit) return 'noDepositRequired'
      return auction.depositStatus === DEPOSIT_PAID ? 'depositPaid' : undefined
    },
    async startDeposit() {
      if (!summary.value || auction.depositDisabledReason || auction.isCheckingDeposit) return
      if (!session.isSignedIn) return openSignIn()
      if (!auction.depositStatus) {
        auction.isCheckingDeposit = true
        await pendingDepositCheck
        // the check that started with the page may have failed
        if (!auction.depositStatus) await checkDeposit()
        auction.isCheckingDeposit = false
        if (!auction.depositStatus) return showToast(getErrorMessage(depositError))
      }
      auction.isDepositSheetOpen = !auction.depositDisabledReason
    },
    /** Keeps the sheet open during a payment. Otherwise, the payment app could open after the sheet was closed. */
    closeDepositSheet() {
      if (payment.isBusy) return
      openedFrom = undefined
      auction.isDepositSheetOpen = false
    },
    payDeposit() {
      const tapKey = `${config.path} deposit`
      if (auction.depositDisabledReason || payment.isBusy || !acceptTap(tapKey)) return
      const method = config.canChoosePaymentMethod ? auction.paymentMethod : undefined
      const displayedPrice = summary.value!.deposit
      return payment
        .pay({ ...depositFlow, displayedPrice, method }, Number(auction.id))
        .finally(() => resetTapThrottle(tapKey))
    },

    toggleFollow: () =>
      followSubmission.run(async () => {
        if (phase.value === 'ended') return showToast('当前拍场已结束拍卖，请关注其他拍场。')
        if (!session.isSignedIn) return openSignIn
        const { topicSceneId: auctionStartTemplateId, topicEndId: auctionEndTemplateId } = messageTemplates
        if (
          config.requiresReminders &&
          !auction.isFollowed &&
          !(await requestReminderPermission(auctionStartTemplateId, auctionEndTemplateId))
        )
          return
        const wantsToFollow = !auction.isFollowed
        // the endpoint only toggles between following and not following, so load the current state first, in case the
        // state on screen is stale
        const isDone = async () => (await details.reloadOrThrow())?.isCollect === wantsToFollow
        if (!(await isDone())) {
          const reply = await setOnce(
            requestWithoutRetry(apiTable.collectAuction, { takeId: Number(auction.id) }),
            isDone,
          )
          if (reply.errno !== 0) return showApiError(reply)
        }
        auction.isFollowed = wantsToFollow
        showToast(auction.isFollowed ? '关注成功，开始或结束拍卖前将会通知您' : '已取消关注')
      }),

    openPoster() {
      const { iteam: shownAuction, shareUserImage: qrCodeUrl } = details.data!
      void requestWithoutRetry(apiPath('updateCount', auction.id)).catch(() => undefined)
      const { shareImgUrl: picture, position } = shownAuction
      if (!picture || !qrCodeUrl) return showToast('分享海报暂未生成，请稍后再试')
      auction.poster = createQrCodePoster(config.poster, { picture, code: qrCodeUrl, position })
    },

    contactService() {
      const { id, takeName: name, auctionUrl: picUrl, takeStatue } = summary.value!
      openCustomerService({ id, name, picUrl, path: `${config.path}?id=${id}&status=${takeStatue}` })
    },

    openLot(lot: CardRow, kind: CardKind) {
      const fields = { goodsId: String(lot.id), takeId: auction.id }
      void request(apiTable.censusOutRate, fields, 'POST').catch(() => undefined)
      const haspaydeposit = auction.depositStatus ?? config.unknownDepositStatus
      openFromCard(lot, kind, config.mall, { from: 'deposit', haspaydeposit })
      openedFrom = undefined
    },
  })

  onLoad((query = {}) => {
    const { id, scene: sceneCode, recommendId, takeId, take, recommand, recommandId } = query as Query
    openedFrom = (query as Query).from
    if (id) config.lastOpenedIdStorage.write(id)
    auction.id = id ?? config.lastOpenedIdStorage.read()
    if (sceneCode) {
      const [auctionId, userId, idType] = decodeScene(sceneCode).split('-')
      openFromInvitation(userId, auctionId, idType)
    } else if (recommendId) openFromInvitation(recommendId, takeId, take)
    else if (recommand === 'recommend' && recommandId && !session.isSignedIn)
      void handleInvitation(recommandId, auction.id)
  })
  onShow(() => {
    if (session.isSignedIn) auction.isInvitationOpen = false
    void loadAuction()
    if (auction.showsSoldLots) void soldLots.reload()
  })

  return { config, clock, details, soldLots, summary, phase, timeLeft, auction }
}

export type AuctionPage = ReturnType<typeof useAuctionPage>
