/** An answer that the customer can tap. */
export type QuickReplyOption = { content_type: 'text'; title: string; payload: string }

export const MOST_OPTIONS = 13
export const LONGEST_TITLE = 20

const plain = (title: string) => title.trim().toLowerCase()

/** The options with one more, or why it can't be added. */
export function withOption(options: QuickReplyOption[], typed: string): QuickReplyOption[] | string {
  const title = typed.trim()
  if (!title) return 'El título del botón no puede estar vacío'
  if (title.length > LONGEST_TITLE) return `El título no puede exceder ${LONGEST_TITLE} caracteres`
  if (options.length >= MOST_OPTIONS) return `Máximo ${MOST_OPTIONS} opciones de respuesta rápida`
  if (options.some(option => plain(option.title) === plain(title)))
    return 'Ya existe una opción con ese título'
  return [...options, { content_type: 'text', title, payload: title.toUpperCase().replace(/\s+/g, '_') }]
}
