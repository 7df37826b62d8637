/**
 * Asks the user to allow reminders with these message templates. Resolves with true if the first template is allowed.
 * Platforms without this permission always send reminders.
 */
export function requestReminderPermission(...templateIds: string[]): Promise<boolean> {
  if (typeof uni.requestSubscribeMessage !== 'function') return Promise.resolve(true)
  return new Promise((resolve) =>
    uni.requestSubscribeMessage({
      tmplIds: templateIds,
      success: (result) =>
        resolve((result as unknown as Record<string, string>)[templateIds[0]] === 'accept'),
      fail: () => resolve(false),
    }),
  )
}
