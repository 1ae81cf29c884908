import { fullName } from '@/lib/people'
import { plainText } from '@/lib/plainText'
import type { ChatMention } from '@/messaging/model/chat'
import { getInitials } from '@/messaging/thread/chatHelpers'

type Text = string | null | undefined
export type Mentionable = { id: number; nombre?: Text; apellido?: Text }

export const participantInitials = (person: Omit<Mentionable, 'id'>) => getInitials(fullName(person))

/** An "@" with letters, digits and blanks, up to the next "@", a mark of punctuation or the end. */
const TYPED = /@([\p{L}\p{M}\p{N}_\s]+)(?=(@)|[.,!?;:]|$)/gu

/** By their whole names and their first ones; of namesakes the first. */
function mentionsByName(participants: readonly Mentionable[]): Map<string, ChatMention> {
  const people = new Map<string, ChatMention>()
  for (const person of participants) {
    for (const nombre of [fullName(person), person.nombre]) {
      if (nombre && !people.has(nombre)) people.set(nombre, { id: person.id, nombre })
    }
  }
  return people
}

/** The people whom a text names after an "@", in its order; `nombre` as it stands there. */
export function extractMentions(
  text: string,
  participants: readonly Mentionable[],
): ChatMention[] | undefined {
  const people = mentionsByName(participants)
  const found: ChatMention[] = []
  for (const [, run = '', next] of text.matchAll(TYPED)) {
    // An "@" right after a letter is an address.
    const person = next && !/\s$/.test(run) ? undefined : people.get(run.trim())
    if (person) found.push(person)
  }
  return found.length > 0 ? found : undefined
}

const isWordAt = (text: string, place: number) => /^[\p{L}\p{M}\p{N}_]/u.test(text.slice(place, place + 2))

/**
 * Everybody whom a text mentions: those typed by hand, and those chosen from the list for as long as their name stands
 * there. In the order of the text, by which readers find them again.
 */
export function mentionsIn(
  text: string,
  picked: readonly ChatMention[],
  participants: readonly Mentionable[],
): ChatMention[] {
  if (!text.includes('@')) return []
  const known = new Map<string, ChatMention>()
  for (const one of extractMentions(text, participants) ?? []) known.set(one.nombre, one)
  for (const one of picked) known.set(one.nombre, one)
  // "Ana María" is nobody called "Ana".
  const names = [...known.values()].toSorted((one, other) => other.nombre.length - one.nombre.length)
  const found: ChatMention[] = []
  for (let at = text.indexOf('@'); at >= 0 && names.length > 0; at = text.indexOf('@', at + 1)) {
    const isHere = ({ nombre }: ChatMention) =>
      text.startsWith(nombre, at + 1) && !isWordAt(text, at + 1 + nombre.length)
    const mention = names.find(isHere)
    if (mention) found.push(mention)
  }
  return found
}

type MentionSearch = { start: number; query: string }

const LONGEST_NAME = 60

/** What is being typed after an "@" right before the caret. */
export function mentionSearch(text: string, caret: number): MentionSearch | undefined {
  const start = text.lastIndexOf('@', caret - 1)
  if (start < 0 || caret - start > LONGEST_NAME) return undefined
  if (start > 0 && !/\s/.test(text[start - 1]!)) return undefined
  const query = text.slice(start + 1, caret)
  return /^\s|\n/.test(query) ? undefined : { start, query }
}

const MOST_SHOWN = 8

/** People whose name goes on where the typed one ends. */
export function candidates<Person extends Mentionable>(query: string, people: readonly Person[]): Person[] {
  const typed = plainText(query)
  // `plainText` drops the blank after a whole name, with which its mention is complete.
  const end = query.endsWith(' ') ? ' ' : ''
  const goesOn = (name: string) => name.startsWith(typed + end) && name.length > typed.length
  return people
    .filter(person => {
      const name = plainText(fullName(person))
      const words = name.split(/\s+/)
      return words.some((_, place) => goesOn(words.slice(place).join(' ')))
    })
    .slice(0, MOST_SHOWN)
}
