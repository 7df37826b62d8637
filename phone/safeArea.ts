/** The height of the status bar and, on iPhones, of the home indicator. */
export const safeAreaOf = (phoneQuery: string) =>
  new URLSearchParams(phoneQuery).get('os') === 'iOS' ? { top: 54, bottom: 34 } : { top: 24, bottom: 0 }
