/*
 * Draws a bordered box in the colours of its tone: a heading, one paragraph for each line, and
 * below them whatever children the caller passes, such as a download link.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'

const LOOKS = {
  info: 'border-info/25 bg-info-soft',
  warning: 'border-warning/30 bg-warning-soft',
  success: 'border-success/25 bg-success-soft',
}

type NoticeProps = {
  tone: keyof typeof LOOKS
  title: string
  /**
   * Keyed by position when drawn, so equal lines may stand together.
   */
  lines: readonly ReactNode[]
  children?: ReactNode
}

/** A box that explains something in a few lines. */
export function Notice({ tone, title, lines, children }: NoticeProps) {
  return (
    <section className={clsx('flex flex-col items-start gap-3 rounded-md border px-4 py-3', LOOKS[tone])}>
      <div>
        <h3 className="mb-1 font-semibold">{title}</h3>
        {lines.map((line, index) => (
          <p key={index}>{line}</p>
        ))}
      </div>
      {children}
    </section>
  )
}
