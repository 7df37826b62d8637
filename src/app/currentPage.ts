/** Returns a function that checks whether the current page is still on screen, for use after a late reply. */
export function trackCurrentPage(): () => boolean {
  const page = getCurrentPages().at(-1)
  return () => getCurrentPages().at(-1) === page
}
