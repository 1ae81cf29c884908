/*
 * Turns a conversation tag into what is shown of it: a readable title and a colored dot.
 */
import type { ConversationTag } from '@/messaging/model/officialInbox'

export const USUAL_COLOR = '#3B82F6'
/**
 * Takes six hex digits only, in either case. "#fff", a color's name or an empty value falls back
 * to `USUAL_COLOR`.
 */
export const COLOR = /^#[0-9a-f]{6}$/i

export const tagColor = ({ color }: Pick<ConversationTag, 'color'>) =>
  color && COLOR.test(color) ? color : USUAL_COLOR

/** "pago_pendiente" → "Pago Pendiente" */
export const tagTitle = ({ nombre }: Pick<ConversationTag, 'nombre'>) =>
  nombre
    .split('_')
    .map(word => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase())
    .join(' ')

export function TagDot({ tag }: { tag: Pick<ConversationTag, 'color'> }) {
  return (
    <span aria-hidden className="size-3 shrink-0 rounded-full" style={{ backgroundColor: tagColor(tag) }} />
  )
}
