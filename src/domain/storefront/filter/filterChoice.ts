import { shallowReactive } from 'vue'

const deepCopy = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/**
 * State of a filter panel. `applied` contains the options that the list on screen was filtered by. `draft` contains the
 * options that are currently chosen in the panel. Confirming the panel applies the draft. Opening the panel resets the
 * draft to the applied options, unless `keepsDraft` is set.
 *
 * The fields of the draft have to be replaced, not mutated, because the draft is only shallowly reactive.
 */
export function useFilterChoice<Choice extends object>(emptyChoice: Choice, { keepsDraft = false } = {}) {
  const choice = shallowReactive({
    isOpen: false,
    draft: shallowReactive(deepCopy(emptyChoice)),
    applied: shallowReactive(deepCopy(emptyChoice)),

    open() {
      if (!keepsDraft) Object.assign(choice.draft, deepCopy(choice.applied))
      choice.isOpen = true
    },
    close() {
      choice.isOpen = false
    },
    toggle() {
      if (choice.isOpen) choice.close()
      else choice.open()
    },
    /** Clears the draft; the list does not change until the panel is confirmed. */
    reset() {
      Object.assign(choice.draft, deepCopy(emptyChoice))
    },
    confirm() {
      Object.assign(choice.applied, deepCopy(choice.draft))
      choice.isOpen = false
    },
  })
  return choice
}

export const toggleItem = <Value>(chosen: readonly Value[], value: Value): Value[] =>
  chosen.includes(value) ? chosen.filter((item) => item !== value) : [...chosen, value]
