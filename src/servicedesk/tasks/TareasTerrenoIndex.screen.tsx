/*
 * Lists the field tasks page by page, with filters, sorting, an export and the steps that a row
 * allows. The result of useServerList is shared by the filters, the table and the export, so the
 * export address is built from the same filter values as the list. A row's buttons merely note a
 * task in cancelled or assigned, and the dialogs at the end of the page are drawn from those two
 * states.
 */
import { Head } from '@inertiajs/react'
import { CircleX, Eye, FileSpreadsheet, UserPlus } from 'lucide-react'
import { useState } from 'react'
import type { PaginatedData } from '@/lib/page'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import type { StaffChoice } from '@/servicedesk/incidents/page/people'
import { type FieldTaskRecord, taskAddress } from '@/servicedesk/model/fieldTask'
import { AssignTaskDialog } from '@/servicedesk/tasks/AssignTaskDialog'
import { CancelTaskDialog } from '@/servicedesk/tasks/CancelTaskDialog'
import { exportAddress } from '@/servicedesk/tasks/exportAddress'
import { TaskFilters } from '@/servicedesk/tasks/TaskFilters'
import { taskColumns } from '@/servicedesk/tasks/taskColumns'
import { taskSteps } from '@/servicedesk/tasks/taskSteps'
import { AppLayout } from '@/shell/AppLayout'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Tooltip } from '@/ui/Tooltip'

type TareasTerrenoIndexProps = {
  tareas: PaginatedData<FieldTaskRecord>
  filters: Filters
  tecnicos: StaffChoice[]
  regiones: string[]
  comunas: string[]
}

/** Nothing tells the page when a download begins, in ms. */
const EXPORT_TAKES = 3000

/** The field work that supervisors made out of incidents. */
export default function TareasTerrenoIndex(props: TareasTerrenoIndexProps) {
  const { tareas, filters, tecnicos = [], regiones = [], comunas = [] } = props
  const address = route('qpl.terreno.tickets.index', { tareas: 1 })
  // Names tareas and filters as the props that follow the list. The choices for technicians,
  // regions and communes are not among them.
  const list = useServerList(address, filters, { only: ['tareas', 'filters'] })
  const queue = useQueuedRequests()
  const { isOnline } = useOnlineStatus()
  // A count and not a flag, because the button stays usable during an export. Clicks at 0 s and 2
  // s end at 3 s and 5 s: after the first timer the count is 1 and the label still reads
  // "Exportando...".
  const [exports, setExports] = useState(0)
  // Undefined until a first task is chosen, so no dialog is drawn before that. Closing keeps the
  // task and sets isOpen to false, which leaves the dialog mounted instead of tearing it out at
  // once.
  const [cancelled, setCancelled] = useState<{ task: number; isOpen: boolean }>()
  const [assigned, setAssigned] = useState<{ task: number; isOpen: boolean }>()
  const width = {
    hasRoom: useMediaQuery('(width >= 88rem)'),
    hasDay: useMediaQuery('(width >= 40rem)'),
  }

  // Both updates work from the latest count, so overlapping exports do not overwrite each other.
  // location.assign points the browser at the export address; the page stays in place when the
  // answer is a download.
  const exportAll = () => {
    setExports(count => count + 1)
    setTimeout(() => setExports(count => count - 1), EXPORT_TAKES)
    location.assign(exportAddress(list.value))
  }

  // The detail link is there for every task, while the other two buttons follow taskSteps, which
  // is given the queued requests too. The icons are hidden from screen readers, so aria-label has
  // to name both the step and the task, by its id where numero_tarea is missing.
  const actionsOf = (task: FieldTaskRecord) => {
    const { canAssign, canCancel, isWaiting } = taskSteps(task, queue)
    return (
      <div className="flex gap-0.5 phone:justify-end max-phone:-ml-3">
        {isWaiting && (
          <Badge tone="warning" className="self-center max-phone:ml-3">
            Por enviar
          </Badge>
        )}
        <Tooltip text="Ver detalle" delay={300}>
          <ButtonLink
            href={taskAddress(task.id)}
            variant="ghost"
            size="icon"
            aria-label={`Ver detalle: tarea ${task.numero_tarea ?? task.id}`}
          >
            <Eye aria-hidden />
          </ButtonLink>
        </Tooltip>
        {canAssign && (
          <Tooltip text="Asignar técnico" delay={300}>
            <Button
              variant="ghost"
              size="icon"
              className="text-info-ink"
              aria-label={`Asignar técnico: tarea ${task.numero_tarea ?? task.id}`}
              onClick={() => setAssigned({ task: task.id, isOpen: true })}
            >
              <UserPlus aria-hidden />
            </Button>
          </Tooltip>
        )}
        {canCancel && (
          <Tooltip text="Cancelar tarea" delay={300}>
            <Button
              variant="ghost"
              size="icon"
              className="text-error-ink"
              aria-label={`Cancelar tarea: tarea ${task.numero_tarea ?? task.id}`}
              onClick={() => setCancelled({ task: task.id, isOpen: true })}
            >
              <CircleX aria-hidden />
            </Button>
          </Tooltip>
        )}
      </div>
    )
  }

  // Each dialog is keyed by its task, so choosing another task mounts a fresh one. A close counts
  // for its own task alone: if task 7 reports its close once task 9 is open, the state of 9 stays
  // as it is.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Tareas de Terreno"
          badge={tareas.meta.total}
          actions={[
            {
              label: exports > 0 ? 'Exportando...' : 'Exportar',
              icon: <FileSpreadsheet />,
              variant: 'outline',
              disabled: !isOnline,
              onClick: exportAll,
            },
          ]}
        />
      }
    >
      <Head title="Tareas de Terreno" />
      <TaskFilters list={list} technicians={tecnicos} regions={regiones} communes={comunas} />
      <DataTable
        label="Tareas de terreno"
        rows={tareas.data}
        rowKey={task => task.id}
        columns={[
          ...taskColumns(width),
          { key: 'acciones', header: '', hasButtons: true, className: 'w-0', cell: actionsOf },
        ]}
        sort={list.sort}
        loading={list.loading}
        empty={
          <EmptyState
            title={list.isFiltered ? 'Ninguna tarea con estos filtros' : 'No hay tareas de terreno'}
            description={list.isFiltered ? undefined : 'Se crean desde la página de un incidente.'}
          />
        }
      />
      <Pagination data={tareas} />
      {cancelled && (
        <CancelTaskDialog
          key={`cancel ${cancelled.task}`}
          task={cancelled.task}
          open={cancelled.isOpen}
          onClose={() =>
            setCancelled(now => (now?.task === cancelled.task ? { ...now, isOpen: false } : now))
          }
        />
      )}
      {assigned && (
        <AssignTaskDialog
          key={assigned.task}
          task={assigned.task}
          open={assigned.isOpen}
          onClose={() => setAssigned(now => (now?.task === assigned.task ? { ...now, isOpen: false } : now))}
          technicians={tecnicos}
        />
      )}
    </AppLayout>
  )
}
