/*
 * Turns a block of text into many tasks that share one set of values. The titles are derived from
 * the text on each render, so the button's count and the request come from the same list. On
 * submit the dialog first looks for a missing field and focuses it; otherwise it posts one entry
 * per title, and after a finished write it clears the text and closes.
 */
import { useRef } from 'react'
import { counted } from '@/lib/format'
import { batchComplaint } from '@/projects/tasks/batchComplaint'
import { CommonTaskFields, type TaskChoices } from '@/projects/tasks/CommonTaskFields'
import { NeedsMilestone } from '@/projects/tasks/NeedsMilestone'
import { EMPTY_COMMON, focusField, missingField } from '@/projects/tasks/taskForm'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { Field, Textarea } from '@/ui/Field'

type BulkTasksDialogProps = TaskChoices & {
  project: number
  open: boolean
  onClose: () => void
  openMilestones: () => void
}

/**
 * Trimming comes before the filter, so a line of mere spaces is dropped too: "Medir\n   \n Tender
 * " gives 'Medir' and 'Tender'.
 */
const linesOf = (text: string) =>
  text
    .split('\n')
    .map(line => line.trim())
    .filter(Boolean)

/** One task for each line; what they share is chosen once, and stays for the next time. */
export function BulkTasksDialog(props: BulkTasksDialogProps) {
  const { project, open, onClose, openMilestones, hitos, people } = props
  const place = useRef<HTMLDivElement>(null)
  const form = useWriteForm({ texto: '', ...EMPTY_COMMON }, { of: `tareas ${project}`, isShown: open })
  const { fields, errors, change, busy } = form
  // Whatever is not texto is shared by the new tasks, so a field added to EMPTY_COMMON reaches
  // both the request and the reset below.
  const { texto, ...common } = fields
  const titles = linesOf(texto)
  const create = async () => {
    // The titles are checked first, as they stand at the top of the form; the shared fields get
    // their turn once there is at least one title.
    const missing = titles.length ? missingField(common) : 'texto'
    if (missing) return focusField(place.current, missing)
    const tareas = titles.map(titulo => ({ titulo, descripcion: '', ...common }))
    const outcome = await form.send('POST', route('proyectos.store-tarea-masivo', project), {
      data: { tareas },
      preserveScroll: true,
      queuedAs: {
        title: counted(tareas.length, 'tarea nueva', 'tareas nuevas'),
        href: route('proyectos.show', project),
      },
    })
    if (!isDone(outcome)) return
    // Clears the titles alone. This must stay behind the check above, or a failed write would lose
    // the typed text.
    form.reset({ texto: '', ...common })
    onClose()
  }
  const cannot = hitos.length === 0
  // Entries are counted from 0 in the errors and from 1 for the reader, so index 0 is named as 1.
  const complaint = batchComplaint(errors, index => index + 1)
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Crear varias tareas"
      description="Una tarea por línea, con los mismos datos para todas."
      submitText={titles.length ? `Crear ${counted(titles.length, 'tarea')}` : 'Crear tareas'}
      busyText="Creando..."
      busy={busy}
      disabled={cannot}
      checksItself
      onSubmit={() => void create()}
      className="phone:max-w-2xl"
    >
      {cannot ? (
        <NeedsMilestone onOpen={openMilestones} />
      ) : (
        <div ref={place} className="flex flex-col gap-4">
          {complaint && <Alert tone="error">{complaint}</Alert>}
          <div data-field="texto">
            <Field label="Títulos" required hint="Las líneas vacías no cuentan.">
              <Textarea
                rows={6}
                value={texto}
                placeholder={'Medir la señal\nTender el cable\nProbar con el cliente'}
                onChange={event => change({ texto: event.target.value })}
              />
            </Field>
          </div>
          <CommonTaskFields fields={common} change={change} hitos={hitos} people={people} />
        </div>
      )}
    </FormDialog>
  )
}
