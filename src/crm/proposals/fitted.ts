import { cleanHtml } from '@/ui/richText/cleanHtml'

/** Foreign text for the page: cleaned, with tables and pictures that take no more room than there is. */
export function fitted(html: string): string {
  const { body } = new DOMParser().parseFromString(cleanHtml(html), 'text/html')
  for (const element of body.querySelectorAll<HTMLElement>('table, td, th, img, col')) {
    for (const name of ['width', 'height', 'colwidth']) element.removeAttribute(name)
    for (const name of ['width', 'min-width', 'height']) element.style.removeProperty(name)
  }
  return body.innerHTML
}
