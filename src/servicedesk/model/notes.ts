export type IncidentNote = { when: string; author: string; text: string }

const HEAD = /^\[([^-\]]*)-([^\]]*)\]\s*(?=\S)/

type ParsedNote = {
  text: string
  /** What stands in the head, perhaps nothing; missing where the note has no head. */
  head?: { when: string; author: string }
}

/** The notes of `comentarios`: `[07/03/2025 14:20 - Felipe Contreras] The merchant opens at ten.` */
export function parseNotes(comentarios: string | null | undefined): ParsedNote[] {
  const paragraphs = (comentarios ?? '').split(/\n\s*\n/).filter(paragraph => paragraph.trim())
  return paragraphs.map(paragraph => {
    const text = paragraph.trim()
    const [head, when = '', author = ''] = HEAD.exec(text) ?? []
    if (head === undefined) return { text }
    return { text: text.slice(head.length), head: { when: when.trim(), author: author.trim() } }
  })
}

/** The same for lists that name the system where nobody is named. */
export const readNotes = (comentarios: string | null | undefined): IncidentNote[] =>
  parseNotes(comentarios).map(({ text, head }) => ({
    when: head?.when ?? '',
    author: head?.author || 'Sistema',
    text,
  }))

/** One note is one paragraph: an empty line in it would begin another. */
export const inOneParagraph = (text: string) => text.trim().replace(/\r?\n\s*\n/g, '\n')
