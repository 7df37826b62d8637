import { goBack, openPage, type PagePath, type Query } from './openPage'

/** What a page can have chosen on the page that it opens, by name; the trades declare theirs. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Choices {}

interface Question {
  about: keyof Choices
  asker: object
  answer: (choice: unknown) => void
}

let question: Question | undefined

const pagesAbove = ({ asker }: Question) => {
  const stack = getCurrentPages() as object[]
  return stack.includes(asker) ? stack.length - 1 - stack.indexOf(asker) : 0
}

/** Opens a page to choose something there. Resolves with the choice, and never when the user thinks better of it. */
export function choose<About extends keyof Choices>(
  about: About,
  path: PagePath,
  query?: Query,
): Promise<Choices[About]> {
  const asker = getCurrentPages().at(-1)!
  openPage(path, query)
  return new Promise((resolve) => {
    question = { about, asker, answer: resolve as Question['answer'] }
  })
}

/** Whether a page below waits for such a choice. */
export const isAsked = (about: keyof Choices): boolean =>
  question?.about === about && pagesAbove(question) > 0

/** Goes back to the page that asked, with the choice if there is one. */
export function giveBack<About extends keyof Choices>(about: About, choice?: Choices[About]) {
  if (!question || !isAsked(about)) return goBack()
  const { answer } = question
  const delta = pagesAbove(question)
  question = undefined
  if (choice !== undefined) answer(choice)
  // phones show the page below at once: it is to know the choice by then
  setTimeout(() => goBack(delta))
}
