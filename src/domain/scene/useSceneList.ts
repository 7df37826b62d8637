import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { Mall } from '../goods/records'

/** The scenes of a mall: those that run, then those to come, then those that have ended. */
export const useSceneList = (platform: Mall) =>
  useRecord(async () => {
    const { before, start, after } = await granted(request(apiTable.getAuctionList, { platform }))
    return [...start, ...before, ...after]
  })

export type SceneList = ReturnType<typeof useSceneList>
