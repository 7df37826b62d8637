import { onShow } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { useAsyncData } from '@/components/asyncData'
import { showApiError } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, dataOrThrow, request, requestWithoutRetry } from '@/utils/request'
import { LiveStatus, type LiveRoomRow } from '../records'

/** Used until the details of the room have loaded. */
const EMPTY_ROOM: Partial<LiveRoomRow> & Pick<LiveRoomRow, 'roomId' | 'status'> = { roomId: 0, status: 0 }
/** Delay before the number of likes is loaded again, so that many likes in a short time cause only one request. */
const LIKE_COUNT_DELAY_MS = 1000

export function useLiveRoom() {
  const detailsRequest = useAsyncData(({ id }: { id: string }) =>
    dataOrThrow(request(apiTable.LivesDetail, { id })),
  )
  const products = useAsyncData(() =>
    dataOrThrow(request(apiTable.liveCart, { roomId: detailsRequest.data?.roomId })),
  )
  let likeCountTimer: ReturnType<typeof setTimeout> | undefined

  const room = reactive({
    detailsRequest,
    products,
    // both counts are undefined until the server has replied
    likeCount: undefined as number | undefined,
    viewerCount: undefined as number | undefined,
    blockedWords: [] as string[],

    get details(): typeof EMPTY_ROOM {
      return detailsRequest.data ?? EMPTY_ROOM
    },
    /** Viewers can only write messages while the room is live. */
    get isChatOpen(): boolean {
      return Number(room.details.status) === LiveStatus.live
    },
    get videoUrl(): string {
      return room.details.replayAddress || room.details.playDomain || ''
    },

    async open(id: string) {
      void dataOrUndefined(request(apiTable.liveKeyWord)).then((words) => (room.blockedWords = words ?? []))
      const details = await detailsRequest.reload({ id })
      if (!details) return
      const { roomId } = details
      void room.fetchLikeCount()
      void products.reload()
      void requestWithoutRetry(apiTable.addPeople, { roomId }).catch(() => undefined)
      room.viewerCount = await dataOrUndefined(request(apiTable.getPeople, { roomId }))
    },
    async fetchLikeCount() {
      const { roomId } = room.details
      room.likeCount = (await dataOrUndefined(request(apiTable.getDzLive, { roomId }))) ?? room.likeCount
    },
    /** Loads the number of likes after a short delay. Called for each like of another user. */
    scheduleLikeCountUpdate() {
      likeCountTimer ??= setTimeout(() => {
        likeCountTimer = undefined
        void room.fetchLikeCount()
      }, LIKE_COUNT_DELAY_MS)
    },
    async like() {
      const { roomId } = room.details
      const reply = await requestWithoutRetry(apiTable.dzLive, { roomId }).catch(() => undefined)
      if (reply && reply.errno !== 0) return showApiError(reply)
      await room.fetchLikeCount()
    },
  })
  // the number of likes is not updated while the page is covered
  onShow(() => {
    if (detailsRequest.hasData) void room.fetchLikeCount()
  })
  return room
}
