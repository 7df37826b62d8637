import dayjs from 'dayjs'
import type { Poster } from '@/platform/canvas'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { phaseOf, toMs, type Phase } from '@/utils/time'
import type { InviteActivity, InviteRecord } from './records'

interface Shown {
  activity: InviteActivity
  /** Who came by the user, the last one first; nobody for who is not signed in. */
  record: InviteRecord[]
}

export async function loadActivity({ id }: { id?: string }): Promise<Shown | undefined> {
  if (!session.hasLogin) {
    const activity = await dataOrThrow(request(apiTable.noLogPullNewDetail, { id }))
    return activity ? { activity, record: [] } : undefined
  }
  const { activity, record } = (await dataOrThrow(request(apiTable.pullNewDetail, { id }))) ?? {}
  return activity && { activity, record: [...(record ?? [])].reverse() }
}

export const activityPhase = ({ startTime, endTime }: InviteActivity, now: number): Phase =>
  phaseOf({ start: toMs(startTime), end: toMs(endTime) }, now)

/** What the user is told once further friends bring no reward; empty while they do. */
export function limitReached(
  { rewardSumNumberLimit = Infinity, rewardDayNumberLimit = Infinity }: InviteActivity,
  record: readonly InviteRecord[],
  now: number,
): string {
  if (record.length >= rewardSumNumberLimit)
    return '您在本期活动中邀请注册人数已达上限，继续邀请好友将不再享受现金奖励。'
  const today = dayjs(now).format('YYYY-MM-DD')
  const sinceMorning = record.filter(({ beInvitedRegisterTime: time }) => time?.startsWith(today))
  return sinceMorning.length >= rewardDayNumberLimit ? '您今日邀请注册人数已达上限。' : ''
}

const colour = '#374866'

/** The activity's picture, and below it who invites, with a code that says so. */
export function invitePoster(picture: string, code: string, { avatarUrl, nickName }: UserInfo): Poster {
  const face = { x: 6, y: 370, width: 40, height: 40 }
  const square = { x: 240, y: 370, width: 60, height: 60 }
  return {
    width: 320,
    height: 440,
    steps: [
      { image: picture, x: 0, y: 0, width: 320, height: 360 },
      { fill: { from: '#fdf1d3', to: '#fae598' }, x: 0, y: 360, width: 320, height: 80 },
      {
        image: avatarUrl || '/static/static/images/avatar.png',
        ...face,
        within: { ...face, radius: 20 },
      },
      { text: '邀您一起鉴赏艺术之美', x: 56, y: 405, size: 14, colour },
      { text: '长按或扫描二维码了解更多精彩内容', x: 8, y: 430, size: 14, colour },
      { text: nickName ?? '', x: 56, y: 385, size: 15, colour, bold: true },
      { image: code, ...square, within: { ...square, radius: 5 } },
    ],
  }
}
