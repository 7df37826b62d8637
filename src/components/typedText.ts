import { nextTick, ref, watch } from 'vue'
import { acceptCorrection, reportCorrection } from '@/app/unseenCorrection'

export interface TypedTextOptions {
  modelValue: string | number
  /** Corrects the text while the user is typing, for example by removing letters from an amount. */
  clean?: (text: string) => string
  /**
   * Completes or limits the value when the user leaves the field. If this changes the value, a tap on the submit button
   * that left the field doesn't submit the form: the user has not seen the new value yet, or a total that depends on it.
   */
  complete?: (text: string) => string
  /** Maximum length of the cleaned text, so the spaces in a pasted phone number don't count. */
  maxlength?: number
}

/**
 * Keeps a text field and its value in sync. Input events arrive up to 100 ms late, and some phones send none for the last
 * character. The text is therefore read again when the user leaves the field, which happens before a tap on a button is
 * handled.
 */
export function useTypedText(options: Readonly<TypedTextOptions>, emitValue: (text: string) => void) {
  const displayedText = ref(options.modelValue)
  /** The last text that the field has reported. */
  let reportedText: string | undefined
  let hasLeftField = false
  watch(
    () => options.modelValue,
    (value) => {
      // Some pages trim the text. While the user is typing, the space before the next word must stay in the field.
      if (hasLeftField || value !== String(displayedText.value).trim()) displayedText.value = value
    },
  )

  function clean(text: string): string {
    // without `clean`, the framework limits the length
    if (!options.clean) return text
    const { maxlength = Infinity } = options
    const value = options.clean(text)
    const previousValue = String(options.modelValue)
    // the user may shorten a saved value that is longer than the limit
    if (value.length <= Math.max(maxlength, previousValue.length)) return value
    // a full field ignores what is inserted into its text or added to it, instead of losing its last digits
    const keepsText = value.slice(-1) === previousValue.slice(-1) || value.startsWith(previousValue)
    return previousValue.length >= maxlength && keepsText ? previousValue : value.slice(0, maxlength)
  }

  /**
   * Replaces the text in the field with the current value. Vue updates the field only if `displayedText` changes. It is
   * therefore set to the typed text first, and to the value after the next render.
   */
  function showValue(typedText: string) {
    displayedText.value = typedText
    void nextTick(() => (displayedText.value = options.modelValue))
  }

  const field = {
    displayedText,
    onFocus() {
      hasLeftField = false
      acceptCorrection()
    },
    /** Called before the page handles the Enter key, because the last input event may not have arrived yet. */
    onConfirm(text: string) {
      if (text !== reportedText && text !== String(displayedText.value)) field.onInput(text)
    },
    onInput(text: string) {
      // `onBlur` has already handled this text. The framework has now displayed it again, so it must be replaced by the
      // corrected value once more.
      if (hasLeftField && text === reportedText) return showValue(text)
      reportedText = text
      const value = clean(text)
      emitValue(value)
      if (value !== text) showValue(text)
      else displayedText.value = text
    },
    onBlur(text: string) {
      hasLeftField = true
      const previousValue = String(options.modelValue)
      // a saved value that the user has not changed stays as it is, even if `clean` would change it
      const isUntouched = text !== reportedText && text === String(displayedText.value)
      const cleanedText = isUntouched ? text : clean(text)
      // If the field has already reported this text, the page may have replaced the value in the meantime, for
      // example after sending a message.
      const value = text === reportedText ? previousValue : cleanedText
      reportedText = text
      const completedValue = options.complete?.(value) ?? value
      if (completedValue !== previousValue) emitValue(completedValue)
      showValue(text)
      // users don't have to check a letter that was only capitalized, such as the "x" of an identity number
      const isCorrected = cleanedText.toUpperCase() !== text.toUpperCase()
      if (isCorrected || (options.complete && completedValue !== previousValue)) reportCorrection()
    },
  }
  return field
}
