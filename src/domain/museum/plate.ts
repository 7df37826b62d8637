import { apiTable } from '@/utils/apiTable'
import { withTimeout } from '@/utils/timeouts'
import { request } from '@/utils/request'
import { session } from '@/utils/session'

/** What a name plate looks like. */
export interface PlateLook {
  name: string
  /** As the server names it. */
  font: string
  /** In px. */
  fontSize: number
  fontColor: string
}

/** In px. */
const PLATE = { width: 270, height: 80 }

/** Why a name can't stand on a plate. */
export function validateNameplate(name: string): string | undefined {
  if (name.length > 6) return '馆名不能超过6个字'
  return /^[\u4e00-\u9fa5]*$/.test(name) ? undefined : '请输入中文馆名'
}

/** What the server draws a plate from; `textWidth` is measured on the screen. */
export const plateOf = (roomId: number, look: PlateLook, textWidth: number) => ({
  roomId,
  ...look,
  ...PLATE,
  left: (PLATE.width - textWidth) / 2,
  top: look.fontSize > 33 ? 53 : 51,
})

type Plate = ReturnType<typeof plateOf>

const isPng = (bytes: Uint8Array) => String.fromCharCode(...bytes.subarray(1, 4)) === 'PNG'

/** The plate as a picture that can be shown; nothing when the server sends something else. */
export async function drawPlate(plate: Plate): Promise<string | undefined> {
  const call = new Promise<UniApp.RequestSuccessCallbackResult>((success, fail) =>
    uni.request({
      url: apiTable.preiviewImg,
      method: 'POST',
      data: plate,
      header: { 'Content-Type': 'application/json;', 'X-Qvr-Token': session.token },
      responseType: 'arraybuffer',
      success,
      fail,
    }),
  )
  const { statusCode, data } = await withTimeout(call)
  const bytes = data as ArrayBuffer
  return statusCode === 200 && isPng(new Uint8Array(bytes))
    ? `data:image/png;base64,${uni.arrayBufferToBase64(bytes)}`
    : undefined
}

export const savePlate = (plate: Plate) => request(apiTable.toSaveImg, plate, 'POST')
