import { goBack, openPage, type PagePath, type Query } from './openPage'

/** What a page can have chosen on the page that it opens, by name; the trades declare theirs. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PickerResults {}

interface Question {
  about: keyof PickerResults
  asker: object
  answer: (choice: unknown) => void
}

let question: Question | undefined

const pagesAbove = ({ asker }: Question) => {
  const stack = getCurrentPages() as object[]
  return stack.includes(asker) ? stack.length - 1 - stack.indexOf(asker) : 0
}

/** Opens a page to choose something there. Resolves with the choice, and never when the user thinks better of it. */
export function openPicker<About extends keyof PickerResults>(
  about: About,
  path: PagePath,
  query?: Query,
): Promise<PickerResults[About]> {
  const asker = getCurrentPages().at(-1)!
  openPage(path, query)
  return new Promise((resolve) => {
    question = { about, asker, answer: resolve as Question['answer'] }
  })
}

/** Whether a page below waits for such a choice. */
export const isPickerOpen = (about: keyof PickerResults): boolean =>
  question?.about === about && pagesAbove(question) > 0

/** Goes back to the page that asked, with the choice if there is one. */
export function returnPicked<About extends keyof PickerResults>(about: About, choice?: PickerResults[About]) {
  if (!question || !isPickerOpen(about)) return goBack()
  const { answer } = question
  const delta = pagesAbove(question)
  question = undefined
  if (choice !== undefined) answer(choice)
  // phones show the page below at once: it is to know the choice by then
  setTimeout(() => goBack(delta))
}
