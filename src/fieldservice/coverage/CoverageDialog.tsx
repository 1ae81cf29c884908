/*
 * Creates or edits the coverage of one technician: a region or one commune in it, with a priority
 * and, for field service, a service. Country, region and commune depend on each other: each choice
 * looks up the options of the next and clears what was chosen below it. All ids are text while
 * they sit in the selects, and `send` turns them into numbers or null. The dialog closes itself
 * only after a write that counts as done.
 */
import { MapPin } from 'lucide-react'
import type { CoverageChoices, TechnicianCoverageRecord } from '@/fieldservice/coverage/coverage'
import { useLookup } from '@/lib/useLookup'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * Fits regions, communes and services alike: the name comes in `nombre` or in `nombre_region`, and
 * `choices` takes the first that is there.
 */
type Place = { id: number; nombre?: string; nombre_region?: string }
type CoverageDialogProps = CoverageChoices & {
  /**
   * Null for a new coverage; a record makes this an edit.
   */
  cobertura: TechnicianCoverageRecord | null
  open: boolean
  onClose: () => void
}

/**
 * An empty choice means "all" and must go out as null, since `Number('')` would make it the id 0.
 * So '' gives null and '12' gives 12.
 */
const idOrNull = (text: string) => (text ? Number(text) : null)
/**
 * The way back, for the first values of the form: null, undefined and 0 all become the empty
 * choice.
 */
const asText = (id: number | null | undefined) => (id ? String(id) : '')
const choices = (places: readonly Place[]) =>
  places.map(({ id, nombre, nombre_region }) => ({
    value: String(id),
    label: nombre ?? nombre_region ?? '',
  }))

/** Which places a technician serves. It is made anew for each record. */
export function CoverageDialog(props: CoverageDialogProps) {
  const { cobertura, open, onClose, paises, tecnicos, servicios, isFieldService, routePrefix, routeParams } =
    props
  // A new coverage starts active and with priority 1. An existing priority of 0 is kept, because
  // `??` replaces only null and undefined. `pais` comes from the region of the record, as the list
  // of regions can't be looked up without it.
  const form = useWriteForm(
    {
      user_id: asText(cobertura?.user_id),
      servicio_id: asText(cobertura?.servicio_id),
      pais: asText(cobertura?.region?.id_pais),
      id_region: asText(cobertura?.id_region),
      id_comuna: asText(cobertura?.id_comuna),
      prioridad: String(cobertura?.prioridad ?? 1),
      activo: cobertura?.activo ?? true,
    },
    { of: cobertura?.id, isShown: open, isEdit: cobertura !== null },
  )
  const { fields, errors, change } = form
  // Without a country there is no address to ask. While an edited record waits for its regions,
  // the select shows an empty value but `fields.id_region` keeps the id, so the choice appears
  // once its option exists.
  const regions = useLookup<Place[]>(fields.pais ? route('regiones.by-pais', fields.pais) : null)
  // Hangs on the region in the form and not on the loaded list, so for an edited record both
  // lookups can run at the same time.
  const communes = useLookup<Place[]>(fields.id_region ? route('comunas.por-region', fields.id_region) : null)
  // TypeScript follows this constant back to `cobertura`, which is why `cobertura.id` needs no
  // further check in the branch for an edit.
  const isNew = cobertura === null

  // Counts on the submit button being disabled until technician and region are chosen; an empty
  // text would become the id 0 here.
  const send = async () => {
    // `pais` is left out, as it only narrows the regions. The priority is cut to a whole number:
    // '2.7' gives 2, while an empty or unreadable text gives 0.
    const data = {
      user_id: Number(fields.user_id),
      servicio_id: idOrNull(fields.servicio_id),
      id_region: Number(fields.id_region),
      id_comuna: idOrNull(fields.id_comuna),
      prioridad: Math.trunc(Number(fields.prioridad)) || 0,
      activo: fields.activo,
    }
    // The same data goes out for both kinds of write; only the method and the address differ
    // below.
    const options = { data, queuedAs: { title: 'Cobertura de técnico' } }
    const outcome = isNew
      ? await form.send('POST', route(`${routePrefix}.store`, routeParams), options)
      : await form.send('PUT', route(`${routePrefix}.update`, { ...routeParams, id: cobertura.id }), options)
    // After any other outcome the dialog stays open with what was entered, and the fields show
    // what `errors` holds for them.
    if (isDone(outcome)) onClose()
  }

  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          <MapPin className="size-4" aria-hidden />
          {isNew ? 'Nueva Cobertura de Técnico' : 'Editar Cobertura'}
        </span>
      }
      submitText={isNew ? 'Crear Cobertura' : 'Guardar Cambios'}
      busyText="Guardando..."
      busy={form.busy}
      disabled={!fields.user_id || !fields.id_region}
      onSubmit={() => void send()}
    >
      <Field label="Técnico" error={errors.user_id}>
        <NativeSelect
          placeholder="Seleccionar técnico"
          value={fields.user_id}
          options={tecnicos.map(({ id, name }) => ({ value: String(id), label: name }))}
          onChange={event => change({ user_id: event.target.value })}
        />
      </Field>
      {isFieldService && servicios.length > 0 && (
        <Field
          label="Servicio"
          hint="Si no seleccionas un servicio, la cobertura aplica a todos"
          error={errors.servicio_id}
        >
          <NativeSelect
            value={fields.servicio_id}
            options={[{ value: '', label: 'Todos los servicios' }, ...choices(servicios)]}
            onChange={event => change({ servicio_id: event.target.value })}
          />
        </Field>
      )}
      <hr className="border-border" />
      <Field label="País">
        <NativeSelect
          placeholder="Seleccionar país"
          value={fields.pais}
          options={paises.map(({ id, nombre_pais }) => ({ value: String(id), label: nombre_pais }))}
          onChange={event => change({ pais: event.target.value, id_region: '', id_comuna: '' })}
        />
      </Field>
      <Field label="Región" error={errors.id_region}>
        <NativeSelect
          key={fields.pais}
          disabled={!fields.pais || regions.loading}
          placeholder={
            !fields.pais
              ? 'Primero seleccione un país'
              : regions.loading
                ? 'Cargando regiones...'
                : 'Seleccionar región'
          }
          value={regions.data ? fields.id_region : ''}
          options={choices(regions.data ?? [])}
          onChange={event => change({ id_region: event.target.value, id_comuna: '' })}
        />
      </Field>
      <Field label="Comuna" hint="(vacío = cubre toda la región)" error={errors.id_comuna}>
        <NativeSelect
          key={fields.id_region}
          disabled={!fields.id_region || communes.loading}
          value={communes.data ? fields.id_comuna : ''}
          options={[
            {
              value: '',
              label: !fields.id_region
                ? 'Primero seleccione una región'
                : communes.loading
                  ? 'Cargando comunas...'
                  : 'Toda la región',
            },
            ...choices(communes.data ?? []),
          ]}
          onChange={event => change({ id_comuna: event.target.value })}
        />
      </Field>
      <hr className="border-border" />
      <Field label="Prioridad (menor = mayor prioridad)" error={errors.prioridad}>
        <Input
          type="number"
          min={0}
          max={100}
          value={fields.prioridad}
          onChange={event => change({ prioridad: event.target.value })}
        />
      </Field>
      <SwitchField label="Activo" checked={fields.activo} onCheckedChange={activo => change({ activo })} />
    </FormDialog>
  )
}
