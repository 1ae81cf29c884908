/*
 * Turns one entry of a conversation's activity log into what the list shows: an icon with its
 * colours, and a sentence. Both are chosen by the entry's tipo, independently of each other. The
 * sentence is built from the metadata where that suffices, and otherwise falls back to the entry's
 * own description.
 */
import {
  ArrowLeftRight,
  CalendarCheck,
  Circle,
  Clock,
  Flag,
  type LucideIcon,
  StickyNote,
  Tag,
  UserCheck,
} from 'lucide-react'
import type { ReactNode } from 'react'
import type { InboxActivity } from '@/messaging/model/clientData'
import { conversationStates } from '@/messaging/model/conversationStates'

type Look = { icon: LucideIcon; look: string }

/**
 * Keyed by tipo. A kind may have a look here and no sentence of its own below, as nota and
 * prioridad do.
 */
const LOOKS: Record<string, Look> = {
  asignacion: { icon: UserCheck, look: 'bg-info-soft text-info-ink' },
  estado: { icon: ArrowLeftRight, look: 'bg-warning-soft text-warning-ink' },
  etiqueta: { icon: Tag, look: 'bg-primary-soft text-primary-ink' },
  nota: { icon: StickyNote, look: 'bg-success-soft text-success-ink' },
  prioridad: { icon: Flag, look: 'bg-error-soft text-error-ink' },
  snooze: { icon: Clock, look: 'bg-warning-soft text-warning-ink' },
  mensaje_programado: { icon: CalendarCheck, look: 'bg-info-soft text-info-ink' },
}
const OTHER: Look = { icon: Circle, look: 'bg-muted text-muted-foreground' }

/**
 * The hasOwn test keeps inherited names out: a tipo of "constructor" would otherwise find Object's
 * own function instead of a look.
 */
export const activityLook = ({ tipo }: InboxActivity): Look =>
  Object.hasOwn(LOOKS, tipo) ? LOOKS[tipo]! : OTHER

/** By their names; one that the client doesn't know shows as it came. */
const stateName = (state: string | null | undefined) =>
  conversationStates.options.find(({ value }) => value === state)?.label ?? state

/**
 * An absent or empty side shows the text in none. With no earlier agent and "Ana" as the new one,
 * an assignment reads "Asignado: Sin asignar → Ana".
 */
const change = (
  title: string,
  before: string | null | undefined,
  after: string | null | undefined,
  none: string,
) => (
  <>
    {title}: <s className="text-muted-foreground">{before || none}</s> → <b>{after || none}</b>
  </>
)

/** What happened, in words. */
export function activityText({ tipo, metadata, descripcion }: InboxActivity): ReactNode {
  if (!metadata) return descripcion
  // The default replaces only undefined. A null accion passes through, which is why the helpers
  // below accept null.
  const { accion = '' } = metadata
  switch (tipo) {
    case 'estado':
      return change('Estado', stateName(metadata.estado_anterior), stateName(metadata.estado_nuevo), '—')
    case 'asignacion':
      return change('Asignado', metadata.agente_anterior, metadata.agente_nuevo, 'Sin asignar')
    case 'etiqueta':
      return (
        <>
          Se {accion === 'agregar' ? 'agregó' : 'quitó'} la etiqueta "<b>{metadata.etiqueta}</b>"
        </>
      )
    case 'snooze':
      // An accion that the helper doesn't know yields undefined, and the description takes over.
      return snoozeText(accion, metadata.hasta) ?? descripcion
    case 'mensaje_programado':
      return scheduledText(accion, metadata.para) ?? descripcion
    default:
      return descripcion
  }
}

/**
 * There is no default case on purpose of the caller's ??: a new branch must return something other
 * than null or undefined to be shown.
 */
function snoozeText(accion: string | null, hasta: string | null | undefined): ReactNode {
  switch (accion) {
    case 'aplicar':
      return (
        <>
          Conversación pospuesta hasta <b>{hasta}</b>
        </>
      )
    case 'cancelar':
      return 'Snooze cancelado'
    case 'completar':
      return 'Snooze completado — conversación restaurada'
  }
}

/**
 * Like snoozeText, it leaves unknown actions to the description. Only a failure is coloured.
 */
function scheduledText(accion: string | null, para: string | null | undefined): ReactNode {
  switch (accion) {
    case 'programar':
      return (
        <>
          Mensaje programado para <b>{para}</b>
        </>
      )
    case 'enviar':
      return 'Mensaje programado enviado'
    case 'cancelar':
      return 'Mensaje programado cancelado'
    case 'fallar':
      return <span className="text-error-ink">Error al enviar mensaje programado</span>
  }
}
