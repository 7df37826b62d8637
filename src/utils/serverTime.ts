/** How far the server's clock is ahead of this phone's. */
let ahead = 0

/**
 * Takes the time that a reply was written at, which lies between question and answer when the phone's
 * clock is right. Deadlines count by the server's clock, and phones go wrong by minutes.
 */
export function learnTime(header: Record<string, string> | undefined, asked: number) {
  const written = Date.parse(header?.date ?? header?.Date ?? '')
  if (Number.isNaN(written)) return
  // the header knows whole seconds
  if (written + 1000 < asked) ahead = written + 1000 - asked
  else ahead = Math.max(0, written - Date.now())
}

export const serverNow = () => Date.now() + ahead
