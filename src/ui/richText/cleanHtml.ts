import createPurifier from 'dompurify'
import { webAddress } from '@/lib/webAddress'

const purifier = createPurifier(window)

/** Links lead where `OutsideLink` would let them, and no page opened from here has a hold on ours. */
purifier.addHook('afterSanitizeAttributes', node => {
  if (node.tagName !== 'A' || !node.hasAttribute('href')) return
  const written = node.getAttribute('href') ?? ''
  if (/^(#|mailto:|tel:)/i.test(written)) return
  const address = webAddress(written)
  if (!address) return node.removeAttribute('href')
  node.setAttribute('href', address)
  if (new URL(address).origin === location.origin) return
  node.setAttribute('target', '_blank')
  node.setAttribute('rel', 'noopener noreferrer')
})

/** What somebody wrote, without what would run, load a foreign page, ask for a password or dress ours anew. */
export const cleanHtml = (html: string): string =>
  purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
    // What a button or a choice said is no text without it.
    ADD_FORBID_CONTENTS: ['button', 'select'],
    FORBID_ATTR: ['id', 'name', 'target'],
    ALLOW_DATA_ATTR: false,
  })

/** Whether a cleaned text brings colours of its own. Whoever chose them looked at white paper. */
export const hasOwnColours = (clean: string): boolean =>
  /<[^>]+\s(style="[^"]*\b(color|background)|(bg)?color=)/i.test(clean)
