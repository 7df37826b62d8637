/** Chinese keyboards can type full-width digits, letters and punctuation, such as "１" and "．". */
export const toHalfWidth = (text: string) =>
  text.replace(/[\uff01-\uff5e]/g, (character) => String.fromCharCode(character.charCodeAt(0) - 0xfee0))

export const cleanDigits = (text: string) => toHalfWidth(text).replace(/\D/g, '')

/** Also removes the country code of mainland China, which pasted and auto-filled phone numbers can contain. */
export const cleanPhone = (text: string) => cleanDigits(text).replace(/^(00)?86(?=1\d{10}$)/, '')

/** Identity numbers consist of digits and can end with an X. Most phone keyboards type it in lower case. */
export const cleanIdNumber = (text: string) => toHalfWidth(text.toUpperCase()).replace(/[^\dX]/g, '')
