/*
 * Shows the form in which one role's GPS tracking setting is made or changed. useWriteForm is
 * given `start` and hands back the current fields, their errors and the functions that change and
 * send them; the controls read from `fields` and report through `change`, so no input keeps a
 * value of its own. Submitting sends by the method and URL that the caller put in `sends`. The
 * dialog is open for as long as it is mounted, so the caller has to unmount it when onClose is
 * called.
 */
import { type GpsFields, WEEK } from '@/fieldservice/maps/tracking/config'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import type { Words } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type GpsConfigDialogProps = {
  title: string
  submitText: string
  /**
   * Numbers and the role's id are text here, so a stored setting has to go through fieldsOf first,
   * while a new one can start from NEW_CONFIG.
   */
  start: GpsFields
  /** Which one is changed; none for a new one. */
  of?: number
  /**
   * The ids are numbers, but the chosen one is kept as the text that the select's change event
   * gives.
   */
  roles: { id: number; name: string }[]
  /** Where it goes, and what is said of it. */
  sends: { method: WriteMethod; url: string } & Pick<Words, 'loading' | 'success' | 'failed'>
  /**
   * Called without arguments both on dismissal and after a finished write, so the caller can't
   * tell the two apart.
   */
  onClose: () => void
}

/** Stays open with everything typed until the setting is stored. */
export function GpsConfigDialog(props: GpsConfigDialogProps) {
  const { title, submitText, start, of, roles, sends, onClose } = props
  const { fields, errors, change, send, busy, reset } = useWriteForm(start, { of })
  // For dismissal: the form is reset before the caller is told. A finished write calls onClose
  // directly instead.
  const close = () => {
    reset()
    onClose()
  }
  // Builds the props that the numeric inputs have in common. One name picks both the value shown
  // and the key that is changed, so the two can't drift apart. The step of "any" lets fractions
  // such as -33.4489 through the browser's own check, which otherwise expects whole steps.
  const text = (name: 'interval_minutes' | 'geofence_lat' | 'geofence_lng' | 'geofence_radius_meters') => ({
    type: 'number',
    step: 'any',
    value: fields[name],
    // The text is kept as it comes. An emptied input stays '' this way, whereas Number('') would
    // put a 0 into it while somebody is typing.
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })

  const submit = async () => {
    // Splits the address from the texts: `words` is left with loading, success and failed, which
    // go into the options below.
    const { method, url, ...words } = sends
    const outcome = await send(method, url, {
      ...words,
      preserveScroll: true,
      queuedAs: { title },
    })
    if (isDone(outcome)) onClose()
  }

  // The hours and the geofence inputs are mounted only while their switch is on. Their values live
  // in `fields`, so switching off and on again brings back what was typed.
  return (
    <FormDialog
      open
      onClose={close}
      title={title}
      submitText={submitText}
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Rol" required error={errors.role_id}>
        <NativeSelect
          value={fields.role_id}
          placeholder="Elegir rol"
          options={roles.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={event => change({ role_id: event.target.value })}
        />
      </Field>
      <SwitchField
        label="Seguimiento activo"
        checked={fields.enabled}
        onCheckedChange={enabled => change({ enabled })}
      />
      <Field label="Intervalo (minutos)" required error={errors.interval_minutes}>
        <Input {...text('interval_minutes')} min={1} />
      </Field>
      <fieldset className="flex flex-wrap gap-1.5">
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Días de trabajo</legend>
        {WEEK.map(({ day, name }) => {
          // Pressing a day takes it out or appends it, always in a new array. From [1, 2, 3],
          // pressing 3 gives [1, 2], and pressing Sunday gives [1, 2, 3, 0]: the list follows the
          // order of pressing, not that of the week.
          const isOn = fields.work_days.includes(day)
          return (
            <Button
              key={day}
              size="small"
              variant={isOn ? 'default' : 'outline'}
              aria-pressed={isOn}
              onClick={() =>
                change({
                  work_days: isOn ? fields.work_days.filter(one => one !== day) : [...fields.work_days, day],
                })
              }
            >
              {name}
            </Button>
          )
        })}
      </fieldset>
      <SwitchField
        label="Solo en horario de trabajo"
        checked={fields.work_hours_only}
        onCheckedChange={work_hours_only => change({ work_hours_only })}
      />
      {fields.work_hours_only && (
        <div className="grid grid-cols-2 gap-3">
          <Field label="Desde" error={errors.work_start}>
            <Input
              type="time"
              value={fields.work_start}
              onChange={event => change({ work_start: event.target.value })}
            />
          </Field>
          <Field label="Hasta" error={errors.work_end}>
            <Input
              type="time"
              value={fields.work_end}
              onChange={event => change({ work_end: event.target.value })}
            />
          </Field>
        </div>
      )}
      <SwitchField
        label="Geofence"
        description="Una zona alrededor de un punto, que se ve en el mapa de recorridos."
        checked={fields.geofence_enabled}
        onCheckedChange={geofence_enabled => change({ geofence_enabled })}
      />
      {fields.geofence_enabled && (
        <div className="grid grid-cols-3 items-start gap-3 max-phone:grid-cols-1">
          <Field label="Latitud" error={errors.geofence_lat}>
            <Input {...text('geofence_lat')} />
          </Field>
          <Field label="Longitud" error={errors.geofence_lng}>
            <Input {...text('geofence_lng')} />
          </Field>
          <Field label="Radio (m)" error={errors.geofence_radius_meters}>
            <Input {...text('geofence_radius_meters')} min={1} />
          </Field>
        </div>
      )}
    </FormDialog>
  )
}
