import type { InjectionKey, Ref } from 'vue'

/** The time that the sale lines of a shelf read. */
export const shelfTime: InjectionKey<Readonly<Ref<number>>> = Symbol('shelf time')
