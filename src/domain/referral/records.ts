/**
 * Reason for a change of the reward balance.
 * `registration` is the reward for an invitee who has registered, `newcomer` the user's own reward for registering.
 */
export const RewardType = { order: 0, withdrawal: 1, registration: 6, newcomer: 7 } as const
export type RewardType = (typeof RewardType)[keyof typeof RewardType]

export const WithdrawalStatus = { requested: 1, processing: 2, paid: 3, failed: 4 } as const
export type WithdrawalStatus = (typeof WithdrawalStatus)[keyof typeof WithdrawalStatus]

/** The bank card to which rewards are paid. The holder's name and identity card number are needed for tax purposes. */
export interface PayoutCard {
  id?: number
  name?: string
  idCard?: string
  bankName: string
  bankNumber: string
}

/** The reward balance of an inviter. */
export interface RewardInfo {
  /** Number of users invited by this user. */
  recommendAllNumber: number
  /** Number of invitees who have bought something. It determines the level. */
  recommendNumber: number
  /** In yuan. */
  rewardMoney: number
  /** The latest withdrawal. */
  lastGetReward?: { status: WithdrawalStatus; createTime: string }
  bankInfo?: PayoutCard
}

/** A change of the reward balance. */
export interface RewardRow {
  type: RewardType
  /** The reward as a share of the price of the invitee's order, such as 0.05. Missing for other changes. */
  rate?: number
  /** Name of the invitee. */
  fromName?: string
  /** Amount in yuan; negative for withdrawals. */
  reward: number
  /** Status of a withdrawal; missing for rewards. */
  status?: WithdrawalStatus
  createTime: string
}

/** A user who registered with the inviter's code. */
export interface ReferredUser {
  id: number
  avatar: string
  nickname: string
  /** When the user registered. */
  addTime: string
}

/** Data for the page on which users share their QR code. */
export interface ShareDetails {
  /** The users who have registered with the code. */
  recommend: ReferredUser[]
  /** Number of invitees who have placed an order. */
  count?: number
  /** Type of the inviter in the share link, see `recommandSign` of `Inviter`. */
  type?: string
  userInfo?: { id: number; nickname: string }
  /** URL of the user's QR code. */
  shareUserImage?: string
}

/** The poster to which the user's QR code is added. */
export interface SharePoster {
  posterName?: string
  posterUrl?: string
  /** Position of the QR code, see `SharePosterMenu`. */
  position?: number
}

/** An activity in which users get a reward for inviting others. */
export interface InviteActivity {
  name: string
  /** Picture at the top of the page. */
  headPic: string
  startTime: string
  endTime: string
  /** Reward for each invitee who registers, in yuan. */
  invitedReward: number
  /** Number of invitees that a withdrawal requires. */
  cashOutLimit: number
  /** Maximum number of invitees for whom an inviter is rewarded; unlimited if missing. */
  rewardSumNumberLimit?: number
  /** Maximum number of invitees for whom an inviter is rewarded on one day; unlimited if missing. */
  rewardDayNumberLimit?: number
  /** The rules, as escaped HTML. */
  regulation?: string
  /** Explains how to share the activity, as escaped HTML. */
  shareExplain?: string
  /** Picture of the reward for new users. */
  beInvitedRewardPic?: string
  /** Picture for the poster that inviters share. */
  sharePosterPic: string
}

/** A user who has registered through an invite activity. */
export interface Invitee {
  beInvitedAvatar: string
  beInvitedName: string
  beInvitedRegisterTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getRewardInfo: RewardInfo
    rewardList: RewardRow[]
    /** Despite its name, withdraws money from the reward balance. */
    getReward: void
    getShareList: ShareDetails | null
    getSharePoster: SharePoster | null
    pullNewDetail: { activity?: InviteActivity; record?: Invitee[] } | null
    /** An invite activity, for guests. */
    noLogPullNewDetail: InviteActivity | null
    /** URL of the inviter's QR code for an activity. */
    pullNewCode: string | null
    /** Despite the name: true if the product is excluded from the discount for invited users. */
    usableGoods: boolean
  }
}
