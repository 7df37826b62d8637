/** Colors of all drawn images. `src/uni.scss` defines the same colors for the pages. */
export const ink = '#2b2622'
export const mutedInk = '#6f665f'
export const paper = '#faf8f5'
export const white = '#ffffff'

export const brown = '#98593a'
export const gold = '#cc9d4b'
export const sand = '#e6cba8'
export const cream = '#f6eee4'
export const sealRed = '#c8342b'
export const slate = '#374866'
export const jade = '#7a9b9b'

/** Dark enough for small white text on badges. */
export const darkMallColors = { ancient: brown, creative: '#b04c39', modern: '#876512' }

export const mallTabBarColors = {
  ancient: '#b0704c',
  creative: '#e68671',
  modern: '#dab17c',
  digital: '#356ac9',
}

export const wechatGreen = '#3cb371'
export const alipayBlue = '#3f7fd6'
