export type Mark = 'bold' | 'italic' | 'struck' | 'mono'

/** A stretch of a text that looks the same from end to end. */
type Stretch = { text: string; marks: readonly Mark[]; href?: string }

type Link = { from: number; to: number; href: string; text: string }

const WEB_ADDRESS = /https?:\/\/[^\s<]+/g
/** What ends a sentence or a mark belongs to the text around an address. */
const AFTER_ADDRESS = /[.,;:!?*~`]+$/
const MAIL_LETTERS = /[\w.@-]+/g
const MAIL_DOMAIN = /^[\w.-]*\w\.\w[\w-]*/
/** An underscore after it can be the sign that ends a mark. */
const MOBILE = /(?<!\d)(?:\+?56\s?)?(9\d{8})(?![^\W_])/g

/** A mark's own sign ends it; its text isn't empty. */
const MARKS: [mark: Mark, sign: string, pattern: RegExp][] = [
  ['bold', '*', /\*[^*]+\*/g],
  ['italic', '_', /_[^_]+_/g],
  ['struck', '~', /~[^~]+~/g],
  ['mono', '```', /```[^`]+```/g],
]

/** A letter's look is a number: a bit for each mark, and one for signs, which aren't shown. */
const SIGN = 1 << MARKS.length
const marksOf = Array.from({ length: SIGN }, (_, look) =>
  MARKS.flatMap(([mark], place) => (look & (1 << place) ? [mark] : [])),
)

/**
 * What a WhatsApp text says: its marks, and links for web addresses, e-mail addresses and Chilean mobiles. Addresses are
 * found first: a sign within one marks nothing.
 */
export function formatText(text: string): Stretch[] {
  const web = webAddresses(text)
  const mail = mailAddresses(covered(text, web))
  const addresses = inOrder([...web, ...mail])
  const bare = covered(text, addresses)
  const looks = looksOf(bare)
  const mobiles = mobileNumbers(bare, looks)
  return stretches(text, looks, mobiles.length > 0 ? inOrder([...addresses, ...mobiles]) : addresses)
}

const inOrder = (links: Link[]) => links.sort((one, other) => one.from - other.from)

function webAddresses(text: string): Link[] {
  return [...text.matchAll(WEB_ADDRESS)].map(({ index, 0: found }) => {
    const address = found.replace(AFTER_ADDRESS, '')
    return { from: index, to: index + address.length, href: address, text: address }
  })
}

/** Between two @ stands the end of one address or the beginning of the next, never both: one look at each is enough. */
function mailAddresses(text: string): Link[] {
  const links: Link[] = []
  for (const { index, 0: run } of text.matchAll(MAIL_LETTERS)) {
    let from = 0
    for (let at = run.indexOf('@'); at >= 0; at = run.indexOf('@', from)) {
      const next = run.indexOf('@', at + 1)
      const end = next < 0 ? run.length : next
      const domain = at > from && domainOf(run.slice(at + 1, end))
      if (domain) {
        const address = run.slice(from, at + 1 + domain.length)
        links.push({
          from: index + from,
          to: index + from + address.length,
          href: `mailto:${address}`,
          text: address,
        })
      }
      from = (domain ? end : at) + 1
    }
  }
  return links
}

/** Without the full stop that ends the sentence. */
function domainOf(part: string): string | undefined {
  const domain = part.replace(/[.-]+$/, '')
  return MAIL_DOMAIN.test(domain) ? domain : undefined
}

/** The text with its links made unrecognisable; every other letter keeps its place. */
function covered(text: string, links: readonly Link[]): string {
  let at = 0
  let result = ''
  for (const { from, to } of links) {
    result += text.slice(at, from) + 'x'.repeat(to - from)
    at = to
  }
  return result + text.slice(at)
}

function looksOf(text: string): Uint8Array {
  const looks = new Uint8Array(text.length)
  const add = (bit: number, from: number, to: number) => {
    for (let at = from; at < to; at++) looks[at]! |= bit
  }
  for (const [place, [, sign, pattern]] of MARKS.entries()) {
    for (const { index, 0: found } of text.matchAll(pattern)) {
      const [from, to] = [index + sign.length, index + found.length - sign.length]
      add(SIGN, index, from)
      add(1 << place, from, to)
      add(SIGN, to, to + sign.length)
    }
  }
  return looks
}

function mobileNumbers(text: string, looks: Uint8Array): Link[] {
  const links: Link[] = []
  for (const { index, 0: found, 1: number } of text.matchAll(MOBILE)) {
    const to = index + found.length
    if (text[to] === '_' && !(looks[to]! & SIGN)) continue
    links.push({ from: index, to, href: `tel:+56${number}`, text: `+56${number}` })
  }
  return links
}

function stretches(text: string, looks: Uint8Array, links: readonly Link[]): Stretch[] {
  const result: Stretch[] = []
  let at = 0
  const writeUntil = (end: number) => {
    while (at < end) {
      const look = looks[at]!
      const from = at
      while (at < end && looks[at] === look) at++
      if (look < SIGN) result.push({ text: text.slice(from, at), marks: marksOf[look]! })
    }
  }
  for (const link of links) {
    writeUntil(link.from)
    result.push({ text: link.text, marks: marksOf[looks[at]!]!, href: link.href })
    at = link.to
  }
  writeUntil(text.length)
  return result
}
