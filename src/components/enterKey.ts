import type { InjectionKey } from 'vue'

/** Forms provide this function, and their fields call it when the user presses Enter. */
export const enterKey: InjectionKey<() => void> = Symbol('enterKey')
