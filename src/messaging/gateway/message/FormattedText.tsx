/*
 * Renders the stretches from formatText as text, spans and links in one paragraph; React writes
 * them as text, so HTML typed in a message shows as its characters.
 */
import clsx from 'clsx'
import { formatText, type Mark } from '@/messaging/gateway/message/formatText'

const LOOKS: Record<Mark, string> = {
  bold: 'font-bold',
  italic: 'italic',
  struck: 'line-through',
  mono: 'rounded-sm bg-foreground/10 px-1 font-mono text-[0.9em]',
}

/** What somebody wrote on WhatsApp, with its marks, line breaks and links. */
export function FormattedText({ text, className }: { text?: string | null; className?: string }) {
  // Nothing written leaves no empty paragraph, so callers can pass a missing text.
  if (!text) return null
  return (
    <p className={clsx('wrap-anywhere whitespace-pre-line', className)}>
      {formatText(text).map(({ text, marks, href }, place) => {
        const look = clsx(marks.map(mark => LOOKS[mark]))
        // Unmarked text is returned as a bare string, which needs no key in a list.
        if (!href)
          return look ? (
            <span key={place} className={look}>
              {text}
            </span>
          ) : (
            text
          )
        // Web addresses open in a new window. For mailto: and tel: this is false, and spreading
        // false adds no attributes.
        const outside = href.startsWith('http') && { target: '_blank', rel: 'noopener noreferrer' }
        return (
          <a
            key={place}
            href={href}
            {...outside}
            className={clsx('text-primary-ink underline underline-offset-2', look)}
          >
            {text}
          </a>
        )
      })}
    </p>
  )
}
