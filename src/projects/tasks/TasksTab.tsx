/*
 * Shows a project's tasks as a board or a list and holds everything that opens over them. The
 * tasks come from the page's props; the board alone prefers an answer from its own address. Both
 * views share one bundle of handlers, which set either the open dialog or the id in the side
 * sheet, so a view never opens anything by itself. Dialogs hang on a single state value, the sheet
 * on another, and so a sheet can stay open under a dialog.
 */
import { FileUp, LayoutGrid, List, ListPlus, Plus } from 'lucide-react'
import { useState } from 'react'
import { assignableUsers } from '@/projects/model/assignable'
import type { ShownTask } from '@/projects/model/tasks'
import type { TabProps } from '@/projects/page/pageProps'
import { useTasksWithWaiting } from '@/projects/page/withWaiting'
import { BulkTasksDialog } from '@/projects/tasks/BulkTasksDialog'
import { ImportTasksDialog } from '@/projects/tasks/ImportTasksDialog'
import { LeftOutLines, useLeftOutLines } from '@/projects/tasks/LeftOutLines'
import { TaskBoard } from '@/projects/tasks/TaskBoard'
import { TaskDialog } from '@/projects/tasks/TaskDialog'
import { TaskList } from '@/projects/tasks/TaskList'
import { TaskSheet } from '@/projects/tasks/TaskSheet'
import { useWithPage } from '@/projects/tasks/useWithPage'
import { useBusy } from '@/shell/forms/useBusy'
import { useDeletion } from '@/shell/lists/useDeletion'
import { Button } from '@/ui/Button'
import { Loading } from '@/ui/Loading'
import { TabList } from '@/ui/Tabs'

/**
 * One value for all three dialogs, so two can't be open at once. `task` without a task means a new
 * one. The task dialog is mounted just while its kind is set, whereas the bulk and import dialogs
 * stay mounted and get `open`.
 */
type Dialog = { kind: 'task'; task?: ShownTask } | { kind: 'bulk' } | { kind: 'import' }

export function TasksTab(props: TabProps) {
  // The defaults stand in for lists that are undefined: spreading an undefined `miembros` into the
  // array below would throw.
  const { proyecto, tareas = [], hitos = [], miembros = [], invitados = [], anteriores = [], openTab } = props
  const { canManage, canWork } = props
  const [view, setView] = useState('kanban')
  const [dialog, setDialog] = useState<Dialog>()
  // The id, not the task: the sheet gets it together with the current `tareas`, so it needn't show
  // a copy from the moment of the click.
  const [shown, setShown] = useState<number>()
  const leftOut = useLeftOutLines(proyecto.id)
  const { run } = useBusy<void>()
  // `anteriores` join the members here, so the people handed to the views and dialogs are drawn
  // from both, besides the guests.
  const people = assignableUsers([...miembros, ...anteriores], invitados)
  const { remove } = useDeletion(
    { data: tareas },
    {
      address: id => route('proyectos.destroy-tarea', [proyecto.id, id]),
      question: ({ titulo }: ShownTask) => `¿Eliminar la tarea "${titulo}"?`,
      // Undefined leaves the question without a second sentence: 0 subtasks give none, 3 give the
      // warning.
      description: ({ subtareas_count }) =>
        subtareas_count > 0 ? 'También se eliminan sus subtareas y comentarios.' : undefined,
    },
  )
  const common = {
    project: proyecto.id,
    people,
    canManage,
    onView: ({ id }: ShownTask) => setShown(id),
    onEdit: (task: ShownTask) => setDialog({ kind: 'task', task }),
    onDelete: (task: ShownTask) => void run(() => remove(task)),
  }
  const close = () => setDialog(undefined)
  // Closes first, as the dialogs live in this tab and the milestones in another.
  const openMilestones = () => {
    close()
    openTab('hitos')
  }
  const dialogProps = { project: proyecto.id, hitos, people, onClose: close, openMilestones }
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <TabList
          value={view}
          onChange={setView}
          items={[
            { value: 'kanban', label: 'Tablero', icon: <LayoutGrid /> },
            { value: 'lista', label: 'Lista', icon: <List /> },
          ]}
        />
        {canManage && (
          <div className="flex gap-2">
            <Button variant="outline" onClick={() => setDialog({ kind: 'import' })}>
              <FileUp /> <span className="max-phone:sr-only">Importar</span>
            </Button>
            <Button variant="outline" onClick={() => setDialog({ kind: 'bulk' })}>
              <ListPlus /> <span className="max-phone:sr-only">Varias</span>
            </Button>
            <Button onClick={() => setDialog({ kind: 'task' })}>
              <Plus /> <span className="max-phone:sr-only">Nueva tarea</span>
            </Button>
          </div>
        )}
      </div>
      {leftOut.lines.length > 0 && <LeftOutLines lines={leftOut.lines} onClose={() => leftOut.keep([])} />}
      {view === 'kanban' ? (
        <LoadedBoard {...common} tareas={tareas} canMove={canWork} />
      ) : (
        <TaskList {...common} tasks={tareas} hitos={hitos} canWork={canWork} />
      )}
      {dialog?.kind === 'task' && <TaskDialog key={dialog.task?.id} {...dialogProps} task={dialog.task} />}
      <BulkTasksDialog {...dialogProps} open={dialog?.kind === 'bulk'} />
      <ImportTasksDialog {...dialogProps} open={dialog?.kind === 'import'} onLeftOut={leftOut.keep} />
      <TaskSheet
        project={proyecto.id}
        shown={shown}
        tasks={tareas}
        people={people}
        canWork={canWork}
        onEdit={canManage ? common.onEdit : undefined}
        onClose={() => setShown(undefined)}
      />
    </div>
  )
}

type LoadedBoardProps = Omit<Parameters<typeof TaskBoard>[0], 'tasks'> & { tareas: ShownTask[] }

/** The board asks for its own tasks, anew with each new page; without an answer it takes the page's. */
function LoadedBoard({ tareas, ...board }: LoadedBoardProps) {
  // While neither an answer nor an error is there, the page's tasks are drawn if it has some, and
  // the loading sign if it has none. After an error with no tasks the board is drawn empty instead
  // of loading for ever.
  const { data, error } = useWithPage<{ tareas?: ShownTask[] }>(route('proyectos.kanban', board.project))
  const tasks = useTasksWithWaiting(data?.tareas ?? tareas, board.project)
  if (!data && !error && tareas.length === 0) return <Loading />
  return <TaskBoard {...board} tasks={tasks} />
}
