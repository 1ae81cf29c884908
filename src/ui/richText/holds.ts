import { generateHTML, generateJSON } from '@tiptap/core'
import { cleanHtml } from '@/ui/richText/cleanHtml'
import { EXTENSIONS } from '@/ui/richText/extensions'

/** Names of one meaning, and what browsers and the editor add by themselves. */
const SAME: Record<string, string> = { b: 'strong', i: 'em', strike: 's', del: 's' }
const SILENT = new Set(['p', 'span', 'tbody', 'colgroup', 'col', 'br'])
const SILENT_ATTRIBUTES = new Set(['target', 'rel', 'colspan', 'rowspan', 'style', 'class'])

/**
 * Whether the editor for texts can hold this HTML as it is. It knows headings, lists, plain tables and the like; nested
 * tables, widths and styles of a whole e-mail would be gone with the first letter typed.
 */
export function holds(html: string): boolean {
  if (!html.includes('<')) return true
  if (/<(!doctype|html|body|style|center|font)\b|<!--/i.test(html)) return false
  const clean = cleanHtml(html, { videos: true })
  const kept = factsOf(generateHTML(generateJSON(clean, EXTENSIONS), EXTENSIONS))
  return [...factsOf(clean)].every(([fact, count]) => (kept.get(fact) ?? 0) >= count)
}

/** How often each element, attribute and style is there. */
function factsOf(html: string): Map<string, number> {
  const facts = new Map<string, number>()
  const count = (fact: string) => facts.set(fact, (facts.get(fact) ?? 0) + 1)
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const element of body.querySelectorAll<HTMLElement>('*')) {
    const written = element.tagName.toLowerCase()
    const tag = SAME[written] ?? written
    if (!SILENT.has(tag)) count(tag)
    for (const { name, value } of element.attributes)
      if (!SILENT_ATTRIBUTES.has(name)) count(`${tag} ${name}=${value}`)
    for (const name of Array.from(element.style)) count(`${name}: ${element.style.getPropertyValue(name)}`)
  }
  return facts
}
