/** Why money came into the reward balance, or left it. */
export const RewardType = { order: 0, withdrawal: 1, registration: 6, newcomer: 7 } as const
export type RewardType = (typeof RewardType)[keyof typeof RewardType]

export const WithdrawalStatus = { filed: 1, underWay: 2, paid: 3, failed: 4 } as const
export type WithdrawalStatus = (typeof WithdrawalStatus)[keyof typeof WithdrawalStatus]

/** The card that withdrawals go to, with its holder as the tax office knows them. */
export interface PayoutCard {
  id?: number
  name?: string
  idCard?: string
  bankName: string
  bankNumber: string
}

export interface RewardInfo {
  /** Who came by this user. */
  recommendAllNumber: number
  /** How many of them have bought something: decides the level. */
  recommendNumber: number
  /** The balance in yuan. */
  rewardMoney: number
  lastGetReward?: { status: WithdrawalStatus; createTime: string }
  bankInfo?: PayoutCard
}

export interface RewardRow {
  type: RewardType
  /** Share of an order that is the reward. */
  rate?: number
  fromName?: string
  /** Yuan; of a withdrawal with its sign. */
  reward: number
  /** Of a withdrawal. */
  status?: WithdrawalStatus
  createTime: string
}

/** Somebody who registered with the user's code. */
export interface Referred {
  id: number
  avatar: string
  nickname: string
  addTime: string
}

export interface ShareRecord {
  recommend: Referred[]
  /** How many of them have placed an order. */
  count?: number
  /** What the share link says about the inviter. */
  type?: string
  userInfo?: { id: number; nickname: string }
  /** The picture of the user's code. */
  shareUserImage?: string
}

export interface SharePoster {
  posterName?: string
  posterUrl?: string
  /** Where the code goes on it. */
  position?: number
}

export interface InviteActivity {
  name: string
  headPic: string
  startTime: string
  endTime: string
  /** Yuan for each friend who registers. */
  invitedReward: number
  /** So many friends open the withdrawal. */
  cashOutLimit: number
  /** So many friends are rewarded, in all and in a day; without a number, all are. */
  rewardSumNumberLimit?: number
  rewardDayNumberLimit?: number
  /** Escaped HTML, like the next one. */
  regulation?: string
  shareExplain?: string
  beInvitedRewardPic?: string
  sharePosterPic: string
}

export interface InviteRecord {
  beInvitedAvatar: string
  beInvitedName: string
  beInvitedRegisterTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getRewardInfo: RewardInfo
    rewardList: RewardRow[]
    getReward: void
    getShareList: ShareRecord | null
    getSharePoster: SharePoster | null
    pullNewDetail: { activity?: InviteActivity; record?: InviteRecord[] } | null
    noLogPullNewDetail: InviteActivity | null
    pullNewCode: string | null
  }
}
