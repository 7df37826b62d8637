import { isBrowser } from './host'

/** In px. A smaller covered area is a toolbar of the browser, not a keyboard. */
const MIN_KEYBOARD_HEIGHT = 80

/** Reports the height of the on-screen keyboard in px whenever it changes, until the returned function is called. */
export function watchKeyboardHeight(onChange: (height: number) => void): () => void {
  if (!isBrowser) {
    const onKeyboardChange = ({ height }: { height: number }) => onChange(height)
    uni.onKeyboardHeightChange(onKeyboardChange)
    return () => uni.offKeyboardHeightChange(onKeyboardChange)
  }
  const viewport = window.visualViewport
  if (!viewport) return () => undefined
  const measure = () => {
    // zooming makes the viewport smaller, too, so the keyboard's height can't be measured while the page is zoomed
    const coveredHeight = viewport.scale > 1 ? 0 : window.innerHeight - viewport.height - viewport.offsetTop
    onChange(coveredHeight < MIN_KEYBOARD_HEIGHT ? 0 : Math.round(coveredHeight))
  }
  const events = ['resize', 'scroll']
  for (const event of events) viewport.addEventListener(event, measure)
  return () => events.forEach((event) => viewport.removeEventListener(event, measure))
}
