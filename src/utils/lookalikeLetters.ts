/** Rows of letters and digits in another dress: in brackets, circles and squares, wide, of mathematics, in outline. */
const rows: [plain: string, ranges: [first: number, last: number][]][] = [
  [
    'abcdefghijklmnopqrstuvwxyz',
    [
      [0x249c, 0x24b5],
      [0x24b6, 0x24e9],
      [0xff21, 0xff3a],
      [0xff41, 0xff5a],
      [0x1ccd6, 0x1ccef],
      [0x1d400, 0x1d6a3],
      [0x1f110, 0x1f129],
      [0x1f130, 0x1f149],
      [0x1f150, 0x1f169],
      [0x1f170, 0x1f189],
    ],
  ],
  [
    '0123456789',
    [
      [0xff10, 0xff19],
      [0x1ccf0, 0x1ccf9],
      [0x1d7ce, 0x1d7ff],
      [0x1fbf0, 0x1fbf9],
    ],
  ],
]

/** Single signs that pass for letters of the platform's name: small and raised ones, numerals, units. */
const signs: Record<string, string> = {
  a: 'ªₐ㎂',
  e: 'ₑℯℰⅇ',
  l: 'ℒℓⅬⅼₗ㎕',
  i: 'ⁱℐℑℹⅈⅠⅰ',
  1: '¹₁①⑴⒈⅟🄂',
  lm: '㏐',
  m: 'ₘℳⅯⅿ㎛㏁',
  o: 'ºₒℴ',
  0: '⁰₀⓪🄀🄁',
  r: 'ℛℜℝ🄬',
  v: 'Ⅴⅴⱽ㎶',
  方: '\u2f45',
}

function plainSign(sign: string) {
  const code = sign.codePointAt(0)!
  for (const [plain, ranges] of rows)
    for (const [first, last] of ranges)
      if (code >= first && code <= last) return plain[(code - first) % plain.length]
  return Object.keys(signs).find((plain) => signs[plain].includes(sign)) ?? sign
}

/**
 * A text as it is read, however its letters are dressed. `normalize('NFKC')` knows all of them, but throws in the
 * script engine of Android's package.
 */
export const replaceLookalikes = (text: string) => Array.from(text.normalize(), plainSign).join('')
