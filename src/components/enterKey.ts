import type { InjectionKey } from 'vue'

/** What the enter key does in the fields of a form. */
export const enterKey: InjectionKey<() => void> = Symbol('enterKey')
