interface NativeView {
  children(): NativeView[]
  setStyle(style: { scalable: boolean }): void
}

declare const plus: { webview: { getLaunchWebview(): NativeView | null } } | undefined

/** Lets the user zoom pages. Only needed on phones. */
export function allowZoom() {
  if (typeof plus === 'undefined') return
  // the launch page is null after the app has closed it
  plus.webview.getLaunchWebview()?.children()[0]?.setStyle({ scalable: true })
}
