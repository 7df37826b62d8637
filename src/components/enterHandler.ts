import type { InjectionKey } from 'vue'

/** Injection key of the function that a form provides, and that its fields call when the user presses Enter. */
export const enterHandlerKey: InjectionKey<() => void> = Symbol('enterHandlerKey')
