import { shallowReactive } from 'vue'

const deepCopy = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/**
 * State of a filter panel: `applied` is the choice that the list on screen was loaded with, `draft` the one that the
 * user is editing. Confirming the panel applies the draft. Reopening it resets the draft to the applied choice, unless
 * `keepsDraft` is set. Replace the fields of the draft instead of mutating them, because it is only shallowly reactive.
 */
export function useFilterChoice<Choice extends object>(emptyChoice: Choice, { keepsDraft = false } = {}) {
  const choice = shallowReactive({
    show: false,
    draft: shallowReactive(deepCopy(emptyChoice)),
    applied: shallowReactive(deepCopy(emptyChoice)),

    open() {
      if (!keepsDraft) Object.assign(choice.draft, deepCopy(choice.applied))
      choice.show = true
    },
    close() {
      choice.show = false
    },
    toggle() {
      if (choice.show) choice.close()
      else choice.open()
    },
    /** Clears the draft; the list does not change until the panel is confirmed. */
    reset() {
      Object.assign(choice.draft, deepCopy(emptyChoice))
    },
    confirm() {
      Object.assign(choice.applied, deepCopy(choice.draft))
      choice.show = false
    },
  })
  return choice
}

/** Returns the list without `value` if it contains it, otherwise with it appended. */
export const toggleItem = <Value>(chosen: readonly Value[], value: Value): Value[] =>
  chosen.includes(value) ? chosen.filter((item) => item !== value) : [...chosen, value]
