/** Browsers leave the page to show a file that was dropped beside the place for it. */
export function ignoreStrayFiles(): void {
  window.addEventListener('dragover', event => {
    const { target, dataTransfer, defaultPrevented } = event
    const isTaken =
      defaultPrevented || (target instanceof Element && target.closest('input[type="file"]') !== null)
    if (isTaken || !dataTransfer?.types.includes('Files')) return
    event.preventDefault()
    dataTransfer.dropEffect = 'none'
  })
}
