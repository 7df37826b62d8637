import { reactive } from 'vue'
import { useAsyncData } from '@/components/asyncData'
import { showApiError } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import { LiveStatus, type LiveRoomRow } from '../records'

const NOBODY: Partial<LiveRoomRow> & Pick<LiveRoomRow, 'roomId' | 'status'> = { roomId: 0, status: 0 }
/** However many like at once: the count is asked for once in so many ms. */
const COUNT_PACE = 1000

/** A room with what it shows and counts. */
export function useLiveRoom() {
  const detail = useAsyncData(({ id }: { id: string }) => dataOrThrow(request(apiTable.LivesDetail, { id })))
  const goods = useAsyncData(() => dataOrThrow(request(apiTable.liveCart, { roomId: detail.data?.roomId })))
  let counting: ReturnType<typeof setTimeout> | undefined

  const room = reactive({
    detail,
    goods,
    dzCount: 0,
    livePeople: 0,
    sensitiveWords: [] as string[],

    get liveInfo(): typeof NOBODY {
      return detail.data ?? NOBODY
    },
    /** The room can be talked to. */
    get showbtn(): boolean {
      return Number(room.liveInfo.status) === LiveStatus.live
    },
    get url(): string {
      return room.liveInfo.replayAddress || room.liveInfo.playDomain || ''
    },

    async initInfo(id: string) {
      void dataOrUndefined(request(apiTable.liveKeyWord)).then((words) => (room.sensitiveWords = words ?? []))
      const info = await detail.reload({ id })
      if (!info) return
      const { roomId } = info
      void room.getDzCount()
      void goods.reload()
      void request(apiTable.addPeople, { roomId }).catch(() => undefined)
      room.livePeople = (await dataOrUndefined(request(apiTable.getPeople, { roomId }))) ?? 0
    },
    async getDzCount() {
      const { roomId } = room.liveInfo
      room.dzCount = (await dataOrUndefined(request(apiTable.getDzLive, { roomId }))) ?? room.dzCount
    },
    /** Others have liked. */
    recount() {
      counting ??= setTimeout(() => {
        counting = undefined
        void room.getDzCount()
      }, COUNT_PACE)
    },
    async dizan() {
      const { roomId } = room.liveInfo
      const reply = await request(apiTable.dzLive, { roomId }).catch(() => undefined)
      if (reply && reply.errno !== 0) return showApiError(reply)
      await room.getDzCount()
    },
  })
  return room
}
