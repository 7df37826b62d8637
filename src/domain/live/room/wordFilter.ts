/** Blocked words are regular expressions. An invalid one is matched literally. */
function toPattern(word: string) {
  try {
    return new RegExp(word, 'g')
  } catch {
    return new RegExp(word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'g')
  }
}

/** Whether a text contains no blocked words. */
export const isAllowedText = (text: string, blockedWords: readonly string[]) =>
  blockedWords.reduce((masked, word) => masked.replace(toPattern(word), '*'), text) === text
