import { currentPath } from '@/app/openPage'

/** Remembers the page on screen; the result says whether it still is, when a late answer is about to move it. */
export function onThisPage(): () => boolean {
  const path = currentPath()
  return () => currentPath() === path
}
