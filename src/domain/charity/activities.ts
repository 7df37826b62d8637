import { shallowRef, watch } from 'vue'
import { setOnce } from '@/app/sendOnce'
import { usePagedList } from '@/components/pagedList'
import type { CardOptions } from '@/domain/product/cardView'
import { allKinds } from '@/domain/product/productRoute'
import { SaleType } from '@/domain/product/records'
import { mallTexts } from '@/lang/mallTexts'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import { session } from '@/utils/session'
import type { CharityActivity, SignUp } from './records'

const isSignedUp = (activityId: number | string, signUps: SignUp[] | null) =>
  (signUps ?? []).some(
    ({ userId, publicBenefitId }) =>
      isSameId(userId, session.user.userId) && isSameId(publicBenefitId, activityId),
  )

export type Activity = CharityActivity & { hasSignedUp: boolean }

/**
 * The activity that was last opened on a details page. Lists of activities on other open pages watch this value, so
 * that they show the latest data.
 */
const latestActivity = shallowRef<Activity>()

export function useActivities(pageSize: number) {
  const activities = usePagedList<Activity>(async (_, page) => {
    const { benefitList, userApplyList } = await dataOrThrow(
      request(apiTable.publicList, { page, size: pageSize }),
    )
    return {
      rows: benefitList.map((activity) => ({
        ...activity,
        hasSignedUp: isSignedUp(activity.id, userApplyList),
      })),
      // the server does not return a total, so another page is expected after each full one
      hasMore: benefitList.length === pageSize,
    }
  })
  watch(latestActivity, (updatedActivity) => {
    const outdatedRow = activities.rows.find(({ id }) => id === updatedActivity!.id)
    if (outdatedRow) activities.replace(outdatedRow, updatedActivity!)
  })
  return activities
}

export async function fetchActivity({ id }: { id: string }): Promise<Activity> {
  const { userId } = session.user
  const { publicBenefit, userApplyList } = await dataOrThrow(request(apiTable.publicDetail, { id, userId }))
  return (latestActivity.value = { ...publicBenefit, hasSignedUp: isSignedUp(id, userApplyList) })
}

/** Repeating the call after a lost reply has no further effect. */
export const signUp = (id: string) =>
  setOnce(
    request(apiTable.publicApply, { userId: session.user.userId, publicBenefitId: id }, 'POST'),
    async () => (await fetchActivity({ id })).hasSignedUp,
  )

/** Card options for charity products: the server labels some as fixed-price, but all of them are auctioned. */
export const createCharityCardOptions = (extraOptions: Partial<CardOptions> = {}): CardOptions => ({
  texts: mallTexts.zh,
  kindBySaleType: { ...allKinds, [SaleType.fixed]: 'lot', [SaleType.digital]: 'lot' },
  ...extraOptions,
})
