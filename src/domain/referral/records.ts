/** Reason for a change of the reward balance. */
export const RewardType = { order: 0, withdrawal: 1, registration: 6, newcomer: 7 } as const
export type RewardType = (typeof RewardType)[keyof typeof RewardType]

export const WithdrawalStatus = { requested: 1, processing: 2, paid: 3, failed: 4 } as const
export type WithdrawalStatus = (typeof WithdrawalStatus)[keyof typeof WithdrawalStatus]

/** Bank card for withdrawals, with the holder's legal name and id number for tax purposes. */
export interface PayoutCard {
  id?: number
  name?: string
  /** Number of the holder's identity card. */
  idCard?: string
  bankName: string
  bankNumber: string
}

export interface RewardInfo {
  /** Number of users invited by this user. */
  recommendAllNumber: number
  /** Number of invitees who have bought something; determines the level. */
  recommendNumber: number
  /** The balance in yuan. */
  rewardMoney: number
  lastGetReward?: { status: WithdrawalStatus; createTime: string }
  bankInfo?: PayoutCard
}

export interface RewardRow {
  type: RewardType
  /** Reward as a share of the order. */
  rate?: number
  fromName?: string
  /** Amount in yuan; negative for withdrawals. */
  reward: number
  /** Only for withdrawals. */
  status?: WithdrawalStatus
  createTime: string
}

/** A user who registered with the inviter's code. */
export interface ReferredUser {
  id: number
  avatar: string
  nickname: string
  addTime: string
}

export interface ShareDetails {
  recommend: ReferredUser[]
  /** Number of invitees who have placed an order. */
  count?: number
  /** Type of the inviter in the share link. */
  type?: string
  userInfo?: { id: number; nickname: string }
  /** URL of the user's QR code. */
  shareUserImage?: string
}

export interface SharePoster {
  posterName?: string
  posterUrl?: string
  /** Position of the QR code, see `SharePosterMenu`. */
  position?: number
}

export interface InviteActivity {
  name: string
  headPic: string
  startTime: string
  endTime: string
  /** Reward for each invitee who registers, in yuan. */
  invitedReward: number
  /** Number of invitees required for a withdrawal. */
  cashOutLimit: number
  /** Maximum number of rewarded invitees in total and per day; unlimited if missing. */
  rewardSumNumberLimit?: number
  rewardDayNumberLimit?: number
  /** `regulation` and `shareExplain` are escaped HTML. */
  regulation?: string
  shareExplain?: string
  beInvitedRewardPic?: string
  sharePosterPic: string
}

export interface Invitee {
  beInvitedAvatar: string
  beInvitedName: string
  beInvitedRegisterTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getRewardInfo: RewardInfo
    rewardList: RewardRow[]
    getReward: void
    getShareList: ShareDetails | null
    getSharePoster: SharePoster | null
    pullNewDetail: { activity?: InviteActivity; record?: Invitee[] } | null
    noLogPullNewDetail: InviteActivity | null
    pullNewCode: string | null
  }
}
