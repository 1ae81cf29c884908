import type { ReactNode } from 'react'
import type { ChatMention } from '@/messaging/model/chat'

type Mentions = readonly Pick<ChatMention, 'nombre'>[] | null | undefined
const HAS_SIGN = /[*`]/
/** Engines need many times as long for lists of more than some 16,000 places: longer texts come in several. */
const MOST_TOGETHER = 10_000

/** What a colleague wrote, with its mentions and marks. */
export const renderFormattedText = (text: string | null | undefined, menciones?: Mentions): ReactNode =>
  text
    ? withMentions(text, menciones, words => (HAS_SIGN.test(words) ? applyInlineFormatting(words) : words))
    : null

export const highlightMentions = (text: string, menciones?: Mentions): ReactNode =>
  withMentions(text, menciones, words => words)

/** Each mention is looked for after the one before it: they come in the order of the text. */
function withMentions(text: string, menciones: Mentions, draw: (words: string) => ReactNode): ReactNode[] {
  const full: ReactNode[][] = []
  let pieces: ReactNode[] = []
  /** What isn't in the rest of the text isn't in what remains of it later. */
  const absent = new Set<string>()
  let from = 0
  for (const { nombre } of menciones ?? []) {
    if (!nombre || absent.has(nombre)) continue
    const token = `@${nombre}`
    const at = text.indexOf(token, from)
    if (at < 0) {
      absent.add(nombre)
      continue
    }
    if (at > from) pieces.push(draw(text.slice(from, at)))
    from = at + token.length
    pieces.push(
      <strong key={at} title={nombre} className="font-semibold text-primary-ink">
        {token}
      </strong>,
    )
    if (pieces.length >= MOST_TOGETHER) {
      full.push(pieces)
      pieces = []
    }
  }
  if (from < text.length) pieces.push(draw(text.slice(from)))
  return full.length > 0 ? [...full, pieces] : pieces
}

/** The leftmost mark first and, at one place, the first of these: a block, bold, italics, code. */
const MARKS = /```([\s\S]*?)```|\*\*(.+?)\*\*|\*(.+?)\*|`([^`]+)`/g

export function applyInlineFormatting(text: string): ReactNode[] {
  const pieces: ReactNode[] = []
  let from = 0
  for (const match of text.matchAll(MARKS)) {
    const { index, 0: whole } = match
    if (index > from) pieces.push(text.slice(from, index))
    from = index + whole.length
    pieces.push(marked(match, index))
  }
  if (from < text.length) pieces.push(text.slice(from))
  return pieces
}

function marked([, block, bold, italic, code]: RegExpExecArray, key: number): ReactNode {
  if (block !== undefined) {
    return (
      <code
        key={key}
        // As part of its line it takes the line break that was typed after it.
        className="my-1 inline-block w-full overflow-x-auto align-top whitespace-pre rounded-sm bg-foreground/10 px-2 py-1.5 font-mono text-xs"
      >
        {block.trim()}
      </code>
    )
  }
  if (bold !== undefined) return <strong key={key}>{bold}</strong>
  if (italic !== undefined) return <em key={key}>{italic}</em>
  return (
    <code key={key} className="rounded-sm bg-foreground/10 px-1 font-mono text-[0.9em]">
      {code}
    </code>
  )
}
