/** Returns the heights of the status bar (`top`) and, on iPhones, of the home indicator (`bottom`) in px. */
export const getSafeArea = (phoneUrlQuery: string) =>
  new URLSearchParams(phoneUrlQuery).get('os') === 'iOS' ? { top: 54, bottom: 34 } : { top: 24, bottom: 0 }
