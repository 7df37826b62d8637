/**
 * Unicode ranges that repeat the alphabet or the digits in another style: bracketed, circled, squared, full-width,
 * mathematical and outlined.
 */
const styledRanges: [plain: string, ranges: [first: number, last: number][]][] = [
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

/** Other characters that could imitate the platform's name, by the plain text that they look like. */
const lookalikes: Record<string, string> = {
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

function toPlainCharacter(character: string) {
  const code = character.codePointAt(0)!
  for (const [plain, ranges] of styledRanges)
    for (const [first, last] of ranges)
      if (code >= first && code <= last) return plain[(code - first) % plain.length]
  return Object.keys(lookalikes).find((plain) => lookalikes[plain].includes(character)) ?? character
}

/**
 * Replaces styled and lookalike characters with plain ones, so that names imitating the platform can be detected.
 * `normalize('NFKC')` would do the same, but throws in the JavaScript engine of the Android app.
 */
export const replaceLookalikes = (text: string) => Array.from(text.normalize(), toPlainCharacter).join('')
