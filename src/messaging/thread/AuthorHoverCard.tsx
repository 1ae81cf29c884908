/*
 * Wraps a name so that a small card about the person opens beside it after the pointer has rested
 * there. The wrapper keeps the open state and one timer, and hands the same pair of pointer
 * handlers to the name and to the card. That sharing lets the pointer travel from one to the other
 * without the card closing on the way.
 */
import { PreviewCard } from '@base-ui/react/preview-card'
import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react'
import type { MessageAuthor } from '@/messaging/thread/authors'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { Badge } from '@/ui/Badge'

type AuthorHoverCardProps = { autor: MessageAuthor; children: ReactNode }

const OPENS_AFTER = 400
const CLOSES_AFTER = 200

/** Who somebody is, for whoever rests the pointer on his name. */
export function AuthorHoverCard({ autor, children }: AuthorHoverCardProps) {
  const [isOpen, setOpen] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const anchor = useRef<HTMLSpanElement>(null)
  // A name can leave the page while its timer runs; without this the timer would still fire for a
  // component that is gone.
  useEffect(() => () => clearTimeout(timer.current), [])
  // Each call drops the pending change before it plans its own, so the last movement wins. Leaving
  // the name plans a close in 200 ms; reaching the card after 120 ms cancels it and plans an
  // opening, which changes nothing on an open card. A pointer that crosses a name in under 400 ms
  // opens nothing.
  const soon = (open: boolean, after: number) => () => {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setOpen(open), after)
  }
  const pointer = { onPointerEnter: soon(true, OPENS_AFTER), onPointerLeave: soon(false, CLOSES_AFTER) }
  // The card is drawn in a portal, outside this span, so it needs the ref to find its place and
  // handlers of its own to notice the pointer.
  return (
    <>
      <span ref={anchor} className="max-w-full" {...pointer}>
        {children}
      </span>
      {/* A thread has many names: a card exists only while it is seen. */}
      {isOpen && (
        <PreviewCard.Root open onOpenChange={setOpen}>
          <AuthorCard autor={autor} anchor={anchor} pointer={pointer} />
        </PreviewCard.Root>
      )}
    </>
  )
}

type AuthorCardProps = {
  autor: MessageAuthor
  anchor: RefObject<HTMLElement | null>
  pointer: { onPointerEnter: () => void; onPointerLeave: () => void }
}

function AuthorCard({ autor, anchor, pointer }: AuthorCardProps) {
  const { iniciales, nombre, rol, email, esPortal } = autor
  return (
    <PreviewCard.Portal role="region" aria-label={nombre}>
      <PreviewCard.Positioner
        anchor={anchor}
        side="right"
        align="start"
        sideOffset={8}
        collisionPadding={8}
        className="z-50"
      >
        <PreviewCard.Popup className="floating w-64 p-3 text-xs" {...pointer}>
          <div className="flex items-center gap-2.5">
            <PersonCircle tone={esPortal ? 'success' : 'info'} className="size-10 text-sm">
              {iniciales}
            </PersonCircle>
            <span className="min-w-0">
              <span className="block truncate font-medium text-sm">{nombre}</span>
              {rol && <span className="block truncate text-muted-foreground">{rol}</span>}
            </span>
          </div>
          <dl className="mt-2.5 flex flex-col gap-1.5 border-border border-t pt-2.5">
            {email && (
              <div className="flex gap-1.5">
                <dt className="text-muted-foreground">Email:</dt>
                <dd className="wrap-anywhere min-w-0">{email}</dd>
              </div>
            )}
            <div className="flex items-center gap-1.5">
              <dt className="text-muted-foreground">Tipo:</dt>
              <dd>
                <Badge tone={esPortal ? 'success' : 'info'} icon={null}>
                  {esPortal ? 'Cliente Portal' : 'Usuario Interno'}
                </Badge>
              </dd>
            </div>
          </dl>
        </PreviewCard.Popup>
      </PreviewCard.Positioner>
    </PreviewCard.Portal>
  )
}
