type IncidentNote = { when: string; author: string; text: string }

type ParsedNote = {
  text: string
  /** What stands in the head, perhaps nothing; missing where the note has no head. */
  head?: { when: string; author: string }
}

/** The notes of `comentarios`: `[07/03/2025 14:20 - Felipe Contreras] The merchant opens at ten.` */
export const parseNotes = (comentarios: string | null | undefined): ParsedNote[] =>
  (comentarios ?? '')
    .split(/\n\s*\n/)
    .map(paragraph => paragraph.trim())
    .filter(Boolean)
    .map(parseNote)

/** Without a pattern: an incident may have thousands of notes, and this takes a fifth of the time. */
function parseNote(text: string): ParsedNote {
  const end = text.indexOf(']')
  const hyphen = text.indexOf('-')
  const rest = text.slice(end + 1).trimStart()
  if (text[0] !== '[' || hyphen < 0 || hyphen > end || !rest) return { text }
  return {
    text: rest,
    head: { when: text.slice(1, hyphen).trim(), author: text.slice(hyphen + 1, end).trim() },
  }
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
