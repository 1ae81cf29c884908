/*
 * Reads tasks from a CSV file, previews them and sends them in one request with a milestone and
 * people chosen for the whole file. useTaskFile turns the chosen file into rows, their line
 * numbers and the errors of lines that could not be used; the dialog adds the shared fields and
 * posts the result. Unusable lines do not block the rest: they are shown at once and, after a
 * finished write, handed to onLeftOut, so they outlive the dialog.
 */
import { Download } from 'lucide-react'
import { useRef, useState } from 'react'
import { readCsv } from '@/lib/csv'
import { counted } from '@/lib/format'
import { priorities } from '@/lib/priorities'
import { saveFile } from '@/lib/saveFile'
import { useTyped } from '@/offline/typed/useTyped'
import {
  failedRows,
  MOST_BYTES,
  readTaskRows,
  TASK_TEMPLATE,
  type TaskCsvRow,
  type TaskRows,
  wholeHours,
} from '@/projects/model/taskImport'
import { taskStates } from '@/projects/model/tasks'
import { batchComplaint } from '@/projects/tasks/batchComplaint'
import { MilestoneField, PeopleField, type TaskChoices } from '@/projects/tasks/CommonTaskFields'
import { NeedsMilestone } from '@/projects/tasks/NeedsMilestone'
import { focusField } from '@/projects/tasks/taskForm'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { useGrowingList } from '@/ui/pickers/useGrowingList'
import { StatusBadge } from '@/ui/StatusBadge'

type ImportTasksDialogProps = TaskChoices & {
  project: number
  open: boolean
  onClose: () => void
  openMilestones: () => void
  /** What the file held that became no task, once the rest was sent. */
  onLeftOut: (errors: string[]) => void
}

/**
 * Stands for no file, and is also what the preview falls back to while a new one is being read.
 * Shared at module level, so its arrays must not be changed in place.
 */
const NOTHING: TaskRows = { rows: [], lines: [], errors: [] }
const EMPTY = { asignados_ids: [] as number[], hito_id: '' }

const downloadTemplate = () =>
  saveFile(new Blob([TASK_TEMPLATE], { type: 'text/csv;charset=utf-8;' }), 'plantilla_tareas.csv')

/** Of several choices in a row only the last one fills the preview. */
function useTaskFile(project: number) {
  const [read, setRead] = useTyped('tareas por importar', NOTHING, project)
  // A ref rather than state, because a read that began earlier has to see the present choice after
  // its await, not the one from its own render.
  const newest = useRef<File>(undefined)
  const choose = async (file: File | undefined) => {
    newest.current = file
    // Emptied before the read starts, so the rows of the previous file cannot be sent under the
    // new one. With no file chosen this is the end of it.
    setRead(NOTHING)
    if (!file) return
    // The size is looked at first, so a file above the limit is not read at all. Both failures
    // arrive in the same shape as a normal result, and the dialog shows them like other errors.
    const found =
      file.size > MOST_BYTES
        ? failedRows('El archivo pesa más de 2 MB.')
        : await readCsv(file).then(readTaskRows, () => failedRows('No se pudo leer el archivo.'))
    // If A is chosen and then B, and A takes longer, newest holds B when A is done, and its rows
    // are dropped. A cancelled choice works likewise, as newest is then undefined.
    if (newest.current === file) setRead(found)
  }
  return { ...read, choose }
}

export function ImportTasksDialog(props: ImportTasksDialogProps) {
  const { project, open, onClose, openMilestones, onLeftOut, hitos, people } = props
  const place = useRef<HTMLDivElement>(null)
  const { rows, lines, errors: unread, choose } = useTaskFile(project)
  const form = useWriteForm(EMPTY, { of: `importar ${project}`, isShown: open })
  const { fields, errors, change, busy } = form
  /** What the server complains of; the next file is another one. */
  const [refused, setRefused] = useState<TaskCsvRow[]>()
  const send = async () => {
    // Names the first gap in the order file, milestone, people. A file whose lines all failed has
    // no rows and counts as a missing file.
    const missing = !rows.length
      ? 'archivo'
      : !fields.hito_id
        ? 'hito_id'
        : !fields.asignados_ids.length
          ? 'asignados_ids'
          : undefined
    if (missing) return focusField(place.current, missing)
    // The order of the spreads matters: the chosen milestone and people come after the row and win
    // over fields of the same name in it. The hours are taken out first and put back through
    // wholeHours, the same conversion the preview shows.
    const tareas = rows.map(({ horas_estimadas, ...row }) => ({
      ...row,
      ...fields,
      horas_estimadas: wholeHours(horas_estimadas),
    }))
    const outcome = await form.send('POST', route('proyectos.store-tarea-masivo', project), {
      data: { tareas },
      preserveScroll: true,
      queuedAs: {
        title: `Importar ${counted(tareas.length, 'tarea')}`,
        href: route('proyectos.show', project),
      },
    })
    // Remembers which rows were turned down; the dialog stays open with file and fields as they
    // were.
    if (!isDone(outcome)) return setRefused(rows)
    form.reset(EMPTY)
    void choose(undefined)
    // Still the errors of the file just sent: unread belongs to this render, so emptying the file
    // one line earlier does not touch it. It is called with an empty list too, which lets the
    // receiver drop the lines of an earlier import.
    onLeftOut(unread)
    onClose()
  }
  const cannot = hitos.length === 0
  // Compared by identity: another file brings another array, so the old complaint vanishes
  // although errors may still hold it. An entry is named by its line in the file. With lines [2,
  // 5] index 1 becomes 5; without a line number it becomes 1 + 2 = 3, which leaves room for a
  // heading line.
  const complaint = refused === rows && batchComplaint(errors, index => lines[index] ?? index + 2)
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Importar tareas"
      description="Desde un archivo CSV con una tarea por línea."
      submitText={rows.length ? `Importar ${counted(rows.length, 'tarea')}` : 'Importar'}
      busyText="Importando..."
      busy={busy}
      disabled={cannot}
      checksItself
      onSubmit={() => void send()}
      className="phone:max-w-3xl"
      actions={
        <Button variant="ghost" className="phone:mr-auto" onClick={downloadTemplate}>
          <Download /> Plantilla
        </Button>
      }
    >
      {cannot ? (
        <NeedsMilestone onOpen={openMilestones} />
      ) : (
        <div ref={place} className="flex flex-col gap-4">
          {complaint && <Alert tone="error">{complaint}</Alert>}
          <div data-field="archivo">
            <Field label="Archivo CSV" required>
              <Input
                type="file"
                accept=".csv,text/csv"
                onChange={event => void choose(event.target.files?.[0])}
              />
            </Field>
          </div>
          {unread.length > 0 && <Alert tone="error">{unread.join(' | ')}</Alert>}
          {rows.length > 0 && <Preview rows={rows} />}
          <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
            <MilestoneField hitos={hitos} value={fields.hito_id} onChange={hito_id => change({ hito_id })} />
            <PeopleField
              people={people}
              value={fields.asignados_ids}
              onChange={asignados_ids => change({ asignados_ids })}
            />
          </div>
        </div>
      )}
    </FormDialog>
  )
}

/**
 * A single date appears without the arrow, and with neither the text is "sin fechas".
 */
const daysOf = ({ fecha_inicio, fecha_vencimiento }: TaskCsvRow) =>
  [fecha_inicio, fecha_vencimiento].filter(Boolean).join(' → ') || 'sin fechas'

/** Every row can be read before it is sent; long files are drawn as somebody scrolls. */
function Preview({ rows }: { rows: TaskCsvRow[] }) {
  // Just the first limit rows are drawn, and scrolling the list raises that number. Position
  // serves as the key, since rows have no id and two may share a title; that holds as long as the
  // preview does not reorder them.
  const { limit, onScroll } = useGrowingList()
  return (
    <ul
      aria-label="Tareas del archivo"
      onScroll={onScroll}
      className="max-h-64 overflow-y-auto rounded-sm border border-border"
    >
      {rows.slice(0, limit).map((row, index) => (
        <li key={index} className="flex flex-col gap-1 border-border border-b px-3 py-2 last:border-0">
          <span className="flex flex-wrap items-center gap-2">
            <span className="wrap-anywhere min-w-0 flex-1 font-medium">{row.titulo}</span>
            <StatusBadge of={taskStates} value={row.estado} />
            <StatusBadge of={priorities} value={row.prioridad} />
          </span>
          {row.descripcion && <span className="wrap-anywhere text-muted-foreground">{row.descripcion}</span>}
          <span className="text-muted-foreground text-xs">
            {daysOf(row)} · {wholeHours(row.horas_estimadas)} h
          </span>
        </li>
      ))}
    </ul>
  )
}
