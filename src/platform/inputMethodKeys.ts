/** The `keyCode` of a key press that an input method is using. */
const INPUT_METHOD_KEY_CODE = 229

/**
 * Hides the Enter key from the framework's fields if the user has pressed it only to accept the letters of an input
 * method. The fields submit when the key is released. The input method has already finished then, so they can't
 * distinguish this key from the one that sends a message.
 */
export function ignoreInputMethodEnter() {
  let isInputMethodEnter = false
  // when a browser fills in a field automatically, it sends `keydown` events without a key
  const onKeyDown = ({ key, code, keyCode }: Partial<KeyboardEvent>) => {
    // on Windows, the `key` is "Process" while an input method is using the Enter key
    if (key === 'Enter' || code?.endsWith('Enter')) isInputMethodEnter = keyCode === INPUT_METHOD_KEY_CODE
  }
  const onKeyUp = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return
    if (isInputMethodEnter) event.stopPropagation()
    isInputMethodEnter = false
  }
  addEventListener('keydown', onKeyDown, { capture: true })
  addEventListener('keyup', onKeyUp, { capture: true })
}
