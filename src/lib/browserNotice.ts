const ID = 'browser-notice'

/**
 * Stands in the page shell's body, before the client: what to do where that never starts, as in a browser that can't read
 * its scripts. On a slow line the client may still be on its way, so it appears after a while.
 */
export const BROWSER_NOTICE = `<style>
#${ID} { max-height: 0; margin: 0; overflow: hidden; font: 1rem/1.5 system-ui, sans-serif; text-align: center; animation: ${ID} 1ms 8s forwards }
@keyframes ${ID} { to { max-height: 20em; padding: 1rem } }
</style>
<p id="${ID}">Si la página no aparece, <b>actualiza tu navegador</b>: Velora funciona con Chrome y Edge desde la versión 111, Firefox desde la 128, y Safari desde la 16.4 (iPhone con iOS 16.4).</p>`

/** The client has started. In browsers that lack some of what it needs, the notice stays. */
export function removeBrowserNotice(): void {
  const isRecent = 'toSorted' in Array.prototype && CSS.supports('color', 'color-mix(in srgb, red, blue)')
  if (isRecent) document.getElementById(ID)?.remove()
}
