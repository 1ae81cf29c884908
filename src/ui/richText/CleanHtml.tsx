import '@/ui/richText/text.css'
import clsx from 'clsx'
import type { MouseEvent } from 'react'
import { openTarget } from '@/lib/openTarget'
import { cleanHtml, hasOwnColours } from '@/ui/richText/cleanHtml'
import { hasVariable } from '@/ui/richText/linkAddress'

export type SafeHtmlProps = {
  html: string | null | undefined
  /** Players of known hosts may stand in the text. */
  videos?: boolean
  className?: string
}

export function CleanHtml({ html, videos, className }: SafeHtmlProps) {
  const clean = cleanHtml(html ?? '', { videos })
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the links within are pressed
    <div
      onClick={followLink}
      // Contained: nothing in it can lie over the rest of the page.
      className={clsx('written [contain:paint]', hasOwnColours(clean) && 'on-paper', className)}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: cleaned on the spot
      dangerouslySetInnerHTML={{ __html: clean }}
    />
  )
}

/** Our own pages are visited like any other; a press that asks for a new tab is the browser's. */
function followLink(event: MouseEvent) {
  const link = (event.target as Element).closest('a')
  if (!link?.protocol.startsWith('http') || event.ctrlKey || event.metaKey || event.shiftKey) return
  const written = link.getAttribute('href') ?? ''
  if (written.startsWith('#')) return
  event.preventDefault()
  // Only whoever gets the mail has an address there.
  if (!hasVariable(written)) openTarget(link.href)
}
