const ENTITIES: Record<string, string> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: ' ',
}

/** The characters that HTML writes as `&amp;` or `&#233;`. */
const decoded = (text: string) =>
  text.replace(/&(?:#(\d{1,6})|#x([\da-f]{1,5})|([a-z]+));/gi, (whole, decimal, hex, name) => {
    if (name) return ENTITIES[name.toLowerCase()] ?? whole
    const code = decimal ? Number(decimal) : Number.parseInt(hex, 16)
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : whole
  })

/** What a card says of an item: its summary, else the beginning of its text. */
export const plainExcerpt = ({
  resumen,
  contenido,
}: {
  resumen?: string | null
  contenido?: string | null
}) => resumen || decoded((contenido ?? '').replace(/<[^>]*>/g, '')).slice(0, 100)
