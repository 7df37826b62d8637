/** A word of the server's is a pattern; what is none stands for itself. */
function patternOf(word: string) {
  try {
    return new RegExp(word, 'g')
  } catch {
    return new RegExp(word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'g')
  }
}

/** Whether the chat takes a text. */
export const isDecent = (text: string, words: readonly string[]) =>
  words.reduce((left, word) => left.replace(patternOf(word), '*'), text) === text
