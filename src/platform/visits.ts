/**
 * An address that the user types, or follows from outside, into the running app is a visit of its own. The
 * container would take the page for one that it has opened before, and hear neither its scrolling nor its end.
 */
export function startVisitsAnew() {
  const visit = (event: PopStateEvent) => {
    // the entries that the app made itself carry a state
    if (event.state) return
    event.stopImmediatePropagation()
    location.reload()
  }
  window.addEventListener('popstate', visit, { capture: true })
}

/** Pages of the web that the app shows may not lead it anywhere: the container would follow whoever asks. */
export function hearNoStrangers() {
  const hear = (event: MessageEvent<{ type?: string } | null>) => {
    if (event.data?.type === 'WEB_INVOKE_APPSERVICE') event.stopImmediatePropagation()
  }
  window.addEventListener('message', hear, { capture: true })
}

const userIn = (stored: string | null) => /"userId":"?(\d+)/.exec(stored ?? '')?.[1]

/** Another tab has signed the user out, or somebody else in: what stands here is not theirs, nor is it to be sent. */
export function stayWithUser() {
  window.addEventListener('storage', ({ key, oldValue, newValue }) => {
    const former = key === 'userInfo' ? userIn(oldValue) : undefined
    if (former && former !== userIn(newValue)) location.reload()
  })
}
