/** Opens a page and prints it. The page itself runs nothing, so it is told from here. */
export function printPage(url: string): void {
  const page = window.open(url)
  page?.addEventListener('load', () => page.print())
}
