/*
 * Shows the week of a site as a read-only list and as an editor that posts all its rows at once.
 * The editor keeps the rows in its own state and uses useWriteForm for sending, for the busy flag
 * and for the errors. A row's index ties together the state, the posted array and the error keys,
 * so the rows must not be sorted or filtered on the way. The first change raises isTyped, and a
 * save that is done lowers it again.
 */
import { useState } from 'react'
import type { WeekDay } from '@/fieldservice/model/sites'
import { isDone } from '@/shell/forms/judgedWrite'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Input } from '@/ui/Field'

/** When a site is open, Monday to Sunday. */
export const WeekTable = ({ week }: { week: readonly WeekDay[] }) => (
  <dl className="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1.5">
    {week.map(({ dia_semana, nombre, hora_apertura, hora_cierre, cerrado, notas }) => (
      <div key={dia_semana} className="contents">
        <dt className="text-muted-foreground">{nombre}</dt>
        <dd className="tabular-nums">
          {cerrado || !hora_apertura ? 'Cerrado' : `${hora_apertura} – ${hora_cierre}`}
          {notas && <span className="text-muted-foreground text-sm"> · {notas}</span>}
        </dd>
      </div>
    ))}
  </dl>
)

/** The seven rows as they are edited; what the page receives later doesn't take their place. */
export function WeekEditor({ week, address }: { week: readonly WeekDay[]; address: string }) {
  // useState reads week on the first render alone. A caller that switches to another site has to
  // give the editor a new key, or the rows of the former site stay.
  const [days, setDays] = useState(week)
  // True from the first change until a save is done. It records that something was typed, not that
  // the rows differ: typing the old value back leaves it true.
  const [isTyped, setTyped] = useState(false)
  // horarios stays empty here, since the real rows are handed to send as data in save.
  const form = useWriteForm({ horarios: [] as never[] })
  useLeaveQuestion(isTyped, 'Los horarios que cambiaste se perderán.')
  const set = (index: number, changes: Partial<WeekDay>) => {
    setTyped(true)
    // The updater form works on the latest rows, so two changes before the next render are both
    // kept.
    setDays(now => now.map((one, at) => (at === index ? { ...one, ...changes } : one)))
  }
  const save = async () => {
    // nombre is dropped, and the times of a closed day and empty notes become null. The rows in
    // days keep their typed times, so a day that is opened again still shows them.
    const horarios = days.map(({ nombre: _, notas, ...row }) => ({
      ...row,
      hora_apertura: row.cerrado ? null : row.hora_apertura,
      hora_cierre: row.cerrado ? null : row.hora_cierre,
      notas: notas || null,
    }))
    // After a failed save isTyped stays true, so the question on leaving still guards the typed
    // rows.
    if (isDone(await form.send('POST', address, { data: { horarios } }))) setTyped(false)
  }
  return (
    <div className="flex flex-col gap-3">
      <ul className="divide-y divide-border">
        {days.map((row, index) => {
          // Error keys follow the posted array: a bad opening time in the third row is looked up
          // as horarios.2.hora_apertura. The message for the opening time goes before the one for
          // the closing time, and a row shows one of them. The casts are there because the keys
          // are put together at run time.
          const complaint =
            form.errors[`horarios.${index}.hora_apertura` as never] ??
            form.errors[`horarios.${index}.hora_cierre` as never]
          return (
            <li
              key={row.dia_semana}
              className="grid grid-cols-2 items-center gap-2 py-2 phone:grid-cols-[6rem_7rem_7rem_7rem_minmax(0,1fr)]"
            >
              <b>{row.nombre}</b>
              <CheckboxField
                label="Cerrado"
                checked={row.cerrado}
                onCheckedChange={cerrado => set(index, { cerrado })}
              />
              <Input
                type="time"
                aria-label={`${row.nombre}: abre`}
                disabled={row.cerrado}
                value={row.hora_apertura}
                onChange={event => set(index, { hora_apertura: event.target.value })}
              />
              <Input
                type="time"
                aria-label={`${row.nombre}: cierra`}
                disabled={row.cerrado}
                value={row.hora_cierre}
                onChange={event => set(index, { hora_cierre: event.target.value })}
              />
              <Input
                aria-label={`${row.nombre}: notas`}
                className="max-phone:col-span-2"
                placeholder="Notas"
                value={row.notas}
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
      <Button className="self-start" disabled={form.busy} onClick={() => void save()}>
        {form.busy ? 'Guardando...' : 'Guardar Horarios'}
      </Button>
    </div>
  )
}
