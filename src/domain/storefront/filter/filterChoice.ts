import { shallowReactive } from 'vue'

const copy = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/**
 * What a filter panel holds: the draft that its user changes, and the choice that the list on screen was asked by.
 * The draft counts for nothing until it is confirmed; a panel that opens again shows what is applied, or with
 * `keeps` the draft as it was left. Its fields are replaced, not changed within.
 */
export function useFilterChoice<Choice extends object>(none: Choice, { keeps = false } = {}) {
  const choice = shallowReactive({
    show: false,
    draft: shallowReactive(copy(none)),
    applied: shallowReactive(copy(none)),

    open() {
      if (!keeps) Object.assign(choice.draft, copy(choice.applied))
      choice.show = true
    },
    close() {
      choice.show = false
    },
    toggle() {
      if (choice.show) choice.close()
      else choice.open()
    },
    /** Empties the draft; the list stays as it is. */
    reset() {
      Object.assign(choice.draft, copy(none))
    },
    confirm() {
      Object.assign(choice.applied, copy(choice.draft))
      choice.show = false
    },
  })
  return choice
}

/** The chosen ones with one more, or without it when it was among them. */
export const toggled = <Value>(chosen: readonly Value[], value: Value): Value[] =>
  chosen.includes(value) ? chosen.filter((one) => one !== value) : [...chosen, value]
