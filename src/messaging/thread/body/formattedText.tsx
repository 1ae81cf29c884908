import type { ReactNode } from 'react'
import type { ChatMention } from '@/messaging/model/chat'

type Mentions = readonly Pick<ChatMention, 'nombre'>[] | null | undefined
/** A text in its order: plain pieces, and those that are drawn in a way of their own. */
type Pieces = (string | Exclude<ReactNode, string>)[]

/** What a colleague wrote, with its mentions and marks. */
export const renderFormattedText = (text: string | null | undefined, menciones?: Mentions): ReactNode =>
  text
    ? highlightMentions(text, menciones).flatMap((piece, place) =>
        typeof piece === 'string' ? applyInlineFormatting(piece, place) : [piece],
      )
    : null

/** Each mention is looked for after the one before it: they come in the order of the text. */
export function highlightMentions(text: string, menciones?: Mentions): Pieces {
  const pieces: Pieces = []
  /** What isn't in the rest of the text isn't in what remains of it later. */
  const absent = new Set<string>()
  let from = 0
  for (const { nombre } of menciones ?? []) {
    const token = `@${nombre}`
    const at = nombre && !absent.has(token) ? text.indexOf(token, from) : -1
    if (at < 0) {
      absent.add(token)
      continue
    }
    if (at > from) pieces.push(text.slice(from, at))
    from = at + token.length
    pieces.push(
      <strong key={`@${at}`} title={nombre} className="font-semibold text-primary-ink">
        {token}
      </strong>,
    )
  }
  if (from < text.length) pieces.push(text.slice(from))
  return pieces
}

/** The leftmost mark first and, at one place, the first of these: a block, bold, italics, code. */
const MARKS = /```([\s\S]*?)```|\*\*(.+?)\*\*|\*(.+?)\*|`([^`]+)`/g

/** `piece` keeps the parts of one message apart. */
export function applyInlineFormatting(text: string, piece = 0): Pieces {
  const pieces: Pieces = []
  let from = 0
  for (const match of text.matchAll(MARKS)) {
    const { index, 0: whole } = match
    if (index > from) pieces.push(text.slice(from, index))
    from = index + whole.length
    pieces.push(marked(match, `${piece}.${index}`))
  }
  if (from < text.length) pieces.push(text.slice(from))
  return pieces
}

function marked([, block, bold, italic, code]: RegExpExecArray, key: string): ReactNode {
  if (block !== undefined) {
    return (
      <code
        key={key}
        className="my-1 block overflow-x-auto whitespace-pre rounded-sm bg-foreground/10 px-2 py-1.5 font-mono text-xs"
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
