/*
 * Lists one page of projects with search, filters, deletion and two views, a table and a grid of
 * cards. Rows arrive in proyectos.data and are shown as they come, without sorting or filtering
 * here. Both views get the same shared pair, the delete handler and the online flag, so a missing
 * right or a lost connection reaches them alike. They also draw state and priority badges from the
 * same two vocabularies.
 */
import { Head, Link } from '@inertiajs/react'
import {
  CalendarDays,
  ChartColumn,
  ChartPie,
  CircleCheck,
  CirclePause,
  CircleX,
  Clock,
  EllipsisVertical,
  Eye,
  FolderKanban,
  LayoutGrid,
  Pencil,
  Plus,
  Table2,
  Trash2,
  TriangleAlert,
} from 'lucide-react'
import { formatDay } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { priorities } from '@/lib/priorities'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { projectColor } from '@/projects/model/projects'
import type { ShownProject } from '@/projects/page/pageProps'
import { AppLayout } from '@/shell/AppLayout'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useLocalStorage } from '@/shell/useLocalStorage'
import { Avatar } from '@/ui/Avatar'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { Menu, MenuItem, MenuSeparator } from '@/ui/Menu'
import { ProgressBar } from '@/ui/ProgressBar'
import { StatusBadge } from '@/ui/StatusBadge'
import { defineVocabulary, type Term } from '@/ui/vocabulary'

/**
 * Stands apart because it is used twice: as the term for 'planificacion' and as the fallback for a
 * state that isn't listed.
 */
const PLANNING: Term = { label: 'Planificación', tone: 'info', icon: <Clock /> }
/** What isn't among them counts as planning. */
const states = defineVocabulary(
  {
    planificacion: PLANNING,
    en_progreso: { label: 'En Progreso', tone: 'success', icon: <ChartColumn /> },
    pausado: { label: 'Pausado', tone: 'warning', icon: <CirclePause /> },
    completado: { label: 'Completado', tone: 'success', icon: <CircleCheck /> },
    cancelado: { label: 'Cancelado', tone: 'error', icon: <CircleX /> },
  },
  PLANNING,
)
/**
 * Picks four priorities out of the shared vocabulary for the badges, with 'media' as the fallback.
 * The priority filter takes its choices from priorities.options, so a change here doesn't reach
 * it.
 */
const urgency = defineVocabulary(
  {
    baja: priorities.term('baja'),
    media: priorities.term('media'),
    alta: priorities.term('alta'),
    critica: priorities.term('critica'),
  },
  priorities.term('media'),
)

/**
 * responsable may be null or absent, and both views allow for that. canEdit is set row by row,
 * unlike deleting, which is one right for the whole list.
 */
type Row = ShownProject & {
  descripcion?: string | null
  responsable?: { name: string; email: string; foto_perfil_url?: string | null } | null
  canEdit: boolean
}
type ProjectListProps = {
  proyectos: PaginatedData<Row>
  filters: Filters
  canCreate: boolean
  canDelete: boolean
  canSeeDashboard: boolean
}

export default function ProjectList(props: ProjectListProps) {
  const { proyectos, filters, canCreate, canDelete, canSeeDashboard } = props
  const { isOnline } = useOnlineStatus()
  // Decides the view only until the user picks one.
  const isPhone = useMediaQuery('(width < 48rem)')
  // null means that nothing has been picked yet. The choice is stored in the browser under this
  // key, so renaming the key or the two values would lose or break what people have saved.
  const [chosen, setChosen] = useLocalStorage<'tarjetas' | 'tabla' | null>('proyectos_vista', null)
  // A stored choice wins over the width. With null, a phone gets 'tarjetas' and a wider screen
  // 'tabla'; once 'tabla' is stored, a phone gets the table as well. The button flips view and not
  // chosen, so the first press changes what is on screen even while chosen is null.
  const view = chosen ?? (isPhone ? 'tarjetas' : 'tabla')
  // Names the two props that change with the filters. Its loading flag dims the cards and is
  // passed to the table, and isFiltered lets the empty message tell a search without results from
  // a list without projects.
  const list = useServerList(route('proyectos.index'), filters, { only: ['proyectos', 'filters'] })
  // Supplies the address and the wording of the confirmation, and gets back remove, which both
  // views reach through shared.onDelete.
  const { remove } = useDeletion(proyectos, {
    address: id => route('proyectos.destroy', id),
    question: ({ nombre }: Row) => `¿Eliminar el proyecto "${nombre}"?`,
    description: () => 'Se eliminan sus tareas, hitos y documentos. Esta acción no se puede deshacer.',
  })
  // Without the right to delete, onDelete is undefined, and the card menu drops the entry. Being
  // offline is kept separate in isOnline, so that the entry stays visible but disabled.
  const shared = {
    onDelete: canDelete ? (row: Row) => void remove(row) : undefined,
    isOnline,
  }
  // Built once for both views. The table takes it as a prop, while the card view has to check for
  // an empty page itself and wrap the message in a card.
  const empty = (
    <EmptyList
      icon={FolderKanban}
      isFiltered={list.isFiltered}
      notFound="Ningún proyecto coincide"
      none="Todavía no hay proyectos"
      purpose="Un proyecto reúne tareas, hitos, equipo y documentos hasta su entrega."
    />
  )
  // Spreading an empty array leaves an action out, so the header has none, one or two of them. On
  // a phone the view button is positioned absolutely in the top right corner, and the search's
  // first child gets a right margin so that the two don't overlap; changing the size of one means
  // adjusting the other.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Proyectos"
          subtitle="Administra proyectos y tareas"
          icon={<FolderKanban />}
          actions={[
            ...(canSeeDashboard
              ? [
                  {
                    label: 'Dashboard',
                    icon: <ChartPie />,
                    href: route('proyectos.dashboard'),
                    variant: 'outline' as const,
                  },
                ]
              : []),
            ...(canCreate
              ? [{ label: 'Nuevo proyecto', icon: <Plus />, href: route('proyectos.create') }]
              : []),
          ]}
        />
      }
    >
      <Head title="Proyectos" />
      {/* On a phone it shares the search's row alone, so that the choices below have theirs. */}
      <div className="relative flex flex-wrap items-start gap-2 max-phone:[&_search>:first-child]:mr-13">
        <div className="min-w-0 flex-1">
          <ListFilters list={list}>
            <SearchFilter list={list} placeholder="Buscar por nombre o código..." />
            <SelectFilter list={list} name="estado" all="Todos los estados" options={states.options} />
            <SelectFilter
              list={list}
              name="prioridad"
              all="Todas las prioridades"
              options={priorities.options}
            />
          </ListFilters>
        </div>
        <Button
          variant="outline"
          size="icon"
          className="max-phone:absolute max-phone:top-0 max-phone:right-0"
          aria-label={view === 'tabla' ? 'Ver como tarjetas' : 'Ver como tabla'}
          title={view === 'tabla' ? 'Ver como tarjetas' : 'Ver como tabla'}
          onClick={() => setChosen(view === 'tabla' ? 'tarjetas' : 'tabla')}
        >
          {view === 'tabla' ? <LayoutGrid /> : <Table2 />}
        </Button>
      </div>
      {view === 'tabla' ? (
        <DataTable
          label="Proyectos"
          rows={proyectos.data}
          rowKey={({ id }) => id}
          columns={columnsFor(shared)}
          loading={list.loading}
          hrefOf={({ id }) => route('proyectos.show', id)}
          empty={empty}
        />
      ) : proyectos.data.length === 0 ? (
        <div className="card">{empty}</div>
      ) : (
        <ul
          className={`grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-3 ${list.loading ? 'opacity-60' : ''}`}
        >
          {proyectos.data.map(row => (
            <ProjectCard key={row.id} row={row} {...shared} />
          ))}
        </ul>
      )}
      <Pagination data={proyectos} />
    </AppLayout>
  )
}

type Shared = { isOnline: boolean; onDelete?: (row: Row) => void }

/**
 * Shows one project as a card. Editing depends on row.canEdit and deleting on onDelete, and the
 * separator goes with deleting so that it can't be left at the end of the menu. The description,
 * person in charge and end date appear only when present. The mt-auto keeps the progress at the
 * bottom when the grid stretches a card to the height of its row.
 */
function ProjectCard({ row, isOnline, onDelete }: Shared & { row: Row }) {
  const { id, nombre, codigo, color, estado, prioridad, esta_vencido, descripcion, responsable } = row
  // Null, undefined and NaN all become 0, so that the text and the bar get the same number.
  const progress = row.porcentaje_avance || 0
  return (
    <li className="card flex flex-col overflow-hidden">
      <span className="h-1" style={{ background: projectColor(color) }} />
      <div className="flex flex-1 flex-col gap-3 p-4">
        <div className="flex items-start gap-2">
          <span className="min-w-0 flex-1">
            <Link href={route('proyectos.show', id)} className="block truncate font-semibold hover:underline">
              {nombre}
            </Link>
            <span className="font-mono text-muted-foreground text-xs">{codigo}</span>
          </span>
          <Menu
            trigger={
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Acciones de ${nombre}`}
                className="-mt-1 -mr-2"
              >
                <EllipsisVertical />
              </Button>
            }
          >
            <MenuItem icon={<Eye />} render={<Link href={route('proyectos.show', id)} />}>
              Ver
            </MenuItem>
            {row.canEdit && (
              <MenuItem icon={<Pencil />} render={<Link href={route('proyectos.edit', id)} />}>
                Editar
              </MenuItem>
            )}
            {onDelete && (
              <>
                <MenuSeparator />
                <MenuItem icon={<Trash2 />} destructive disabled={!isOnline} onClick={() => onDelete(row)}>
                  Eliminar
                </MenuItem>
              </>
            )}
          </Menu>
        </div>
        <div className="flex flex-wrap gap-1.5">
          <StatusBadge of={states} value={estado} />
          <StatusBadge of={urgency} value={prioridad} />
          {esta_vencido && (
            <Badge tone="error" icon={<TriangleAlert />}>
              Vencido
            </Badge>
          )}
        </div>
        {descripcion && <p className="line-clamp-2 text-muted-foreground">{descripcion}</p>}
        <div className="mt-auto flex flex-col gap-1.5">
          <span className="flex justify-between">
            <span className="text-muted-foreground">Avance</span>
            <span className="tabular-nums">{progress}%</span>
          </span>
          <ProgressBar value={progress} label={`Avance de ${nombre}`} />
        </div>
        <div className="flex items-center justify-between gap-2 border-border border-t pt-3 text-muted-foreground">
          <span className="flex min-w-0 items-center gap-2">
            {responsable && (
              <>
                <Avatar name={responsable.name} src={responsable.foto_perfil_url} className="size-6" />
                <span className="truncate">{responsable.name}</span>
              </>
            )}
          </span>
          {row.fecha_fin_estimada && (
            <span className="flex shrink-0 items-center gap-1.5">
              <CalendarDays className="size-4" aria-hidden /> {formatDay(row.fecha_fin_estimada)}
            </span>
          )}
        </div>
      </div>
    </li>
  )
}

/**
 * Builds the columns from shared on each render of the table, so that the buttons follow the
 * connection and the right to delete. Though a const placed below ProjectList, it can be used
 * there because the call happens at render, after the module has been evaluated; a call at the top
 * level above this line would throw.
 */
const columnsFor = ({ isOnline, onDelete }: Shared): Column<Row>[] => [
  {
    key: 'nombre',
    header: 'Proyecto',
    phone: 'title',
    width: '23%',
    cell: ({ nombre, codigo, color }) => (
      <span className="flex items-center gap-2.5">
        <span className="size-2.5 shrink-0 rounded-full" style={{ background: projectColor(color) }} />
        <span className="min-w-0">
          <span className="block truncate font-medium" title={nombre}>
            {nombre}
          </span>
          <span className="font-mono text-muted-foreground text-xs">{codigo}</span>
        </span>
      </span>
    ),
  },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    width: '9rem',
    cell: ({ estado }) => <StatusBadge of={states} value={estado} />,
  },
  {
    key: 'prioridad',
    header: 'Prioridad',
    width: '6.5rem',
    cell: ({ prioridad }) => <StatusBadge of={urgency} value={prioridad} />,
  },
  {
    key: 'avance',
    header: 'Avance',
    width: '6.5rem',
    // Falls back as the card does: a missing percentage reads 0% and leaves the bar at 0.
    cell: ({ nombre, porcentaje_avance }) => (
      <span className="flex w-full flex-col gap-1">
        <span className="tabular-nums">{porcentaje_avance || 0}%</span>
        <ProgressBar value={porcentaje_avance || 0} label={`Avance de ${nombre}`} className="h-1" />
      </span>
    ),
  },
  {
    key: 'responsable',
    header: 'Responsable',
    // The email is shown only as a tooltip. This is the one column without a width of its own.
    cell: ({ responsable }) =>
      responsable ? (
        <span className="flex min-w-0 items-center gap-2" title={responsable.email}>
          <Avatar name={responsable.name} src={responsable.foto_perfil_url} className="size-7" />
          <span className="line-clamp-2">{responsable.name}</span>
        </span>
      ) : (
        <span className="text-muted-foreground">Sin asignar</span>
      ),
  },
  {
    key: 'fin',
    header: 'Fin estimado',
    width: '9.5rem',
    // The triangle needs a date beside it: an overdue row without one shows just '-', whereas the
    // card's badge looks at esta_vencido alone. The icon has an aria-label because no text here
    // says that the project is overdue.
    cell: ({ fecha_fin_estimada, esta_vencido }) =>
      fecha_fin_estimada ? (
        <span className="flex items-center gap-1.5 whitespace-nowrap">
          <CalendarDays className="size-4 shrink-0 text-muted-foreground" aria-hidden />
          {formatDay(fecha_fin_estimada)}
          {esta_vencido && <TriangleAlert className="size-4 shrink-0 text-error-ink" aria-label="Vencido" />}
        </span>
      ) : (
        '-'
      ),
  },
  {
    key: 'acciones',
    header: '',
    hasButtons: true,
    width: '8rem',
    phone: 'line',
    // The && passes a missing onDelete on as undefined; wrapping it regardless would give a button
    // that fails when clicked. When it exists, the arrow function binds this row to it. edit is
    // likewise undefined unless the row has canEdit, while the link to the detail page is there
    // for every row.
    cell: row => (
      <span className="flex justify-end">
        <ButtonLink
          variant="ghost"
          size="icon"
          href={route('proyectos.show', row.id)}
          aria-label={`Ver ${row.nombre}`}
          title="Ver detalle"
        >
          <Eye />
        </ButtonLink>
        <EditAndDeleteIcons
          of={row.nombre}
          edit={row.canEdit ? route('proyectos.edit', row.id) : undefined}
          onDelete={onDelete && (() => onDelete(row))}
          disabled={!isOnline}
        />
      </span>
    ),
  },
]
