/** What a phone's screen keeps for itself: the status bar, and on iPhones the home indicator. */
export const safeAreaOf = (kind: string) =>
  new URLSearchParams(kind).get('os') === 'iOS' ? { top: 54, bottom: 34 } : { top: 24, bottom: 0 }
