import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { Pencil, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { storageUrl } from '@/lib/storageUrl'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'

/** What the company publishes, as cards: news, courses, agreements, links. */
export const ContentGrid = ({ children }: { children: ReactNode }) => (
  <ul className="grid grid-cols-1 gap-4 phone:grid-cols-2 xl:grid-cols-3">{children}</ul>
)

type ContentCardProps = {
  /** Path or address of a picture above the rest. */
  cover?: string | null
  badges?: ReactNode
  /** At the right of the badges. */
  corner?: ReactNode
  title: string
  /** What the whole card opens: a page of ours, or an address outside, which gets a tab of its own. */
  href?: string
  footer?: ReactNode
  faded?: boolean
  children?: ReactNode
}

export function ContentCard(props: ContentCardProps) {
  const { cover, badges, corner, title, href, footer, faded, children } = props
  return (
    <li
      className={clsx(
        'card relative flex flex-col overflow-hidden [&_:is(a,button)]:not-data-opener:relative [&_:is(a,button)]:not-data-opener:z-1',
        href && 'hover:border-input hover:bg-muted/30',
        faded && 'opacity-75',
      )}
    >
      {cover && (
        <img src={storageUrl(cover)} alt="" loading="lazy" className="h-32 w-full bg-muted object-cover" />
      )}
      <div className="flex flex-1 flex-col gap-2 p-4">
        {(badges || corner) && (
          <div className="flex items-start justify-between gap-2">
            <div className="flex min-w-0 flex-wrap items-center gap-1.5">{badges}</div>
            {corner}
          </div>
        )}
        <h3 className="wrap-anywhere line-clamp-2 font-semibold text-base">
          <Opener href={href}>{title}</Opener>
        </h3>
        {children}
        {footer && <div className="mt-auto flex flex-wrap items-center gap-1.5 pt-2">{footer}</div>}
      </div>
    </li>
  )
}

/** Reaches over the card, below its buttons. */
function Opener({ href, children }: { href?: string; children: string }) {
  const look = { 'data-opener': true, className: 'after:absolute after:inset-0' }
  if (!href) return children
  if (new URL(href, window.location.href).origin === window.location.origin)
    return (
      <Link href={href} {...look}>
        {children}
      </Link>
    )
  return (
    <a href={href} target="_blank" rel="noopener noreferrer" {...look}>
      {children}
    </a>
  )
}

/** A word about a record that is no state. */
export const Chip = ({ icon = null, children }: { icon?: ReactNode; children: ReactNode }) => (
  <Badge icon={icon} look="border border-border text-muted-foreground">
    {children}
  </Badge>
)

type WritingButtonsProps = {
  /** Names the record for whoever doesn't see the card. */
  of: string
  canEdit: boolean
  canDelete: boolean
  editHref: string
  onDelete: () => void
}

/** At the right of a card's foot, for those who may. */
export const WritingButtons = ({ of, canEdit, canDelete, editHref, onDelete }: WritingButtonsProps) => (
  <span className="ml-auto flex">
    {canEdit && (
      <ButtonLink variant="ghost" size="icon" href={editHref} aria-label={`Editar ${of}`} title="Editar">
        <Pencil />
      </ButtonLink>
    )}
    {canDelete && (
      <Button
        variant="ghost"
        size="icon"
        className="text-error-ink"
        aria-label={`Eliminar ${of}`}
        title="Eliminar"
        onClick={onDelete}
      >
        <Trash2 />
      </Button>
    )}
  </span>
)
