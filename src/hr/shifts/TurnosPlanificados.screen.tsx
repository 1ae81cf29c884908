/*
 * Lists planned shifts page by page, with a search and a filter by state, as a table or, on narrow
 * screens, as cards. Both draw the same `shown` rows and call the same `actions`, which lead to
 * the edit dialog, the list of assigned people, a deletion, or a write that duplicates or toggles
 * the shift. Which dialog is up, and for which shift, is state of the page component.
 */
import { Head } from '@inertiajs/react'
import { CalendarRange, Pencil, Plus, Users } from 'lucide-react'
import { useState } from 'react'
import { dayNames } from '@/hr/model/schedules'
import { assignedCount, type PlannedShiftRecord } from '@/hr/model/shifts'
import { hoursOf, IconActions, type ShiftActions, ShiftCard, ShiftState, Swatch } from '@/hr/shifts/ShiftCard'
import { type Colleague, ShiftDialog } from '@/hr/shifts/ShiftDialog'
import { counted, formatDay } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { Dialog } from '@/ui/Dialog'

type TurnosPlanificadosProps = {
  turnos: PaginatedData<PlannedShiftRecord>
  /**
   * May be absent. The dialog then gets an empty list, and the people already on a shift still
   * appear there as former ones.
   */
  colaboradores?: Colleague[]
  filters: Filters
}

const STATES = [
  { value: '1', label: 'Activos' },
  { value: '0', label: 'Inactivos' },
]

/**
 * A function, because the cells for people, state and buttons need the page's `actions`.
 */
const columns = (actions: ShiftActions): Column<PlannedShiftRecord>[] => [
  {
    key: 'nombre',
    header: 'Turno',
    sortable: true,
    cell: ({ nombre, descripcion, color }) => (
      <span className="flex items-center gap-3">
        <Swatch color={color} className="size-5" />
        <TwoLines first={nombre} second={descripcion} />
      </span>
    ),
  },
  {
    key: 'horas',
    header: 'Horas y días',
    cell: shift => <TwoLines first={hoursOf(shift)} second={dayNames(shift.dias)} />,
  },
  {
    key: 'fecha_inicio',
    header: 'Vigencia',
    sortable: true,
    width: '13rem',
    cell: ({ fecha_inicio, fecha_fin }) => `${formatDay(fecha_inicio, '-')} — ${formatDay(fecha_fin, '-')}`,
  },
  {
    key: 'colaboradores',
    header: 'Colaboradores',
    width: '8rem',
    // The button shows just an icon and a number, so the label says what it opens and for which
    // shift.
    cell: shift => (
      <Button
        variant="ghost"
        size="small"
        aria-label={`Ver ${counted(assignedCount(shift), 'colaborador', 'colaboradores')} de ${shift.nombre}`}
        onClick={() => actions.showPeople(shift)}
      >
        <Users /> {assignedCount(shift)}
      </Button>
    ),
  },
  {
    key: 'activo',
    header: 'Estado',
    width: '7rem',
    cell: shift => <ShiftState shift={shift} actions={actions} />,
  },
  {
    key: 'acciones',
    header: '',
    hasButtons: true,
    align: 'end',
    width: '9rem',
    cell: shift => (
      <span className="inline-flex">
        <Button
          variant="ghost"
          size="icon"
          title="Editar"
          aria-label={`Editar ${shift.nombre}`}
          onClick={() => actions.edit(shift)}
        >
          <Pencil />
        </Button>
        <IconActions shift={shift} actions={actions} />
      </span>
    ),
  },
]

export default function TurnosPlanificados(props: TurnosPlanificadosProps) {
  const { turnos, colaboradores = [], filters } = props
  // At the usual 16 px font size 48rem is 768 px: a window 767 px wide gets the cards, one of 768
  // px the table.
  const isPhone = useMediaQuery('(width < 48rem)')
  // `colaboradores` is not among the props named for reloading: searching or filtering shifts
  // doesn't change who can be assigned.
  const list = useServerList(route('rrhh.turnos.index'), filters, { only: ['turnos', 'filters'] })
  // Kept apart from `isOpen`: closing clears only the flag, so the dialog keeps its shift, and
  // with it the title, until the next opening sets another one or none.
  const [edited, setEdited] = useState<PlannedShiftRecord>()
  const [isOpen, setOpen] = useState(false)
  // The record doubles as the open flag: undefined means that no people dialog is drawn.
  const [peopleOf, setPeopleOf] = useState<PlannedShiftRecord>()
  // Cards, table and pagination below use the list returned here instead of `turnos`, so whatever
  // the hook changes in it shows in all three.
  const { list: shown, remove } = useDeletion(turnos, {
    address: id => route('rrhh.turnos.destroy', id),
    question: ({ nombre }: PlannedShiftRecord) => `¿Eliminar el turno ${nombre}?`,
    description: shift => {
      // A count of 0 gives undefined, so the warning about people left without the shift comes
      // only when someone is assigned.
      const count = assignedCount(shift)
      return count
        ? `${counted(count, 'colaborador queda', 'colaboradores quedan')} sin este turno.`
        : undefined
    },
  })
  // The action is at once the last part of the route name and part of the title for the queue.
  // 'alternar' sends the state that is wanted, worked out from the row: an active shift sends `{
  // activo: false }`. 'duplicar' sends an empty body. The outcome is not awaited here.
  const act = ({ id, nombre, activo }: PlannedShiftRecord, action: 'duplicar' | 'alternar') =>
    void write('POST', route(`rrhh.turnos.${action}`, id), action === 'alternar' ? { activo: !activo } : {}, {
      queuedAs: { title: `${nombre}: ${action}` },
    })
  // Without a shift the dialog creates one. The header button calls this as `() => open()`, so
  // that no click event can arrive in place of the shift.
  const open = (shift?: PlannedShiftRecord) => {
    setEdited(shift)
    setOpen(true)
  }
  const actions: ShiftActions = {
    edit: open,
    duplicate: shift => act(shift, 'duplicar'),
    toggle: shift => act(shift, 'alternar'),
    remove: shift => void remove(shift),
    showPeople: setPeopleOf,
  }
  // Only the table takes this, which is why a phone without rows falls through to the table
  // instead of an empty list of cards.
  const empty = (
    <EmptyList
      icon={CalendarRange}
      isFiltered={list.isFiltered}
      notFound="Ningún turno coincide"
      none="Todavía no hay turnos planificados"
      purpose="Planifica quién trabaja cada día, cuando no es siempre igual."
    />
  )
  // The shift dialog stays mounted and is steered by `open`, while the people dialog exists only
  // as long as `peopleOf` is set. A record may lack `usuarios`; its dialog then has a title and a
  // count but no names.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Turnos Planificados"
          subtitle="Quién trabaja cuándo"
          icon={<CalendarRange />}
          actions={[{ label: 'Nuevo Turno', icon: <Plus />, onClick: () => open() }]}
        />
      }
    >
      <Head title="Turnos - RRHH" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar turno..." />
        <SelectFilter list={list} name="activo" all="Todos" options={STATES} />
      </ListFilters>
      {isPhone && shown.data.length > 0 ? (
        <ul className="flex flex-col gap-3" aria-label="Turnos">
          {shown.data.map(shift => (
            <ShiftCard key={shift.id} shift={shift} actions={actions} />
          ))}
        </ul>
      ) : (
        <DataTable
          label="Turnos"
          rows={shown.data}
          rowKey={({ id }) => id}
          columns={columns(actions)}
          sort={list.sort}
          loading={list.loading}
          empty={empty}
        />
      )}
      <Pagination data={shown} />
      <ShiftDialog
        open={isOpen}
        onClose={() => setOpen(false)}
        shift={edited}
        colaboradores={colaboradores}
      />
      {peopleOf && (
        <Dialog
          open
          onOpenChange={() => setPeopleOf(undefined)}
          title={peopleOf.nombre}
          description={counted(assignedCount(peopleOf), 'colaborador asignado', 'colaboradores asignados')}
        >
          <ul className="divide-y divide-border">
            {peopleOf.usuarios?.map(person => (
              <li key={person.id} className="py-2">
                {fullName(person)}
              </li>
            ))}
          </ul>
        </Dialog>
      )}
    </AppLayout>
  )
}
