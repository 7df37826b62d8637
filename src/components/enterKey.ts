import type { InjectionKey } from 'vue'

/** Injected by forms: called when the user presses Enter in one of their fields. */
export const enterKey: InjectionKey<() => void> = Symbol('enterKey')
