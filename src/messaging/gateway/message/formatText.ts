export type Mark = 'bold' | 'italic' | 'struck' | 'mono'

/** A stretch of a text that looks the same from end to end. */
export type Stretch = { text: string; marks: Mark[]; href?: string }

type Span = { from: number; to: number }
type Link = Span & { href: string; text: string }

const WEB_ADDRESS = /https?:\/\/[^\s<]+/g
/** What ends a sentence or a mark belongs to the text around an address. */
const AFTER_ADDRESS = /[.,;:!?*~`]+$/
const MAIL_LETTERS = /[\w.@-]+/g
const MAIL_DOMAIN = /^[\w.-]*\w\.\w[\w-]*/
const MOBILE = /(?<!\d)(?:\+?56\s?)?(9\d{8})(?!\w)/g

/** A mark's own sign ends it; its text isn't empty. */
const MARKS: [mark: Mark, sign: string, pattern: RegExp][] = [
  ['bold', '*', /\*[^*]+\*/g],
  ['italic', '_', /_[^_]+_/g],
  ['struck', '~', /~[^~]+~/g],
  ['mono', '```', /```[^`]+```/g],
]

/**
 * What a WhatsApp text says: its marks, and links for web addresses, e-mail addresses and Chilean mobiles. Addresses are
 * found first: a sign within one marks nothing.
 */
export function formatText(text: string): Stretch[] {
  const links: Link[] = webAddresses(text)
  const afterWeb = covered(text, links)
  links.push(...mailAddresses(afterWeb))
  const bare = covered(text, links)

  const marked: (Span & { mark: Mark })[] = []
  const signs: Span[] = []
  for (const [mark, sign, pattern] of MARKS) {
    for (const { index, 0: found } of bare.matchAll(pattern)) {
      const [from, to] = [index + sign.length, index + found.length - sign.length]
      marked.push({ from, to, mark })
      signs.push({ from: index, to: from }, { from: to, to: index + found.length })
    }
  }
  for (const { index, 0: found, 1: number } of covered(bare, signs, ' ').matchAll(MOBILE)) {
    const shown = `+56${number}`
    links.push({ from: index, to: index + found.length, href: `tel:${shown}`, text: shown })
  }
  return stretches(text, links, signs, marked)
}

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
    const parts = run.split('@')
    let from = index
    for (let place = 0; place + 1 < parts.length; place++) {
      const name = parts[place]!
      const domain = name && domainOf(parts[place + 1]!)
      if (domain) {
        const address = `${name}@${domain}`
        links.push({ from, to: from + address.length, href: `mailto:${address}`, text: address })
        from += name.length + 1
        place++
      }
      from += parts[place]!.length + 1
    }
  }
  return links
}

/** Without the full stop that ends the sentence. */
function domainOf(part: string): string | undefined {
  const domain = part.replace(/[.-]+$/, '')
  return MAIL_DOMAIN.test(domain) ? domain : undefined
}

/** The text with these places made unrecognisable; every other letter keeps its place. */
function covered(text: string, spans: readonly Span[], by = 'x'): string {
  let at = 0
  const parts: string[] = []
  for (const { from, to } of spans.toSorted((one, other) => one.from - other.from)) {
    // Signs of different kinds may share no letter, but a span can stand within another.
    if (to <= at) continue
    const start = Math.max(at, from)
    parts.push(text.slice(at, start), by.repeat(to - start))
    at = to
  }
  return parts.join('') + text.slice(at)
}

type Edge = { at: number; mark: Mark; change: 1 | -1 }

function stretches(
  text: string,
  links: Link[],
  signs: Span[],
  marked: readonly (Span & { mark: Mark })[],
): Stretch[] {
  const edges: Edge[] = marked
    .flatMap(({ from, to, mark }): Edge[] => [
      { at: from, mark, change: 1 },
      { at: to, mark, change: -1 },
    ])
    .sort((one, other) => one.at - other.at)
  /** What isn't shown as it is written: signs are left out, links have a text of their own. */
  const pieces = [...links, ...signs].sort((one, other) => one.from - other.from)
  const active = new Set<Mark>()
  const result: Stretch[] = []
  let at = 0
  let edge = 0

  const write = (words: string, href?: string) => {
    if (words) result.push({ text: words, marks: [...active], ...(href && { href }) })
  }
  const advance = (end: number) => {
    while (at < end || edges[edge]?.at === at) {
      const next = edges[edge]
      if (next && next.at <= end) {
        write(text.slice(at, next.at))
        at = Math.max(at, next.at)
        if (next.change === 1) active.add(next.mark)
        else active.delete(next.mark)
        edge++
      } else {
        write(text.slice(at, end))
        at = end
      }
    }
  }
  for (const piece of pieces) {
    if (piece.from < at) continue
    advance(piece.from)
    if ('href' in piece) write((piece as Link).text, (piece as Link).href)
    at = piece.to
  }
  advance(text.length)
  return result
}
