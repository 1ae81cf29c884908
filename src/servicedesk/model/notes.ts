export type IncidentNote = { when: string; author: string; text: string }

const HEAD = /^\[([^-\]]*)-([^\]]*)\]\s*/

/** The notes of `comentarios`: `[07/03/2025 14:20 - Felipe Contreras] The merchant opens at ten.` */
export function readNotes(comentarios: string | null | undefined): IncidentNote[] {
  const paragraphs = (comentarios ?? '').split(/\n\s*\n/).filter(paragraph => paragraph.trim())
  return paragraphs.map(paragraph => {
    const [head = '', when = '', author = ''] = HEAD.exec(paragraph.trim()) ?? []
    return {
      when: when.trim(),
      author: author.trim() || 'Sistema',
      text: paragraph.trim().slice(head.length),
    }
  })
}
