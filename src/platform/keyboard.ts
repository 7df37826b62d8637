import { isBrowser } from './host'

/** Less is a bar of the browser that comes and goes. */
const LEAST = 80

/** Tells with each change how much of the screen's foot the soft keyboard covers, in px; the result ends it. */
export function followKeyboard(hear: (height: number) => void): () => void {
  if (!isBrowser) {
    const told = ({ height }: { height: number }) => hear(height)
    uni.onKeyboardHeightChange(told)
    return () => uni.offKeyboardHeightChange(told)
  }
  const view = window.visualViewport
  if (!view) return () => undefined
  const measure = () => {
    // an enlarged page shows a part of itself, too
    const covered = view.scale > 1 ? 0 : window.innerHeight - view.height - view.offsetTop
    hear(covered < LEAST ? 0 : Math.round(covered))
  }
  const changes = ['resize', 'scroll']
  for (const change of changes) view.addEventListener(change, measure)
  return () => changes.forEach((change) => view.removeEventListener(change, measure))
}
