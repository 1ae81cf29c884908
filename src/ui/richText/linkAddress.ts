import { webAddress } from '@/lib/webAddress'

/** `{{link_desuscripcion}}`, alone or within an address: a server fills it in for each reader. */
export const hasVariable = (address: string) => /\{\{\s*[\w.]+\s*\}\}/.test(address)

/** Where a link of a text may lead: the web, our own pages, a mail, a telephone, a place in the text, or a variable. */
export function linkAddress(written: string): string | null {
  const text = written.trim()
  if (/^(#|mailto:|tel:)/i.test(text)) return text
  if (hasVariable(text)) return /^(\{\{|https?:\/\/|\/)/i.test(text) ? text : null
  return webAddress(text)
}
