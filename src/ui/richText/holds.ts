import { generateHTML, generateJSON } from '@tiptap/core'
import { cleanHtml } from '@/ui/richText/cleanHtml'
import { EXTENSIONS } from '@/ui/richText/extensions'

/** Names of one meaning, and what browsers and the editor add by themselves. */
const SAME: Record<string, string> = { b: 'strong', i: 'em', strike: 's', del: 's' }
const SILENT = new Set(['span', 'thead', 'tbody', 'colgroup', 'col', 'br'])
const SILENT_ATTRIBUTES = new Set(['target', 'rel', 'colspan', 'rowspan', 'style', 'class'])

/**
 * Whether the editor for texts can hold this HTML as it is. It knows headings, lists, plain tables and the like; nested
 * tables, widths and styles of a whole e-mail would be gone with the first letter typed. It also makes paragraphs of what
 * stands bare in a cell, for which mail programs leave room above and below.
 */
export function holds(html: string, isMail = false): boolean {
  if (!html.includes('<')) return true
  if (/<(!doctype|html|body|style|center|font)\b|<!--/i.test(html)) return false
  const clean = cleanHtml(html, { videos: true })
  const given = factsOf(clean)
  if (given.has(NESTED)) return false
  const kept = factsOf(generateHTML(generateJSON(clean, EXTENSIONS), EXTENSIONS))
  if (isMail && (kept.get(IN_CELL) ?? 0) > (given.get(IN_CELL) ?? 0)) return false
  return [...given].every(([fact, count]) => (kept.get(fact) ?? 0) >= count)
}

const NESTED = 'table within a table'
const IN_CELL = 'paragraph in a cell'

/** How often each element, attribute and style is there. */
function factsOf(html: string): Map<string, number> {
  const facts = new Map<string, number>()
  const count = (fact: string) => facts.set(fact, (facts.get(fact) ?? 0) + 1)
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const element of body.querySelectorAll<HTMLElement>('*')) {
    const written = element.tagName.toLowerCase()
    const tag = SAME[written] ?? written
    if (tag === 'table' && element.closest('td, th')) count(NESTED)
    if (tag === 'p' && element.closest('td, th')) count(IN_CELL)
    else if (tag !== 'p' && !SILENT.has(tag)) count(tag)
    for (const { name, value } of element.attributes)
      if (!SILENT_ATTRIBUTES.has(name)) count(`${tag} ${name}=${value}`)
    for (const name of Array.from(element.style)) count(`${name}: ${element.style.getPropertyValue(name)}`)
  }
  return facts
}
