/*
 * Creates a work schedule or edits an existing one with the same fields; whether `horario` is
 * given decides the title, the button, the verb and the route. The starting values go into the
 * write form, each control puts its change back there, and errors return under the name of their
 * field. The hours shown in the middle are worked out from the current fields on every render, so
 * they follow the typing before anything is saved.
 */
import { Head } from '@inertiajs/react'
import { Clock } from 'lucide-react'
import { computeScheduleHours, WORKING_WEEK, type WorkScheduleRecord } from '@/hr/model/schedules'
import { WeekdaysField } from '@/hr/schedules/WeekdaysField'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Field, Input, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * A new schedule starts with the usual working week, switched on and with a break of 60 minutes.
 * An existing one without a break gets an empty text instead, so that opening and saving it does
 * not add an hour nobody entered. A stored 0 stays "0", because `??` passes over null and
 * undefined only.
 */
const fieldsOf = (schedule?: WorkScheduleRecord) => ({
  nombre: schedule?.nombre ?? '',
  hora_entrada: schedule?.hora_entrada ?? '',
  hora_salida: schedule?.hora_salida ?? '',
  duracion_colacion_minutos: String(schedule?.duracion_colacion_minutos ?? (schedule ? '' : 60)),
  dias_laborales: schedule?.dias_laborales ?? WORKING_WEEK,
  es_rotativo: schedule?.es_rotativo ?? false,
  es_nocturno: schedule?.es_nocturno ?? false,
  activo: schedule?.activo ?? true,
  descripcion: schedule?.descripcion ?? '',
})

/**
 * Without `horario` the form is for a new schedule.
 */
export function ScheduleForm({ horario }: { horario?: WorkScheduleRecord }) {
  // The id ties the form to its schedule and is undefined for a new one. Both clock times and the
  // break are declared as one group, since the length of a day depends on all three.
  const form = useWriteForm(() => fieldsOf(horario), {
    of: horario?.id,
    together: [['hora_entrada', 'hora_salida', 'duracion_colacion_minutos']],
    isEdit: horario !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  // Only the number of days goes in, so Monday to Friday gives the same week as any other five
  // days. The times are passed as they stand in the form, which on a new one means still empty.
  // The three results are for reading and are no fields of the form.
  const hours = computeScheduleHours(fields, fields.dias_laborales.length)
  const list = route('rrhh.horarios.index')
  const title = horario ? 'Editar Horario' : 'Nuevo Horario'
  // Editing needs the id in the address, while a new schedule has none yet and goes to the
  // collection.
  const submit = () =>
    horario
      ? send('PUT', route('rrhh.horarios.update', horario.id))
      : send('POST', route('rrhh.horarios.store'))
  // One name serves three ends: `time('hora_entrada', ...)` reads that field, shows its error and
  // writes the change back under the same key. The narrow type of `name` keeps out fields that
  // hold no clock time.
  const time = (name: 'hora_entrada' | 'hora_salida', label: string) => (
    <Field label={label} required error={errors[name]}>
      <Input type="time" value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
    </Field>
  )
  // The same idea for the yes-or-no fields. The description matters here, because the short labels
  // do not tell what switching one on brings about.
  const flag = (name: 'es_rotativo' | 'es_nocturno' | 'activo', label: string, description: string) => (
    <SwitchField
      label={label}
      description={description}
      error={errors[name]}
      checked={fields[name]}
      onCheckedChange={checked => change({ [name]: checked })}
    />
  )
  // `list` is used twice, for the way back in the header and for the cancel link, so both leave to
  // the same page.
  return (
    <AppLayout header={<PageHeader title={title} icon={<Clock />} actions={[backAction(list)]} />}>
      <Head title={`${title} - RRHH`} />
      <FormCard
        waiting={form.waiting}
        title="Horario de trabajo"
        draft={form.draft}
        onSubmit={() => void submit()}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={horario ? 'Guardar cambios' : 'Crear horario'}
            busy={busy}
          />
        }
      >
        <Field label="Nombre" required error={errors.nombre}>
          <Input
            value={fields.nombre}
            placeholder="Oficina, Terreno..."
            onChange={event => change({ nombre: event.target.value })}
          />
        </Field>
        <div className="grid grid-cols-2 gap-4 phone:grid-cols-3">
          {time('hora_entrada', 'Entrada')}
          {time('hora_salida', 'Salida')}
          <Field label="Colación (min)" error={errors.duracion_colacion_minutos}>
            <Input
              inputMode="numeric"
              value={fields.duracion_colacion_minutos}
              onChange={event => change({ duracion_colacion_minutos: event.target.value })}
            />
          </Field>
        </div>
        <WeekdaysField
          label="Días laborales"
          value={fields.dias_laborales}
          error={errors.dias_laborales}
          onChange={dias_laborales => change({ dias_laborales })}
        />
        <output className="grid grid-cols-3 gap-2 rounded-md bg-muted p-3 text-center">
          {(
            [
              ['Horas al día', hours.diarias],
              ['Sin colación', hours.netas],
              ['A la semana', hours.semanales],
            ] as const
          ).map(([label, figure]) => (
            <span key={label}>
              <span className="block font-semibold text-xl tabular-nums">{figure}</span>
              <span className="text-muted-foreground text-xs">{label}</span>
            </span>
          ))}
        </output>
        {flag('es_nocturno', 'Nocturno', 'Termina después de medianoche')}
        {flag('es_rotativo', 'Rotativo', 'Los días cambian de semana en semana')}
        {flag('activo', 'Activo', 'Se ofrece en las fichas y se cuentan sus ausencias')}
        <Field label="Notas" error={errors.descripcion}>
          <Textarea
            value={fields.descripcion}
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
      </FormCard>
    </AppLayout>
  )
}
