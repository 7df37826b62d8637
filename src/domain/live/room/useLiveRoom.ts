import { reactive } from 'vue'
import { useRecord } from '@/components/record'
import { sayRefusal } from '@/domain/account/gate'
import { apiTable } from '@/utils/apiTable'
import { dataOf, granted, request } from '@/utils/request'
import { LiveStatus, type LiveRoomRow } from '../records'

const NOBODY: Partial<LiveRoomRow> & Pick<LiveRoomRow, 'roomId' | 'status'> = { roomId: 0, status: 0 }
/** However many like at once: the count is asked for once in so many ms. */
const COUNT_PACE = 1000

/** A room with what it shows and counts. */
export function useLiveRoom() {
  const detail = useRecord(({ id }: { id: string }) => granted(request(apiTable.LivesDetail, { id })))
  const goods = useRecord(() => granted(request(apiTable.liveCart, { roomId: detail.data?.roomId })))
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
      void dataOf(request(apiTable.liveKeyWord)).then((words) => (room.sensitiveWords = words ?? []))
      const info = await detail.reload({ id })
      if (!info) return
      const { roomId } = info
      void room.getDzCount()
      void goods.reload()
      void request(apiTable.addPeople, { roomId }).catch(() => undefined)
      room.livePeople = (await dataOf(request(apiTable.getPeople, { roomId }))) ?? 0
    },
    async getDzCount() {
      const { roomId } = room.liveInfo
      room.dzCount = (await dataOf(request(apiTable.getDzLive, { roomId }))) ?? room.dzCount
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
      if (reply && reply.errno !== 0) return sayRefusal(reply)
      await room.getDzCount()
    },
  })
  return room
}
