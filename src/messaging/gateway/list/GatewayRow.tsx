/*
 * Draws one conversation of the gateway's list as a row that opens it. The whole row listens for
 * clicks, and the button around the name has no handler of its own: its click, by mouse or
 * keyboard, bubbles up to the row. A click within a link doesn't open the conversation, so the
 * incident's link can sit inside the row. The chips under the last message depend on the two
 * module switches and on what the conversation carries. The row keeps no state; everything comes
 * in through its props.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { Tag } from 'lucide-react'
import { COLOR, USUAL_COLOR } from '@/messaging/inbox/tagLook'
import type { GatewayConversation, GatewayTag } from '@/messaging/model/gateway'
import { getEstadoBadgeClass, getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import { CountBadge } from '@/ui/Badge'
import { inkOf } from '@/ui/ink'

type GatewayRowProps = {
  conversation: GatewayConversation
  isOpen: boolean
  /** When something was last written, in words. */
  moment: string
  /**
   * Only allows the incident badge: a conversation without an incident code still shows none.
   */
  qplEnabled: boolean
  /**
   * Not enough by itself for the contact chip, as the conversation needs a crm_contacto too.
   */
  crmEnabled: boolean
  /**
   * Gets the whole conversation, not just its id.
   */
  onOpen: (conversation: GatewayConversation) => void
}

/**
 * Keyed by estado as it arrives. The class names are written out whole because Tailwind finds them
 * by reading the source, and names put together at run time would get no styles.
 */
const STATES: Record<string, [mark: string, label: string, look: string]> = {
  abierta: ['🟢', 'Abierta', 'bg-success-soft text-success-ink'],
  en_proceso: ['🟡', 'En Proceso', 'bg-warning-soft text-warning-ink'],
  resuelta: ['🔵', 'Resuelta', 'bg-info-soft text-info-ink'],
  cerrada: ['⚫', 'Cerrada', 'bg-muted text-muted-foreground'],
}
/**
 * Shape without colours: each use adds its own, as classes or, for a tag, as an inline style.
 */
const CHIP = 'inline-flex max-w-full items-center gap-1 rounded-full px-1.5 text-2xs leading-5'

/** Hundreds of them may be listed: those out of sight aren't laid out. */
export function GatewayRow({
  conversation,
  isOpen,
  moment,
  qplEnabled,
  crmEnabled,
  onOpen,
}: GatewayRowProps) {
  // The name may be missing, empty or blank. The circle takes the first code point of the trimmed
  // name, so that an emoji isn't cut in half: ' ana' gives 'A', and a blank name gives '?'.
  const { nombre_contacto, telefono, ultimo_mensaje, no_leidos, estado, crm_contacto, tags } = conversation
  // Only own keys count, or an estado such as 'constructor' would find what every object inherits.
  // An unknown estado gives undefined, and the row goes without that chip.
  const state = Object.hasOwn(STATES, estado) ? STATES[estado] : undefined
  return (
    // biome-ignore lint/a11y: the keyboard has the button within
    <li
      onClick={({ target }) => (target as Element).closest('a') || onOpen(conversation)}
      className={clsx(
        'flex cursor-pointer gap-3 border-border border-b px-3 py-2.5 [contain-intrinsic-size:auto_6rem] [content-visibility:auto]',
        isOpen ? 'bg-primary-soft' : 'hover:bg-muted',
      )}
    >
      <span
        aria-hidden
        className={clsx(
          'flex size-9 shrink-0 items-center justify-center rounded-full font-semibold text-primary-ink',
          isOpen ? 'bg-card' : 'bg-primary-soft',
        )}
      >
        {[...(nombre_contacto?.trim() ?? '')][0]?.toUpperCase() ?? '?'}
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex items-baseline gap-2">
          <button
            type="button"
            aria-current={isOpen || undefined}
            className="min-w-0 flex-1 truncate text-left font-medium"
          >
            {nombre_contacto || 'Sin nombre'}
          </button>
          <span className="shrink-0 text-2xs text-muted-foreground tabular-nums">{moment}</span>
        </div>
        <p className="truncate text-muted-foreground text-xs tabular-nums">{telefono}</p>
        <div className="flex items-end gap-2">
          <p className={clsx('wrap-anywhere line-clamp-2 flex-1 text-xs', no_leidos > 0 && 'font-medium')}>
            {ultimo_mensaje || 'Sin mensajes'}
          </p>
          <CountBadge count={no_leidos} />
        </div>
        <div className="mt-1 flex flex-wrap gap-1 empty:hidden">
          {qplEnabled && <IncidentBadge conversation={conversation} />}
          {crmEnabled && crm_contacto && (
            <span className={`${CHIP} bg-muted`}>
              <span className="truncate">👤 {crm_contacto.nombre || 'CRM'}</span>
            </span>
          )}
          {tags?.[0] && <TagChip tags={tags} />}
          {state && (
            <span className={`${CHIP} ${state[2]}`}>
              {state[0]} {state[1]}
            </span>
          )}
        </div>
      </div>
    </li>
  )
}

function IncidentBadge({ conversation }: { conversation: GatewayConversation }) {
  const { incidente, incidente_codigo } = conversation
  // The conversation's own code wins over the one within the incident; an empty string counts as
  // missing, so the second one is tried then too.
  const code = incidente_codigo || incidente?.incidente
  // Without a code nothing is drawn, not even the estado of an incident that is there.
  if (!code) return null
  // Shared by the link and the plain badge. There is a link only when the incident has an id to
  // build its address from.
  const look = `${CHIP} bg-primary-soft font-medium text-primary-ink`
  return (
    <>
      {incidente?.id ? (
        <Link
          href={`/qpl/mi-panel/incidentes/${incidente.id}`}
          title="Click para ver el incidente"
          className={`${look} hover:underline`}
        >
          🎫 {code}
        </Link>
      ) : (
        <span title="Click para ver el incidente" className={look}>
          🎫 {code}
        </span>
      )}
      {incidente?.estado && (
        <span className={`${CHIP} ${getEstadoBadgeClass(incidente.estado)}`}>
          {getEstadoLabel(incidente.estado)}
        </span>
      )}
    </>
  )
}

/**
 * One chip stands for all the tags: with three of them it shows the first name and '+2', and its
 * tooltip lists all three. The row draws it only when there is a first tag.
 */
function TagChip({ tags }: { tags: GatewayTag[] }) {
  const [first, ...others] = tags
  // A missing colour, or one that COLOR doesn't match, gives way to the usual one. The background
  // is the same colour with '20' appended, which on a six-digit hex colour means an opacity of 32
  // in 255, about 13%.
  const color = first?.color && COLOR.test(first.color) ? first.color : USUAL_COLOR
  return (
    <span
      title={tags.map(({ nombre }) => nombre).join(', ')}
      className={CHIP}
      style={{ color: inkOf(color), backgroundColor: `${color}20` }}
    >
      <Tag className="size-3 shrink-0" aria-hidden />
      <span className="max-w-[120px] truncate">{first?.nombre}</span>
      {others.length > 0 && `+${others.length}`}
    </span>
  )
}
