import { dateAs } from '@/lib/dates'
import { type DateInput, dayOf, formatTime, toDate, today } from '@/lib/format'
import type { ChatConversation, ChatMessage } from '@/messaging/model/chat'
import type { PersonIds } from '@/messaging/model/chatPeople'
import { chatKindOf } from '@/messaging/model/messageKinds'

type DayGroup = { fecha: string; mensajes: ChatMessage[] }

/** A new message groups all of them again: each is asked for its day once. */
const days = new WeakMap<ChatMessage, string>()

function dayOfMessage(mensaje: ChatMessage): string {
  const known = days.get(mensaje)
  if (known !== undefined) return known
  const date = toDate(mensaje.created_at)
  const day = date ? dayOf(date) : ''
  days.set(mensaje, day)
  return day
}

const labels = new Map<string, string>()

/** "Hoy" is another day tomorrow. */
function labelOf(day: string, { created_at }: ChatMessage, readOn: string): string {
  const key = `${day} ${readOn}`
  const known = labels.get(key)
  if (known !== undefined) return known
  const label = formatDayLabel(created_at)
  labels.set(key, label)
  return label
}

/** Messages in the order in which they are shown, in runs of one day, as they are called on the day of reading. */
export function groupMessagesByDay(mensajes: readonly ChatMessage[], readOn = today()): DayGroup[] {
  const groups: DayGroup[] = []
  let day: string | undefined
  for (const mensaje of mensajes) {
    const itsDay = dayOfMessage(mensaje)
    const group = groups.at(-1)
    // Words for a day cost far more than its number, and a thread has a thousand messages.
    if (group && itsDay === day) {
      group.mensajes.push(mensaje)
      continue
    }
    day = itsDay
    const fecha = labelOf(itsDay, mensaje, readOn)
    if (group?.fecha === fecha) group.mensajes.push(mensaje)
    else groups.push({ fecha, mensajes: [mensaje] })
  }
  return groups
}

/** "Hoy", "Ayer", "lunes, 3 de marzo". Browsers differ on the comma. */
export function formatDayLabel(value: DateInput): string {
  const date = toDate(value)
  if (!date) return ''
  const day = dayOf(date)
  if (day === today()) return 'Hoy'
  if (day === today(-1)) return 'Ayer'
  return `${dateAs('lunes', date)}, ${date.getDate()} de ${dateAs('mayo', date)}`
}

/** "09:05" */
export const formatMessageTime = (value: DateInput) => formatTime(value, '')

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** "ahora", "5m", "3h", "6d", then "03-09". */
export function formatRelativeTime(value: DateInput, now = Date.now()): string {
  const date = toDate(value)
  if (!date) return ''
  const elapsed = now - date.getTime()
  if (elapsed < MINUTE) return 'ahora'
  if (elapsed < HOUR) return `${Math.floor(elapsed / MINUTE)}m`
  if (elapsed < DAY) return `${Math.floor(elapsed / HOUR)}h`
  if (elapsed < 7 * DAY) return `${Math.floor(elapsed / DAY)}d`
  const [, month, day] = dayOf(date).split('-')
  return `${day}-${month}`
}

/** What stands in a list for a message without words. */
export function attachmentPreviewLabel(tipo: string | null | undefined): string {
  const { words, chatWords = words } = chatKindOf(tipo)
  return chatWords ?? '📎 Archivo'
}

/** Of the first two words: "Ana María Pérez" is AM. */
export function getInitials(name: string | null | undefined): string {
  const words = (name ?? '').split(/\s+/).filter(Boolean).slice(0, 2)
  return words.map(word => [...word][0]!.toUpperCase()).join('') || '?'
}

/** How many messages of a conversation somebody hasn't read; `field` tells which kind of person he is. */
export const getUnreadCount = (
  { participantes }: Pick<ChatConversation, 'participantes'>,
  userId: number,
  field: keyof PersonIds = 'usuario_id',
) => participantes?.find(one => one[field] === userId)?.mensajes_no_leidos ?? 0

/** "Ana, Luis están escribiendo..." */
export function typingText(typing: readonly { nombre_usuario?: string; nombre?: string }[]): string {
  const names = typing.map(({ nombre_usuario, nombre }) => nombre_usuario || nombre || 'Alguien')
  return `${names.join(', ')} ${names.length === 1 ? 'está' : 'están'} escribiendo...`
}
