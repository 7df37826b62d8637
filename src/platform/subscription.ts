/**
 * Asks the user to allow reminders of these templates; true when the first one is allowed.
 * Only some containers have this question, the others remind unasked.
 */
export function allowReminders(...templates: string[]): Promise<boolean> {
  if (typeof uni.requestSubscribeMessage !== 'function') return Promise.resolve(true)
  return new Promise((resolve) =>
    uni.requestSubscribeMessage({
      tmplIds: templates,
      success: (answers) =>
        resolve((answers as unknown as Record<string, string>)[templates[0]] === 'accept'),
      fail: () => resolve(false),
    }),
  )
}
