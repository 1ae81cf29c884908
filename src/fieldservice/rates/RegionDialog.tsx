/*
 * Adds the base prices of one more region to a rate, for up to three zones in a single request.
 * The user picks a region that the rate has no base price for yet, fills in the zones that apply,
 * and submit turns each filled zone into a row. The order of those rows matters twice, since the
 * error of a row comes back under its position. The dialog closes itself once the write is done.
 */
import type { FieldServiceRate, Zone } from '@/fieldservice/model/rates'
import { isBasePrice } from '@/fieldservice/model/rates'
import type { Region } from '@/fieldservice/rates/FieldServiceTarifas.screen'
import { useTenantId } from '@/lib/useTenantId'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Field, NativeSelect } from '@/ui/Field'

type RegionDialogProps = {
  rate: FieldServiceRate
  countries: { id: number; nombre: string; codigo?: string | null }[]
  regions: readonly Region[]
  onClose: () => void
}

/**
 * The order here is the order of the inputs and also that of the rows sent.
 */
const ZONES: [zone: Zone, label: string][] = [
  ['cercana', 'Cercana'],
  ['lejana', 'Lejana'],
  ['extrema', 'Extrema'],
]

export function RegionDialog({ rate, countries, regions, onClose }: RegionDialogProps) {
  const empresa = useTenantId()
  // The name or the code is enough to match, as codigo may be null. The country select offers just
  // these matches.
  const chile = countries.filter(
    ({ nombre, codigo }) => nombre.toLowerCase().includes('chile') || codigo === 'CL',
  )
  // A sole match is chosen beforehand; with none or several, pais_id starts blank and the user has
  // to pick.
  const form = useWriteForm(
    () => ({
      pais_id: chile.length === 1 ? String(chile[0]!.id) : '',
      region_id: '',
      precio_cercana: '',
      precio_lejana: '',
      precio_extrema: '',
      pago_tecnico_cercana: '',
      pago_tecnico_lejana: '',
      pago_tecnico_extrema: '',
    }),
    { of: rate.id, isEdit: true },
  )
  const { fields, errors, change, send, busy } = form
  // A Set compares without converting, so region_id is made a number to match the numeric id of a
  // region. Surcharges among the prices don't count as known.
  const known = new Set(rate.precios.filter(isBasePrice).map(({ region_id }) => Number(region_id)))
  // A blank country lets the regions of all countries through. Changing the country empties
  // region_id too, otherwise a region that is no longer offered could stay chosen.
  const offered = regions.filter(
    ({ id, id_pais }) => !known.has(id) && (!fields.pais_id || String(id_pais) === fields.pais_id),
  )
  // A typed '0' counts as a price, a blank doesn't. Positions shift with the blanks: with lejana
  // and extrema filled, extrema is row 1 and its error is read from 'precios.1.monto'. A blank
  // zone gets position -1, for which no error is found.
  const priced = ZONES.filter(([zona]) => fields[`precio_${zona}`] !== '')
  /** The server counts the rows that were sent. */
  const errorOf = (zona: Zone, name: 'monto' | 'pago_tecnico') =>
    (errors as Record<string, string>)[`precios.${priced.findIndex(([one]) => one === zona)}.${name}`]
  const submit = async () => {
    if (!fields.region_id) return
    // The base price flag goes with each row, and a blank technician's pay is sent as null, not as
    // an empty string.
    const precios = priced.map(([zona]) => ({
      tarifa_id: rate.id,
      region_id: fields.region_id,
      zona,
      monto: fields[`precio_${zona}`],
      pago_tecnico: fields[`pago_tecnico_${zona}`] || null,
      es_precio_base: true,
    }))
    if (precios.length === 0) {
      alert('Debes ingresar al menos un precio')
      return
    }
    const address = route('fieldservice.tarifas.precios.store-bulk', empresa)
    // After any other outcome the dialog stays open with what was typed, so the user can correct
    // it and send again.
    if (isDone(await send('POST', address, { data: { precios }, preserveScroll: true }))) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title="Agregar Región"
      description={rate.nombre}
      submitText="Guardar Precios"
      busyText="Guardando..."
      busy={busy}
      disabled={!fields.region_id}
      onSubmit={() => void submit()}
    >
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="País">
          <NativeSelect
            value={fields.pais_id}
            placeholder="Elegir país"
            options={chile.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
            onChange={event => change({ pais_id: event.target.value, region_id: '' })}
          />
        </Field>
        <Field label="Región" required error={errors.region_id}>
          <NativeSelect
            value={fields.region_id}
            placeholder="Elegir región"
            options={offered.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
            onChange={event => change({ region_id: event.target.value })}
          />
        </Field>
      </div>
      {ZONES.map(([zona, label]) => (
        <div key={zona} className="grid grid-cols-2 gap-4">
          <Field label={`Precio zona ${label}`} error={errorOf(zona, 'monto')}>
            <AmountInput
              value={fields[`precio_${zona}`]}
              onValueChange={value => change({ [`precio_${zona}`]: value })}
            />
          </Field>
          <Field label="Pago técnico (CLP)" error={errorOf(zona, 'pago_tecnico')}>
            <AmountInput
              value={fields[`pago_tecnico_${zona}`]}
              onValueChange={value => change({ [`pago_tecnico_${zona}`]: value })}
            />
          </Field>
        </div>
      ))}
    </FormDialog>
  )
}
