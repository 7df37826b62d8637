/** The blocked words are regular expressions. An invalid expression is treated as plain text. */
function toPattern(word: string) {
  try {
    return new RegExp(word, 'g')
  } catch {
    return new RegExp(word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'g')
  }
}

export const isAllowedText = (text: string, blockedWords: readonly string[]) =>
  blockedWords.reduce((masked, word) => masked.replace(toPattern(word), '*'), text) === text
