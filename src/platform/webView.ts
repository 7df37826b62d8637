interface NativeView {
  children(): NativeView[]
  setStyle(style: { scalable: boolean }): void
}

declare const plus: { webview: { getLaunchWebview(): NativeView | null } } | undefined

/** Lets the user zoom pages; browsers do that by themselves. */
export function allowZoom() {
  if (typeof plus === 'undefined') return
  // null once the first page has closed
  plus.webview.getLaunchWebview()?.children()[0]?.setStyle({ scalable: true })
}
