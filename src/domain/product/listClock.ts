import type { InjectionKey, Ref } from 'vue'

/**
 * Injection key of the time that the sale labels in a `ProductList` show. This time stops while the list is off screen.
 */
export const listTimeKey: InjectionKey<Readonly<Ref<number>>> = Symbol('list time')
