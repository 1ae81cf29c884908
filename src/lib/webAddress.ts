/**
 * The address that a link may lead to, from what a person or a foreign system wrote: web addresses, paths of our own
 * site, and a bare domain, which gets its `https://`. Anything else (`javascript:`, a note, a mail address) gives
 * null and is shown as text. In a page take `OutsideLink`.
 */
export function webAddress(written: string | null | undefined): string | null {
  const text = written?.trim() ?? ''
  if (/^https?:\/\//i.test(text)) return parsed(text)
  if (text.startsWith('/')) {
    const address = parsed(text)
    return address && new URL(address).origin === location.origin ? address : null
  }
  return DOMAIN.test(text) ? parsed(`https://${text}`) : null
}

const DOMAIN = /^([\p{L}\d-]+\.)+\p{L}{2,}(:\d+)?([/?#]\S*)?$/u

function parsed(text: string): string | null {
  try {
    return new URL(text, location.origin).href
  } catch {
    return null
  }
}
