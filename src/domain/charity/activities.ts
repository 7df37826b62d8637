import { shallowRef, watch } from 'vue'
import { setOnce } from '@/app/sendOnce'
import { usePagedList } from '@/components/pagedList'
import type { CardOptions } from '@/domain/product/cardView'
import { fixedOrLot } from '@/domain/product/productRoute'
import { SaleType } from '@/domain/product/records'
import { ancienInfo } from '@/lang/ancienInfo'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import { session } from '@/utils/session'
import type { PublicBenefit, SignUp } from './records'

const hasSignedUp = (activity: number | string, signUps: SignUp[] | null) =>
  (signUps ?? []).some(
    ({ userId, publicBenefitId }) =>
      isSameId(userId, session.user.userId) && isSameId(publicBenefitId, activity),
  )

/** An activity with whether the user takes part. */
export type Activity = PublicBenefit & { isapply: boolean }

/** The activity that was looked at last: lists below its page tell the same of it. */
const seen = shallowRef<Activity>()

/** The activities, so many at a time. */
export function useActivities(size: number) {
  const list = usePagedList<Activity>(async (_, page) => {
    const { benefitList, userApplyList } = await dataOrThrow(request(apiTable.publicList, { page, size }))
    return {
      rows: benefitList.map((one) => ({ ...one, isapply: hasSignedUp(one.id, userApplyList) })),
      // the server does not say how many there are
      more: benefitList.length === size,
    }
  })
  watch(seen, (now) => {
    const old = list.rows.find(({ id }) => id === now!.id)
    if (old) list.replace(old, now!)
  })
  return list
}

export async function loadActivity({ id }: { id: string }): Promise<Activity> {
  const { userId } = session.user
  const { publicBenefit, userApplyList } = await dataOrThrow(request(apiTable.publicDetail, { id, userId }))
  return (seen.value = { ...publicBenefit, isapply: hasSignedUp(id, userApplyList) })
}

/** Takes the user in; an activity takes each once. */
export const signUp = (id: string) =>
  setOnce(
    request(apiTable.publicApply, { userId: session.user.userId, publicBenefitId: id }, 'POST'),
    async () => (await loadActivity({ id })).isapply,
  )

/** What is sold for charity is auctioned, whatever its row says. */
export const charityLots = (more: Partial<CardOptions> = {}): CardOptions => ({
  texts: ancienInfo.zh,
  kinds: { ...fixedOrLot, [SaleType.fixed]: 'lot', [SaleType.digital]: 'lot' },
  ...more,
})
