import { getPageAt, goBack, openPage, type PagePath, type Query } from './openPage'

/**
 * The type of the result for each kind of picker. A picker is a page on which the user picks something, such as an
 * address. Features add their pickers by declaration merging.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PickerResultByKind {}

interface PendingPick {
  kind: keyof PickerResultByKind
  requestingPage: object
  resolve: (result: unknown) => void
}

let pendingPick: PendingPick | undefined

const countPagesAbove = ({ requestingPage }: PendingPick) => {
  const stack = getCurrentPages() as object[]
  return stack.includes(requestingPage) ? stack.length - 1 - stack.indexOf(requestingPage) : 0
}

/**
 * Opens a page where the user picks something. Resolves with the result, and never settles if the user goes back
 * without picking anything.
 */
export function openPicker<Kind extends keyof PickerResultByKind>(
  kind: Kind,
  path: PagePath,
  query?: Query,
): Promise<PickerResultByKind[Kind]> {
  // on phones, the second tap of a double tap can arrive when the picker is already open. The first tap gets the result
  if (getPageAt(0)?.route === path.slice(1)) return new Promise(() => undefined)
  const requestingPage = getCurrentPages().at(-1)!
  openPage(path, query)
  return new Promise((resolve) => {
    pendingPick = { kind, requestingPage, resolve: resolve as PendingPick['resolve'] }
  })
}

/** Whether the current page, or one of the pages below it, was opened by `openPicker` with this `kind`. */
export const isPickerOpen = (kind: keyof PickerResultByKind): boolean =>
  pendingPick?.kind === kind && countPagesAbove(pendingPick) > 0

/** Returns to the page that opened the picker. `result` is what the user has picked, if anything. */
export function returnPicked<Kind extends keyof PickerResultByKind>(
  kind: Kind,
  result?: PickerResultByKind[Kind],
) {
  if (!pendingPick || !isPickerOpen(kind)) return goBack()
  const { resolve } = pendingPick
  const delta = countPagesAbove(pendingPick)
  pendingPick = undefined
  if (result !== undefined) resolve(result)
  // goes back only after the page that opened the picker has processed the result. Otherwise, that page would briefly
  // appear without the result
  setTimeout(() => goBack(delta))
}
