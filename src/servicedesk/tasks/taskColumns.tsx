/*
 * Defines the columns of the task table, each turning one task into a cell. `taskColumns` puts
 * them together for the width at hand, adding the address and the day only where there is room.
 * The incident, merchant and technician may be missing from a task, so their cells carry
 * fallbacks.
 */
import { formatDate } from '@/lib/format'
import { type FieldTaskRecord, taskKinds } from '@/servicedesk/model/fieldTask'
import { TaskStateBadge } from '@/servicedesk/tasks/TaskStateBadge'
import { Badge } from '@/ui/Badge'
import { type Column, TwoLines } from '@/ui/DataTable'

type Task = FieldTaskRecord

/** "Ana P." */
const nameWithLetter = ({ nombre, apellido }: NonNullable<Task['tecnico']>) =>
  apellido ? `${nombre} ${apellido[0]}.` : nombre

const ADDRESS: Column<Task> = {
  key: 'direccion',
  header: 'Dirección',
  className: 'max-w-52 truncate',
  // The cell uses `||` so that an empty address shows a dash too, while the tooltip carries the
  // full text that the column cuts off.
  cell: ({ incidente }) => (
    <span title={incidente?.dir_concat ?? undefined}>{incidente?.dir_concat || '-'}</span>
  ),
}

const DAY: Column<Task> = {
  key: 'fecha',
  header: 'Fecha',
  sortable: true,
  className: 'whitespace-nowrap tabular-nums',
  // A task without a planned date, or with an empty one, shows the day it was created.
  cell: ({ fecha_programada, created_at }) => formatDate(fecha_programada || created_at, '-'),
}

/** Narrow windows leave out what the task's own page tells. */
export const taskColumns = (width: { hasRoom: boolean; hasDay: boolean }): Column<Task>[] => [
  {
    key: 'incidente',
    header: 'Incidente',
    cell: ({ incidente }) => (
      <div className="max-w-40 font-mono text-[0.8125rem]">
        <div className="truncate">{incidente?.incidente || '-'}</div>
        <div className="truncate text-muted-foreground text-xs">{incidente?.ticket_qpl_interno}</div>
      </div>
    ),
  },
  {
    key: 'comercio',
    header: 'Comercio',
    sortable: true,
    cell: ({ incidente }) => (
      <TwoLines first={incidente?.nombre_fantasia || 'Sin comercio'} second={incidente?.codigo_comercio} />
    ),
  },
  ...(width.hasRoom ? [ADDRESS] : []),
  {
    key: 'tecnico',
    header: 'Técnico',
    sortable: true,
    className: 'whitespace-nowrap',
    // The badge stands for a missing technician, which keeps such rows from looking like ones with
    // a name.
    cell: ({ tecnico }) =>
      tecnico ? (
        nameWithLetter(tecnico)
      ) : (
        <Badge icon={false} look="border border-input text-muted-foreground">
          Sin asignar
        </Badge>
      ),
  },
  {
    key: 'subtipo',
    header: 'Tipo',
    className: 'whitespace-nowrap',
    phone: 'none',
    // A missing kind must not reach `taskKinds.label`, so the dash is chosen first.
    cell: ({ subtipo }) => (subtipo ? taskKinds.label(subtipo) : '-'),
  },
  ...(width.hasDay ? [DAY] : []),
  {
    key: 'estado',
    header: 'Estado',
    sortable: true,
    phone: 'corner',
    cell: ({ estado }) => <TaskStateBadge state={estado} />,
  },
]
