import { apiTable } from '@/utils/apiTable'
import { withTimeout } from '@/utils/timeouts'
import { networkOptions, request } from '@/utils/request'
import { session } from '@/utils/session'

export interface NameplateDesign {
  name: string
  /** The server's name of the font. */
  font: string
  /** Font size in px. */
  fontSize: number
  fontColor: string
}

const PLATE_SIZE_PX = { width: 270, height: 80 }

export function validateNameplate(name: string): string | undefined {
  if (name.length > 6) return '馆名不能超过6个字'
  return /^[\u4e00-\u9fa5]*$/.test(name) ? undefined : '请输入中文馆名'
}

/** Creates the data from which the server renders a nameplate. `textWidth` is the measured width of the text in px. */
export const toNameplate = (roomId: number, design: NameplateDesign, textWidth: number) => ({
  roomId,
  ...design,
  ...PLATE_SIZE_PX,
  left: (PLATE_SIZE_PX.width - textWidth) / 2,
  top: design.fontSize > 33 ? 53 : 51,
})

type Nameplate = ReturnType<typeof toNameplate>

const isPng = (bytes: Uint8Array) => String.fromCharCode(...bytes.subarray(1, 4)) === 'PNG'

/** Lets the server render a nameplate. Resolves with the picture as a data URL, or undefined if that fails. */
export async function renderNameplate(nameplate: Nameplate): Promise<string | undefined> {
  const response = new Promise<UniApp.RequestSuccessCallbackResult>((success, fail) =>
    uni.request({
      ...networkOptions,
      url: apiTable.preiviewImg,
      method: 'POST',
      data: nameplate,
      header: { 'Content-Type': 'application/json;', 'X-Qvr-Token': session.token },
      responseType: 'arraybuffer',
      success,
      fail,
    }),
  )
  const { statusCode, data } = await withTimeout(response)
  const bytes = data as ArrayBuffer
  return statusCode === 200 && isPng(new Uint8Array(bytes))
    ? `data:image/png;base64,${uni.arrayBufferToBase64(bytes)}`
    : undefined
}

export const saveNameplate = (nameplate: Nameplate) => request(apiTable.toSaveImg, nameplate, 'POST')
