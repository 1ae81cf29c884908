import createPurifier from 'dompurify'
import { hasVariable, linkAddress } from '@/ui/richText/linkAddress'
import { videoAddress } from '@/ui/richText/videos'

const purifier = createPurifier(window)

/** Links lead where `OutsideLink` would let them, and no page opened from here has a hold on ours. */
purifier.addHook('afterSanitizeAttributes', node => {
  if (node.tagName === 'IFRAME') return framePlayer(node)
  if (node.tagName !== 'A' || !node.hasAttribute('href')) return
  const address = linkAddress(node.getAttribute('href') ?? '')
  if (!address) return node.removeAttribute('href')
  node.setAttribute('href', address.startsWith('#') ? `#${placeName(address.slice(1))}` : address)
  if (!/^https?:/i.test(address) || hasVariable(address)) return
  if (new URL(address).origin === location.origin) return
  node.setAttribute('target', '_blank')
  node.setAttribute('rel', 'noopener noreferrer')
})

/** Places that links of a text lead to never share a name with something of the page. */
purifier.addHook('uponSanitizeAttribute', (_node, attribute) => {
  if (attribute.attrName === 'id') attribute.attrValue = placeName(attribute.attrValue)
})
const placeName = (name: string) => (name.startsWith('texto-') ? name : `texto-${name}`)

purifier.addHook('uponSanitizeElement', (node, { tagName }) => {
  if (tagName === 'iframe' && !videoAddress((node as Element).getAttribute('src')))
    node.parentNode?.removeChild(node)
})

function framePlayer(frame: Element) {
  frame.setAttribute('src', videoAddress(frame.getAttribute('src'))!)
  frame.setAttribute('title', frame.getAttribute('title') || 'Video')
  frame.setAttribute('loading', 'lazy')
  frame.setAttribute('referrerpolicy', 'strict-origin-when-cross-origin')
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-presentation')
  frame.setAttribute('allowfullscreen', '')
}

type Options = {
  /** Lets players of known hosts stand in the text. */
  videos?: boolean
}

/** What somebody wrote, without what would run, load a foreign page, ask for a password or dress ours anew. */
export const cleanHtml = (html: string, { videos = false }: Options = {}): string =>
  purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
    // What a button or a choice said is no text without it.
    ADD_FORBID_CONTENTS: ['button', 'select'],
    FORBID_ATTR: ['name', 'target'],
    ALLOW_DATA_ATTR: false,
    ADD_TAGS: videos ? ['iframe'] : [],
  })

/** Whether a cleaned text brings colours of its own. Whoever chose them looked at white paper. */
export const hasOwnColours = (clean: string): boolean =>
  /<[^>]+\s(style="[^"]*\b(color|background)|(bg)?color=)/i.test(clean)

const layouts = createPurifier(window)
layouts.addHook('uponSanitizeElement', (node, { tagName }) => {
  // It would lead the frame elsewhere.
  if (tagName === 'meta' && /refresh/i.test((node as Element).getAttribute('http-equiv') ?? ''))
    node.parentNode?.removeChild(node)
})
/** Drawings for old mail programs name themselves by these. */
const NAMESPACES = ['xmlns:v', 'xmlns:o', 'xmlns:w']

/**
 * A whole e-mail with its own styles, tables and comments for old mail programs, less what would run. Only for frames,
 * where its styles meet nothing of ours.
 */
export function cleanLayout(html: string): string {
  const isWhole = /<(html|body)\b/i.test(html)
  const doctype = html.match(/^\s*<!doctype[^>]*>/i)?.[0].trim()
  const clean = layouts.sanitize(html, {
    WHOLE_DOCUMENT: isWhole,
    FORCE_BODY: !isWhole,
    SAFE_FOR_XML: false,
    ADD_TAGS: ['#comment', 'style', 'head', 'meta', 'title', 'link'],
    ADD_ATTR: ['target', 'charset', 'content', 'http-equiv', 'background', 'link', 'vlink', ...NAMESPACES],
    ADD_URI_SAFE_ATTR: NAMESPACES,
    ALLOW_DATA_ATTR: true,
  })
  return doctype && isWhole ? `${doctype}\n${clean}` : clean
}
