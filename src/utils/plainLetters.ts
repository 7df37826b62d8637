/** Alphabets in another dress, each from a to z: in brackets, circles and squares, wide, of mathematics, in outline. */
const alphabets = [
  [0x249c, 0x24b5],
  [0x24b6, 0x24e9],
  [0xff21, 0xff3a],
  [0xff41, 0xff5a],
  [0x1ccd6, 0x1ccef],
  [0x1d400, 0x1d6a3],
  [0x1f110, 0x1f129],
  [0x1f130, 0x1f149],
]

/** Single signs that pass for letters of the platform's name: small and raised ones, numerals, units. */
const signs: Record<string, string> = {
  a: 'ªᴬᵃẚₐ㎂',
  e: 'ᴱᵉₑℯℰⅇ',
  l: 'ĿŀˡᴸₗℒℓⅬⅼ㎕',
  m: 'ᴹᵐₘℳⅯⅿ㎛㏁',
  o: 'ºᴼᵒₒℴ',
  r: 'ʳᴿᵣℛℜℝ🄬',
  v: 'ᵛᵥⅤⅴⱽ㎶',
  lm: '㏐',
  方: '\u2f45',
  拉: '\uf925',
  墨: '\ufa3a',
}

/**
 * A name as it is read, however its letters are dressed. The script engine of Android's package can't tell: it does
 * not know NFKC.
 */
export const plainLetters = (name: string) =>
  Array.from(name, (letter) => {
    const code = letter.codePointAt(0)!
    const alphabet = alphabets.find(([first, last]) => code >= first && code <= last)
    if (alphabet) return String.fromCharCode(97 + ((code - alphabet[0]) % 26))
    return Object.keys(signs).find((plain) => signs[plain].includes(letter)) ?? letter
  }).join('')
