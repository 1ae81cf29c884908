/*
 * Lists the whiteboards as cards with a preview, with filters above and a pager below. The filters
 * go to the server, which answers with the page of boards drawn here; nothing is filtered or
 * sorted on the spot. Each card's buttons go through one shared set of actions, so while one of
 * them runs they are disabled on all cards. The dialog for a new board is mounted throughout and
 * opened by a flag.
 */
import { Head } from '@inertiajs/react'
import { Archive, Brush, Clock, Copy, Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { dayOfMoment } from '@/projects/model/dates'
import type { WhiteboardRecord } from '@/projects/model/whiteboards'
import { NewWhiteboardDialog } from '@/projects/whiteboards/NewWhiteboardDialog'
import { useWhiteboardActions } from '@/projects/whiteboards/useWhiteboardActions'
import { WhiteboardPreview } from '@/projects/whiteboards/WhiteboardPreview'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/**
 * An absent permission counts as granted, for the list and for a single board: `canCreate`
 * defaults to true, and a card hides its buttons just when `canManage` is exactly false. A server
 * that means to withhold either has to send false.
 */
type WhiteboardListProps = {
  /** `canManage`: duplicates, archives and deletes it. */
  pizarrones: LinkedData<WhiteboardRecord & { canManage?: boolean }>
  canCreate?: boolean
  /**
   * Offered in the new board's dialog as the projects to choose from. If left out, it becomes an
   * empty list, and the field is still drawn, with "Sin proyecto" as its one choice.
   */
  proyectos?: { id: number; codigo: string; nombre: string }[]
  filters?: Filters
}

const STATES = [
  { value: 'activo', label: 'Activos' },
  { value: 'archivado', label: 'Archivados' },
]

/**
 * An empty page has two readings, told apart by `list.isFiltered`: with a filter on, nothing
 * matches; without one, there are no boards yet, and whoever may create gets a button for the
 * first.
 */
export default function WhiteboardList(props: WhiteboardListProps) {
  const { pizarrones, canCreate = true, proyectos = [], filters = {} } = props
  // Where the back button leads: to the projects' dashboard for those who may see it, otherwise to
  // the list of projects, so that nobody is sent to a page closed to them.
  const home = can(useUser(), 'ver dashboard proyectos') ? 'proyectos.dashboard' : 'proyectos.index'
  // Offline, the header wears a badge and its create button is disabled.
  const { isOnline } = useOnlineStatus()
  // Set from two places, the header's button and the one of the empty list; both open the same
  // dialog.
  const [isAdding, setAdding] = useState(false)
  // `only` names props of this page. Whoever renames `pizarrones` or `filters` in the props must
  // do so here as well, or the list would ask for something the page no longer reads.
  const list = useServerList(route('proyectos.pizarron.index'), filters, {
    only: ['pizarrones', 'filters'],
    wait: 500,
  })
  // The question is made from the board at hand, so it names what is about to go: for a board
  // called Ideas it begins with Se eliminará "Ideas". The same object also duplicates and
  // archives, and its `busy` covers all three.
  const actions = useWhiteboardActions(
    ({ nombre }) => `Se eliminará "${nombre}" permanentemente. Esta acción no se puede deshacer.`,
  )
  return (
    <AppLayout
      header={
        <PageHeader
          title="Pizarrón"
          subtitle="Pizarras colaborativas tipo whiteboard"
          icon={<Brush />}
          badge={isOnline ? null : <Badge tone="error">Sin conexión</Badge>}
          actions={[
            backAction(route(home)),
            ...(canCreate
              ? [
                  {
                    label: 'Nuevo Pizarrón',
                    icon: <Plus />,
                    onClick: () => setAdding(true),
                    disabled: !isOnline,
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title="Pizarrón - Proyectos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar pizarrones..." />
        <SelectFilter list={list} name="estado" all="Todos" options={STATES} />
      </ListFilters>
      {pizarrones.data.length === 0 && (
        <div className="card">
          {list.isFiltered ? (
            <EmptyState icon={Brush} title="Ningún pizarrón coincide" />
          ) : (
            <EmptyState
              icon={Brush}
              title="No hay pizarrones todavía"
              description="Crea tu primer pizarrón para empezar a dibujar ideas, diagramas y más"
              action={canCreate && <Button onClick={() => setAdding(true)}>Crear Pizarrón</Button>}
            />
          )}
        </div>
      )}
      <ul className="grid grid-cols-1 gap-4 sm:grid-cols-2 lg:grid-cols-3 2xl:grid-cols-4">
        {pizarrones.data.map(board => (
          <li key={board.id} className="card flex flex-col overflow-hidden">
            <WhiteboardPreview {...board} />
            <div className="flex flex-1 flex-col gap-2 p-3">
              <div className="flex items-start gap-2">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-semibold" title={board.nombre}>
                    {board.nombre}
                  </span>
                  {board.descripcion && (
                    <span className="block truncate text-muted-foreground">{board.descripcion}</span>
                  )}
                </span>
                {board.es_plantilla && <Badge tone="info">Plantilla</Badge>}
              </div>
              <p className="flex items-center gap-1.5 text-muted-foreground text-xs">
                <Clock className="size-3.5" aria-hidden /> {dayOfMoment(board.updated_at, '')}
                {board.proyecto && (
                  <Badge icon={null} className="ml-auto">
                    {board.proyecto.codigo}
                  </Badge>
                )}
              </p>
              {board.creador && (
                <p className="truncate text-muted-foreground text-xs">por {fullName(board.creador)}</p>
              )}
              {board.canManage !== false && (
                <div className="mt-auto flex gap-1 border-border border-t pt-2">
                  <IconButton
                    icon={<Copy />}
                    label="Duplicar"
                    of={board.nombre}
                    disabled={actions.busy}
                    onClick={() => void actions.duplicate(board)}
                  />
                  {board.estado === 'activo' && (
                    <IconButton
                      icon={<Archive />}
                      label="Archivar"
                      of={board.nombre}
                      disabled={actions.busy}
                      onClick={() => void actions.archive(board)}
                    />
                  )}
                  <IconButton
                    icon={<Trash2 />}
                    label="Eliminar"
                    of={board.nombre}
                    className="ml-auto text-error-ink"
                    disabled={actions.busy}
                    onClick={() => void actions.remove(board)}
                  />
                </div>
              )}
            </div>
          </li>
        ))}
      </ul>
      <LinkPager data={pizarrones} />
      <NewWhiteboardDialog
        open={isAdding}
        onClose={() => setAdding(false)}
        placeholder="Mi pizarrón de ideas"
        projects={proyectos}
      />
    </AppLayout>
  )
}

/**
 * Everything a Button takes, plus three of its own. `of` is the name of the thing acted upon.
 */
type IconButtonProps = Parameters<typeof Button>[0] & { icon: ReactNode; label: string; of: string }

/**
 * The cards repeat the same icons, so the spoken name adds the board's: "Duplicar Ideas" and
 * "Duplicar Bocetos" can be told apart, while the tooltip says just "Duplicar". `icon`, `label`
 * and `of` are taken out and don't reach the Button as props. `rest` comes last, so `disabled`,
 * `onClick` and `className` pass through, and a `variant` or `title` from the caller would win
 * over those set here.
 */
const IconButton = ({ icon, label, of, ...rest }: IconButtonProps) => (
  <Button variant="ghost" size="icon" aria-label={`${label} ${of}`} title={label} {...rest}>
    {icon}
  </Button>
)
