import type { InjectionKey, Ref } from 'vue'

/**
 * Injection key of the current time for the sale labels in a `ProductList`, which stops while the list is off screen.
 */
export const listTimeKey: InjectionKey<Readonly<Ref<number>>> = Symbol('list time')
