/** Remembers the page on screen; the result says whether it still is, when a late answer is about to move it. */
export function trackCurrentPage(): () => boolean {
  const page = getCurrentPages().at(-1)
  return () => getCurrentPages().at(-1) === page
}
