/**
 * Returns a function that checks whether the page that is visible now is still on screen. Call it when a late reply
 * arrives.
 */
export function trackCurrentPage(): () => boolean {
  const page = getCurrentPages().at(-1)
  return () => getCurrentPages().at(-1) === page
}
