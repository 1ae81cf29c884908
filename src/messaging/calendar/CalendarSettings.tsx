/*
 * Draws two grids of cards for the calendar's settings, one of professionals and one of
 * availability rules. Both follow the same path: an empty list gives an explanation in place of
 * the grid, and otherwise each record gets a card. Editing is handed up through onEdit, while
 * deletion is handled here with useDeletion, which is given the address and the wording of the
 * question. Both grids draw their buttons with CardButtons.
 */
import { CalendarClock, UserRound } from 'lucide-react'
import { counted, formatDay } from '@/lib/format'
import { Portrait } from '@/messaging/calendar/AppointmentDetailSheet'
import {
  type AvailabilityRule,
  type Professional,
  professionalName,
  weekdays,
} from '@/messaging/model/appointments'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { useDeletion } from '@/shell/lists/useDeletion'
import { Badge } from '@/ui/Badge'
import { EmptyState } from '@/ui/EmptyState'
import { Facts } from '@/ui/Facts'

/**
 * Shared by both grids so that they break into columns at the same widths.
 */
const CARDS = 'grid grid-cols-1 gap-3 phone:grid-cols-2 xl:grid-cols-3'

/**
 * Leaving out onEdit makes the cards read-only: the delete button goes along with the edit button,
 * since CardButtons holds both.
 */
type ProfessionalCardsProps = { profesionales: Professional[]; onEdit?: (one: Professional) => void }

export function ProfessionalCards({ profesionales, onEdit }: ProfessionalCardsProps) {
  const { remove } = useDeletion(
    { data: profesionales },
    {
      address: id => route('whatsapp.calendario.profesionales.destroy', id),
      // The question uses professionalName, the same name that heads the card, so the user can
      // match the two.
      question: (one: Professional) => `¿Eliminar a ${professionalName(one)}?`,
      description: () => 'Sus citas pasadas conservan el nombre.',
    },
  )
  if (!profesionales.length)
    return (
      <div className="card">
        <EmptyState
          icon={UserRound}
          title="No hay profesionales"
          description="Las citas se pueden agendar igual, sin asignarlas a nadie."
        />
      </div>
    )
  // A null list of times means no times of their own, shown as all times; this is also what
  // ProfessionalDialog sends when none are chosen. An empty array is truthy, so it would be
  // counted and shown as zero own times instead.
  return (
    <ul className={CARDS}>
      {profesionales.map(one => (
        <li key={one.id} className="card flex items-center gap-3 p-4">
          <Portrait name={one.nombre} photo={one.foto_url} of={one} />
          <div className="min-w-0 flex-1">
            <p className="truncate font-medium">{professionalName(one)}</p>
            <p className="truncate text-muted-foreground">{one.especialidad || 'Sin especialidad'}</p>
            <p className="text-muted-foreground text-xs">
              {one.horarios_disponibles
                ? counted(one.horarios_disponibles.length, 'horario propio', 'horarios propios')
                : 'Todos los horarios'}
              {one.google_sync_enabled && ' · Google Calendar'}
            </p>
          </div>
          {onEdit && (
            <CardButtons name={one.nombre} onEdit={() => onEdit(one)} onRemove={() => void remove(one)} />
          )}
        </li>
      ))}
    </ul>
  )
}

/**
 * As with the professionals, onEdit governs both buttons, so a caller that wants deletion has to
 * pass it.
 */
type RuleCardsProps = { disponibilidades: AvailabilityRule[]; onEdit?: (one: AvailabilityRule) => void }

export function RuleCards({ disponibilidades, onEdit }: RuleCardsProps) {
  const { remove } = useDeletion(
    { data: disponibilidades },
    {
      address: id => route('whatsapp.calendario.disponibilidad.destroy', id),
      question: (one: AvailabilityRule) => `¿Eliminar la regla «${one.nombre}»?`,
      description: () => 'Los bots dejarán de ofrecer sus horarios.',
    },
  )
  if (!disponibilidades.length)
    return (
      <div className="card">
        <EmptyState
          icon={CalendarClock}
          title="No hay reglas de disponibilidad"
          description="Sin reglas, los bots no tienen horarios que ofrecer."
        />
      </div>
    )
  // Only an explicit false marks a rule as inactive. A missing or null activo reads as active, in
  // line with ruleFields, which opens such a rule with the switch on.
  return (
    <ul className={CARDS}>
      {disponibilidades.map(one => {
        // Filtering weekdays, and not the rule's own list, puts the days in the order of weekdays
        // whatever order they were stored in. AvailabilityRuleDialog appends days as they are
        // pressed, so the stored order can't be relied on. A null list matches no day.
        const days = weekdays.filter(({ value }) => one.dias_semana?.includes(value))
        // A rule of 10 a day, 1 per block and 30 minutes reads "10 al día, 1 cada 30 min". A
        // missing list of times counts as zero, and a missing or empty list of blocked days passes
        // false as the fact's value, not an empty text.
        return (
          <li key={one.id} className="card flex flex-col gap-3 p-4">
            <header className="flex items-center gap-2">
              <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-1">
                <h3 className="wrap-anywhere font-semibold">{one.nombre}</h3>
                <Badge tone={one.activo === false ? 'neutral' : 'success'}>
                  {one.activo === false ? 'Inactiva' : 'Activa'}
                </Badge>
              </div>
              {onEdit && (
                <CardButtons name={one.nombre} onEdit={() => onEdit(one)} onRemove={() => void remove(one)} />
              )}
            </header>
            <Facts
              facts={[
                ['Días', days.map(({ label }) => label.slice(0, 3)).join(', ')],
                ['Horarios', counted(one.horarios_disponibles?.length ?? 0, 'horario')],
                [
                  'Cupos',
                  `${one.max_citas_por_dia} al día, ${one.max_citas_por_bloque} cada ${one.duracion_bloque_minutos} min`,
                ],
                ['Anticipación', `${one.dias_anticipacion_min} a ${one.dias_anticipacion_max} días`],
                [
                  'Bloqueadas',
                  one.fechas_bloqueadas?.length
                    ? one.fechas_bloqueadas.map(day => formatDay(day)).join(', ')
                    : false,
                ],
              ]}
            />
          </li>
        )
      })}
    </ul>
  )
}

/**
 * Takes callbacks without arguments: the card has already bound its own record, so the same
 * buttons serve both kinds.
 */
type CardButtonsProps = { name: string; onEdit: () => void; onRemove: () => void }

const CardButtons = ({ name, onEdit, onRemove }: CardButtonsProps) => (
  <span className="flex shrink-0">
    <EditAndDeleteIcons of={name} edit={onEdit} onDelete={onRemove} />
  </span>
)
