import dayjs from 'dayjs'
import type { Area, Poster } from '@/platform/canvas'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { getPhase, toMs, type Phase } from '@/utils/time'
import type { InviteActivity, Invitee } from './records'

interface InviteActivityDetails {
  activity: InviteActivity
  /** Users whom the signed-in user has invited, latest first; empty for guests. */
  invitees: Invitee[]
}

export async function fetchActivity({ id }: { id?: string }): Promise<InviteActivityDetails | undefined> {
  if (!session.isSignedIn) {
    const activity = await dataOrThrow(request(apiTable.noLogPullNewDetail, { id }))
    return activity ? { activity, invitees: [] } : undefined
  }
  const { activity, record } = (await dataOrThrow(request(apiTable.pullNewDetail, { id }))) ?? {}
  return activity && { activity, invitees: [...(record ?? [])].reverse() }
}

export const getActivityPhase = ({ startTime, endTime }: InviteActivity, now: number): Phase =>
  getPhase({ start: toMs(startTime), end: toMs(endTime) }, now)

/**
 * Returns a text for inviters who get no reward for further invitees, because they have reached the limit of the
 * activity or of the day. The text is empty for all other inviters.
 */
export function getRewardLimitNotice(
  { rewardSumNumberLimit = Infinity, rewardDayNumberLimit = Infinity }: InviteActivity,
  invitees: readonly Invitee[],
  now: number,
): string {
  if (invitees.length >= rewardSumNumberLimit)
    return '您在本期活动中邀请注册人数已达上限，继续邀请好友将不再享受现金奖励。'
  const today = dayjs(now).format('YYYY-MM-DD')
  const inviteesOfToday = invitees.filter(({ beInvitedRegisterTime: time }) => time?.startsWith(today))
  return inviteesOfToday.length >= rewardDayNumberLimit ? '您今日邀请注册人数已达上限。' : ''
}

const TEXT_COLOR = '#374866'

/** Enlarges a picture so that it covers the whole area without being distorted. */
function coverArea({ x, y, width, height }: Area, picture: { width: number; height: number }): Area {
  const scale = Math.max(width / picture.width, height / picture.height)
  const size = { width: picture.width * scale, height: picture.height * scale }
  return { ...size, x: x + (width - size.width) / 2, y: y + (height - size.height) / 2 }
}

/** Creates a poster with the picture of the activity, the inviter's name and avatar, and the inviter's QR code. */
export function createInvitePoster(
  pictureUrl: string,
  qrCodeUrl: string,
  { avatarUrl, nickName }: UserInfo,
): Poster {
  const avatarArea = { x: 6, y: 370, width: 40, height: 40 }
  const qrCodeArea = { x: 240, y: 370, width: 60, height: 60 }
  return {
    width: 320,
    height: 440,
    steps: [
      { image: pictureUrl, x: 0, y: 0, width: 320, height: 360 },
      { fill: { from: '#fdf1d3', to: '#fae598' }, x: 0, y: 360, width: 320, height: 80 },
      {
        image: avatarUrl || '/static/static/images/avatar.png',
        ...avatarArea,
        clip: { ...avatarArea, radius: 20 },
        fit: coverArea,
      },
      { text: '邀您一起鉴赏艺术之美', x: 56, y: 405, size: 14, color: TEXT_COLOR },
      { text: '长按或扫描二维码了解更多精彩内容', x: 8, y: 430, size: 14, color: TEXT_COLOR },
      { text: nickName ?? '', x: 56, y: 385, size: 15, color: TEXT_COLOR, bold: true },
      { image: qrCodeUrl, ...qrCodeArea, clip: { ...qrCodeArea, radius: 5 } },
    ],
  }
}
