import type { Region } from '@/domain/region/useRegionPicker'

export interface AddressRow extends Region {
  /** 0 if the address has not been saved yet. */
  id: number
  /** Name of the recipient. */
  name: string
  mobile: string
  /** Street and house number. */
  address: string
  /** The full address for display. */
  detailedAddress?: string
  isDefault: boolean
}

declare module '@/utils/apiTable' {
  interface Replies {
    AddressList: AddressRow[]
    AddressDetail: AddressRow
    /** Returns the id of the address. */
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
