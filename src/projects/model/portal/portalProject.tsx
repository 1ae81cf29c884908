/*
 * Gives the portal's pages the shape of a project and the small components that write its codes as
 * Spanish labels with colours. Project and task states each have a vocabulary, whose label and
 * tone the badges pass on to Badge. Priorities take their label from the shared `priorities` and
 * their colours from LOOKS.
 */
import { type Priority, priorities } from '@/lib/priorities'
import { Badge } from '@/ui/Badge'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** A project as its customer may read it: names and days as text, without the company's own columns. */
export type PortalProject = {
  id: number
  codigo: string
  nombre: string
  estado: string
  prioridad?: Text
  color?: Text
  porcentaje_avance?: number | null
  responsable?: Text
  tareas_count?: number
  fecha_inicio?: Text
  fecha_fin_estimada?: Text
  fecha_fin_real?: Text
  descripcion?: Text
  objetivos?: Text
  alcance?: Text
  updated_at: string
}

/** Fewer than the company's own: work in review is not the customer's business. */
const states = defineVocabulary({
  planificacion: { label: 'Planificación', tone: 'neutral' },
  en_progreso: { label: 'En Progreso', tone: 'primary' },
  pausado: { label: 'Pausado', tone: 'neutral' },
  completado: { label: 'Completado', tone: 'success' },
  cancelado: { label: 'Cancelado', tone: 'error' },
})
/**
 * Taken from the vocabulary, so the choices follow whatever states are defined above.
 */
export const projectStateOptions = states.options

export function ProjectStateBadge({ state }: { state: string }) {
  const { label, tone } = states.term(state)
  // `pausado` shares the neutral tone with `planificacion`; the border tells them apart.
  const look = state === 'pausado' ? 'border border-border text-foreground' : undefined
  return (
    <Badge tone={tone} look={look}>
      {label}
    </Badge>
  )
}

/**
 * Keyed by Priority, so a new priority without colours here fails to compile. Class names stay
 * whole because Tailwind finds them by scanning the source text.
 */
const LOOKS: Record<Priority, { chip: string; text: string }> = {
  baja: {
    chip: 'border-success/40 bg-success-soft text-success-ink',
    text: 'text-success-ink',
  },
  media: {
    chip: 'border-yellow-500/40 bg-yellow-500/10 text-yellow-700 dark:text-yellow-300',
    text: 'text-yellow-700 dark:text-yellow-300',
  },
  alta: {
    chip: 'border-orange-500/40 bg-orange-500/10 text-orange-700 dark:text-orange-300',
    text: 'text-orange-700 dark:text-orange-300',
  },
  critica: { chip: 'border-error/40 bg-error-soft text-error-ink', text: 'text-error-ink' },
}

/**
 * Draws nothing for a missing or unknown priority; `has` also narrows the type for the lookup in
 * LOOKS.
 */
export const PriorityChip = ({ priority }: { priority?: Text }) =>
  priorities.has(priority) && (
    <span className={`rounded border px-1.5 font-medium text-xs ${LOOKS[priority].chip}`}>
      {priorities.label(priority)}
    </span>
  )

/**
 * Unlike the chip, this still writes an unknown priority, only without a colour.
 */
export const PriorityText = ({ priority }: { priority?: Text }) =>
  priority && (
    <span className="text-sm">
      Prioridad:{' '}
      <span className={priorities.has(priority) ? LOOKS[priority].text : undefined}>
        {priorities.label(priority)}
      </span>
    </span>
  )

const taskStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  en_progreso: { label: 'En Progreso', tone: 'info' },
  en_revision: { label: 'En Revisión', tone: 'warning' },
  completada: { label: 'Completada', tone: 'success' },
  cancelada: { label: 'Cancelada', tone: 'error' },
})

export function TaskStateChip({ state }: { state: string }) {
  const { label, tone } = taskStates.term(state)
  return <Badge tone={tone}>{label}</Badge>
}

/**
 * Null, missing and NaN count as 0, and 66.6 gives "67%". Nothing is clamped: 120 gives "120%".
 */
export const percentOf = (progress?: number | null) => `${Math.round(Number(progress) || 0)}%`
