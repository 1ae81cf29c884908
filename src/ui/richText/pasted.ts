import { cleanLayout } from '@/ui/richText/cleanHtml'

/** Browsers copy the white of a page along. */
const PLAIN = /^(|transparent|white|#fff(fff)?|rgba?\(255, 255, 255(, \d)?\)|rgba\(0, 0, 0, 0\))$/i

/** Of the grounds that a text loses: in it only letters and cells have one. */
function lostGrounds(body: HTMLElement): HTMLElement[] {
  return [...body.querySelectorAll<HTMLElement>('[bgcolor], [style*="background"]')].filter(element => {
    const { backgroundColor, backgroundImage } = element.style
    const isKept = element.matches('span, mark, td, th')
    return (
      !PLAIN.test(element.getAttribute('bgcolor') ?? '') ||
      (!isKept && (!PLAIN.test(backgroundColor) || /url|gradient/.test(backgroundImage)))
    )
  })
}

const parsed = (html: string) => new DOMParser().parseFromString(html, 'text/html').body

/** A pasted e-mail with tables in tables, or on grounds of its own, ready for a layout; nothing for a text. */
export function pastedLayout(html: string): string | undefined {
  if (!/<table/i.test(html)) return
  const body = parsed(html)
  if (!body.querySelector('table table') && !lostGrounds(body).some(one => one.closest('table'))) return
  return cleanLayout(body.innerHTML.replace(/<!--(Start|End)Fragment-->/g, '')).trim()
}

/** White letters go with their dark ground: on paper nobody could read them. */
export function withoutLostGrounds(html: string): string {
  const body = parsed(html)
  const grounds = lostGrounds(body)
  if (!grounds.length) return html
  for (const ground of grounds)
    for (const letters of [ground, ...ground.querySelectorAll<HTMLElement>('*')]) {
      letters.removeAttribute('color')
      letters.style.removeProperty('color')
    }
  return body.innerHTML
}
