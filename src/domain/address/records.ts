import type { Region } from '@/domain/region/regions'

export interface AddressRow extends Region {
  /** 0: not saved yet. */
  id: number
  name: string
  mobile: string
  /** Street and house, as the user typed them. */
  address: string
  /** The whole address in one text, for display. */
  detailedAddress?: string
  isDefault: boolean
}

declare module '@/utils/apiTable' {
  interface Replies {
    AddressList: AddressRow[]
    AddressDetail: AddressRow
    /** Its id. */
    AddressSave: number
  }
}

export const newAddress: AddressRow = {
  id: 0,
  name: '',
  mobile: '',
  provinceId: 0,
  cityId: 0,
  areaId: 0,
  provinceName: '',
  cityName: '',
  areaName: '',
  address: '',
  isDefault: false,
  code: '',
}
