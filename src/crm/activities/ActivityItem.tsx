/*
 * Draws one entry of the activity timeline: a round marker, badges, the text, attachments and a
 * line with times and author. It keeps no list and does not decide whether it is unfolded; the
 * parent passes expanded and the callbacks, and leaving out onComplete or onDelete removes that
 * button. The look of the marker is found by the activity's tipo, with a neutral one for kinds the
 * table doesn't hold. Both action buttons go through one useBusy, so they are disabled together.
 */
import clsx from 'clsx'
import {
  Activity,
  CalendarDays,
  CheckSquare,
  ChevronDown,
  ChevronUp,
  Clock,
  FileText,
  Link2,
  type LucideIcon,
  Mail,
  MessageCircle,
  Phone,
  StickyNote,
  Target,
  Trash2,
  UserRound,
  Users,
} from 'lucide-react'
import { type ReactNode, useId } from 'react'
import type { Origin } from '@/crm/activities/origins'
import {
  type ActivityFile,
  activityKinds,
  canBeCompleted,
  type TimelineActivity,
} from '@/crm/model/activities'
import { dateAs } from '@/lib/dates'
import { storageUrl } from '@/lib/storageUrl'
import { useBusy } from '@/shell/forms/useBusy'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * Icon and background class by tipo. A kind needs an entry here to get its own marker and also its
 * label badge, which is drawn only for kinds found in this table.
 */
const MARKERS: Record<string, [LucideIcon, className: string]> = {
  nota: [StickyNote, 'bg-warning'],
  llamada: [Phone, 'bg-info'],
  email: [Mail, 'bg-primary'],
  reunion: [CalendarDays, 'bg-success'],
  tarea: [CheckSquare, 'bg-warning'],
  whatsapp: [MessageCircle, 'bg-emerald-600'],
}
const OTHER: [LucideIcon, string] = [Activity, 'bg-slate-500']

/** Longer descriptions fold to two lines. */
const SHORT = 150

/**
 * Both times in the last line of an entry pass through here, so they are written alike, and "-" is
 * handed over as the text for a missing one.
 */
const moment = (written: string | null | undefined) => dateAs('5 may 2025, 14:30', written, { empty: '-' })

type ActivityItemProps = {
  activity: TimelineActivity
  origins: readonly Origin[]
  expanded: boolean
  /**
   * Receives the state that is wanted, not a bare signal to switch.
   */
  onExpand: (expanded: boolean) => void
  /**
   * Both actions return their promise so that run has something to wait for. A callback that
   * didn't return it would leave the buttons without a sign of when the work ends.
   */
  onComplete?: () => Promise<void>
  onDelete?: () => Promise<void>
}

export function ActivityItem(props: ActivityItemProps) {
  const { activity, origins, expanded, onExpand, onComplete, onDelete } = props
  // An activity that comes without archivos counts as having none, so the length test further down
  // needs no check of its own.
  const { tipo, titulo, descripcion, link_externo, archivos = [], completada, creador } = activity
  const { busy, run } = useBusy<void>()
  // Set on the title or, where there is none, on the description. The buttons refer to it with
  // aria-describedby, so "Eliminar actividad" is read out together with the entry it belongs to.
  const id = useId()
  // Looks at the table's own keys only. A plain lookup would also find inherited names such as
  // "constructor", and taking that apart as a pair would fail.
  const isKnown = Object.hasOwn(MARKERS, tipo)
  const [Icon, color] = isKnown ? MARKERS[tipo]! : OTHER
  // Counts characters, not lines: 150 are shown in full, while 151 fold and bring the "Ver más"
  // button. A short text with many line breaks is therefore not folded.
  const isLong = descripcion.length > SHORT
  // Names what a click will do, not the present state, so a completed activity offers "Marcar como
  // pendiente".
  const completion = completada ? 'Marcar como pendiente' : 'Marcar como completada'

  // The thin line between entries is the item's own pseudo-element. It starts at top-8, right
  // below the size-8 marker, and sits at left-4, half the marker's width; change these together.
  // The last entry has none. A completed activity gets the green marker whatever its kind, though
  // the icon stays.
  return (
    <li className="relative flex gap-3 pb-5 last:pb-0 [&:not(:last-child)]:before:absolute [&:not(:last-child)]:before:top-8 [&:not(:last-child)]:before:bottom-0 [&:not(:last-child)]:before:left-4 [&:not(:last-child)]:before:w-px [&:not(:last-child)]:before:bg-border">
      <span
        aria-hidden
        className={clsx(
          'flex size-8 shrink-0 items-center justify-center rounded-full text-white',
          completada ? 'bg-success' : color,
        )}
      >
        <Icon className="size-4" />
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex items-start gap-2">
          <div className="flex min-h-8 min-w-0 flex-1 flex-wrap items-center gap-1.5">
            {isKnown && <Badge icon={null}>{activityKinds.label(tipo)}</Badge>}
            {completada && <Badge tone="success">Completada</Badge>}
            {origins.map(({ kind, name }) => (
              <Badge
                key={kind}
                tone={kind === 'deal' ? 'info' : 'primary'}
                icon={kind === 'deal' ? <Target /> : <Users />}
              >
                {name}
              </Badge>
            ))}
          </div>
          {onComplete && canBeCompleted(activity) && (
            <Button
              variant="ghost"
              size="icon"
              aria-label={completion}
              aria-describedby={id}
              title={completion}
              disabled={busy}
              className={clsx(completada && 'text-success-ink')}
              onClick={() => run(onComplete)}
            >
              <CheckSquare />
            </Button>
          )}
          {onDelete && (
            <Button
              variant="ghost"
              size="icon"
              aria-label="Eliminar actividad"
              aria-describedby={id}
              title="Eliminar actividad"
              disabled={busy}
              className="text-error-ink"
              onClick={() => run(onDelete)}
            >
              <Trash2 />
            </Button>
          )}
        </div>
        {titulo && (
          <p id={id} className="wrap-anywhere font-medium">
            {titulo}
          </p>
        )}
        <p
          id={titulo ? undefined : id}
          className={clsx('wrap-anywhere whitespace-pre-line', isLong && !expanded && 'line-clamp-2')}
        >
          {descripcion}
        </p>
        {isLong && (
          <Button
            variant="ghost"
            size="small"
            aria-expanded={expanded}
            className="-ml-2"
            onClick={() => onExpand(!expanded)}
          >
            {expanded ? <ChevronUp /> : <ChevronDown />}
            {expanded ? 'Ver menos' : 'Ver más'}
          </Button>
        )}
        {link_externo && (
          <p className="mt-1">
            <OutsideLink address={link_externo}>Ver enlace adjunto</OutsideLink>
          </p>
        )}
        {archivos.length > 0 && (
          <ul aria-label="Archivos" className="mt-1.5 flex flex-wrap gap-1.5">
            {archivos.map(file => (
              <li key={file.id} className="max-w-full">
                <Attachment file={file} />
              </li>
            ))}
          </ul>
        )}
        <p className="mt-1.5 flex flex-wrap gap-x-3 gap-y-0.5 text-muted-foreground text-xs">
          <Fact icon={<Clock />}>{moment(activity.created_at)}</Fact>
          {creador?.nombre && <Fact icon={<UserRound />}>{creador.nombre}</Fact>}
          {activity.fecha_programada && (
            <Fact icon={<CalendarDays />}>Programada: {moment(activity.fecha_programada)}</Fact>
          )}
        </p>
      </div>
    </li>
  )
}

/**
 * Keeps an icon and its text on one line when the row of facts wraps, and sets the icon's size, so
 * callers pass it bare.
 */
const Fact = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <span className="inline-flex items-center gap-1 [&>svg]:size-3.5">
    {icon}
    <span>{children}</span>
  </span>
)

/**
 * An attachment is either a link, with its address in link_externo, or a stored file, with its
 * path in ruta_archivo. The tipo alone decides which of the two is opened.
 */
function Attachment({ file: { tipo, link_externo, ruta_archivo, nombre_archivo } }: { file: ActivityFile }) {
  const isLink = tipo === 'link'
  // The given name comes first, unless it is empty. Otherwise a link shows its address and a file
  // the last part of its path: "crm/12/informe.pdf" gives "informe.pdf".
  const name = nombre_archivo || (isLink ? link_externo : ruta_archivo?.split('/').at(-1))
  return (
    <OutsideLink
      address={isLink ? link_externo : ruta_archivo && storageUrl(ruta_archivo)}
      className="badge badge-icon border border-border"
    >
      {isLink ? <Link2 aria-hidden /> : <FileText aria-hidden />}
      <span className="truncate">{name}</span>
    </OutsideLink>
  )
}
