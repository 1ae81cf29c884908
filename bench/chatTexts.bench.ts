import type { Figure } from './run'

const NAMES = { '*': 'stars', _: 'underscores', '@a ': 'mentions' }

/** Long texts of nothing but signs, as somebody pastes them: they may take as much longer as they are longer. */
export default async (): Promise<Figure[]> => {
  // React checks every piece otherwise, which costs more than the piece.
  process.env.NODE_ENV = 'production'
  const { growth } = await import('@/test/growth')
  const { formatText } = await import('@/messaging/gateway/message/formatText')
  const { renderFormattedText } = await import('@/messaging/thread/body/formattedText')
  const { mentionsIn } = await import('@/messaging/engine/composer/mentions')

  const ana = { id: 1, nombre: 'a' }
  const works = {
    whatsapp_text: formatText,
    staff_chat_text: (text: string) =>
      renderFormattedText(text, Array(Math.floor(text.length / 3)).fill(ana)),
    mention_search: (text: string) => mentionsIn(text, [ana], [ana]),
  }
  return Object.entries(works).flatMap(([work, run]) =>
    Object.entries(NAMES).map(([unit, name]) => ({
      name: `${work}_40000_to_10000_${name}`,
      value: growth(run, unit, 40),
      unit: 'times',
      goal: 5,
    })),
  )
}
