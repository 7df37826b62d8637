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
