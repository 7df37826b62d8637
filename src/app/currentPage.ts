/**
 * Returns a function that checks whether the current page is still on screen. Call the returned function when a reply
 * arrives, because the user may have left the page by then.
 */
export function trackCurrentPage(): () => boolean {
  const page = getCurrentPages().at(-1)
  return () => getCurrentPages().at(-1) === page
}
