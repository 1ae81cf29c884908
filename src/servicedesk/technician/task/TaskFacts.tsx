/*
 * Draws a card with a field task's kind, planned time and instructions, leaving the wording of the
 * time to taskTime and the layout of each row to InfoRow.
 */
import { CalendarClock, NotebookText, Wrench } from 'lucide-react'
import { type FieldTaskRecord, taskKinds } from '@/servicedesk/model/fieldTask'
import { InfoRow } from '@/servicedesk/technician/task/InfoRow'
import { taskTime } from '@/servicedesk/technician/task/taskTime'
import { Card } from '@/ui/Card'

/** What a supervisor wants done at the merchant's. */
export function TaskFacts({ tarea }: { tarea: FieldTaskRecord }) {
  // The title falls back to the record's id when numero_tarea is null or undefined. An empty
  // subtype is passed on as it is, without a lookup in taskKinds.
  const { numero_tarea, subtipo, descripcion } = tarea
  return (
    <Card title={`Tarea #${numero_tarea ?? tarea.id}`} className="flex flex-col gap-3">
      <InfoRow icon={<Wrench />} label="Tipo de tarea" value={subtipo && taskKinds.label(subtipo)} />
      <InfoRow icon={<CalendarClock />} label="Día y hora" value={taskTime(tarea)} />
      <InfoRow icon={<NotebookText />} label="Instrucciones" value={descripcion} />
    </Card>
  )
}
