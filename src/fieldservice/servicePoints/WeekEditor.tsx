/*
 * Edits the opening hours of a week, one row for a WeekDay, and posts all the rows in one request.
 * useWriteForm holds the typed values, the errors, the busy flag and an optional draft. A control
 * changes its row through set, by index, and sentWeek shapes the rows for sending. Errors are
 * looked up by the same index, so the rows must be drawn in the order in which they are sent.
 */
import type { WeekDay } from '@/fieldservice/model/sites'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { ListError } from '@/shell/forms/ListError'
import { lineErrors } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Input } from '@/ui/Field'

type WeekEditorProps = { week: WeekDay[]; address: string }

/**
 * Leaves out nombre, which is for display, and sends null for both times of a closed day and for
 * empty notes. A closed day holding 09:00, 18:00 and no notes goes out with three nulls. The
 * form's own rows are not touched: ticking Cerrado changes just that flag, so unticking it before
 * saving shows the typed times again.
 */
const sentWeek = ({ horarios }: { horarios: WeekDay[] }) => ({
  horarios: horarios.map(({ nombre: _, ...day }) => ({
    ...day,
    hora_apertura: day.cerrado ? null : day.hora_apertura,
    hora_cierre: day.cerrado ? null : day.hora_cierre,
    notas: day.notas || null,
  })),
})

/** The seven days as they are edited: what was typed stays when the page gets news. */
export function WeekEditor({ week, address }: WeekEditorProps) {
  const form = useWriteForm(() => ({ horarios: week }), { isEdit: true })
  const { fields, errors, change, send, busy, draft } = form
  // Starts from the rows that change passes in, not from fields, so two changes in a row build on
  // one another. The row at index is replaced by a copy and the other rows stay the same objects.
  const set = (index: number, changes: Partial<WeekDay>) =>
    change(({ horarios }) => ({
      horarios: horarios.map((day, at) => (at === index ? { ...day, ...changes } : day)),
    }))
  const save = () => send('POST', address, { data: sentWeek })
  return (
    <div className="flex flex-col gap-3">
      {draft && <DraftNotice {...draft} />}
      <ListError errors={errors} list="horarios" />
      <ul className="divide-y divide-border">
        {fields.horarios.map((day, index) => {
          // A row shows one message, the first that lineErrors has for it, whichever field it came
          // from. The empty object stands in for a row without errors, where complaint ends up
          // undefined.
          const [complaint] = Object.values(lineErrors(errors, 'horarios', index) ?? {})
          // One builder for both time inputs: name picks the value that is read and the key that
          // is written. For Lunes, time('hora_cierre', 'cierra') edits hora_cierre and is
          // announced as "Lunes: cierra".
          const time = (name: 'hora_apertura' | 'hora_cierre', what: string) => (
            <Input
              type="time"
              aria-label={`${day.nombre}: ${what}`}
              aria-invalid={complaint ? true : undefined}
              disabled={day.cerrado}
              value={day[name]}
              onChange={event => set(index, { [name]: event.target.value })}
            />
          )
          return (
            <li
              key={day.dia_semana}
              className="grid grid-cols-2 items-center gap-2 py-2 phone:grid-cols-[6rem_7rem_7rem_7rem_minmax(0,1fr)]"
            >
              <b>{day.nombre}</b>
              <CheckboxField
                label="Cerrado"
                checked={day.cerrado}
                onCheckedChange={cerrado => set(index, { cerrado })}
              />
              {time('hora_apertura', 'abre')}
              {time('hora_cierre', 'cierra')}
              <Input
                aria-label={`${day.nombre}: notas`}
                className="max-phone:col-span-2"
                placeholder="Notas"
                maxLength={255}
                value={day.notas}
                onChange={event => set(index, { notas: event.target.value })}
              />
              {complaint && (
                <p role="alert" className="col-span-full text-error-ink text-xs">
                  {complaint}
                </p>
              )}
            </li>
          )
        })}
      </ul>
      <Button className="self-start" disabled={busy} onClick={() => void save()}>
        {busy ? 'Guardando...' : 'Guardar Horarios'}
      </Button>
    </div>
  )
}
