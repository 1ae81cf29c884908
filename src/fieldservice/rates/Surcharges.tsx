/*
 * Lists the surcharges of a rate, deletes them one by one or several at a time, and adds new ones
 * through a dialog. Surcharges and base prices share the rate's precios, so isSurcharge picks out
 * the rows here and surchargeRow marks new ones as not being a base price. The table is drawn from
 * the rate that is passed in, with no copy kept; local state covers the ticked rows, the running
 * delete and whether the dialog is open. In the dialog, the chosen kind decides which fields
 * appear and which row is built from them.
 */
import clsx from 'clsx'
import { BadgePercent, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { type FieldServiceRate, isSurcharge, type RatePriceRow, rateMoney } from '@/fieldservice/model/rates'
import { counted } from '@/lib/format'
import { useSelection } from '@/lib/useSelection'
import { useTenantId } from '@/lib/useTenantId'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { AmountInput } from '@/ui/AmountInput'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { moreBeside } from '@/ui/moreBeside'

type SurchargesProps = { rate: FieldServiceRate; mayWrite: boolean }

/**
 * The kind isn't stored as one value but read from the column that is filled, the reverse of what
 * surchargeRow writes. The checks go from top to bottom, so a row with a minimum number of
 * equipment counts as such even if it also has a horario. A row that fits none is shown as 'Otro'.
 */
function KindBadge({ row }: { row: RatePriceRow }) {
  if (row.cantidad_equipos_min) return <Badge tone="info">Equipos Extra</Badge>
  if (row.horario === 'fuera_horario') return <Badge tone="warning">Fuera Horario</Badge>
  if (row.sla_resultado === 'vencido') return <Badge tone="error">SLA Vencido</Badge>
  return <Badge>Otro</Badge>
}

export function Surcharges({ rate, mayWrite }: SurchargesProps) {
  const empresa = useTenantId()
  const rows = rate.precios.filter(isSurcharge)
  const selection = useSelection()
  // Ticked ids are narrowed to the rows on show. An id that is still ticked after its row is gone
  // is neither counted nor sent.
  const ids = rows.map(({ id }) => id).filter(selection.has)
  // One busy flag serves the single and the bulk delete, so while either runs the buttons of both
  // are disabled.
  const { busy, run } = useBusy()
  // The dialog is mounted just while this is true, so its component starts afresh each time.
  const [isAdding, setAdding] = useState(false)
  // Deletes a single row, named in the address by its id, so the body is empty. The ticks aren't
  // touched.
  const remove = async (row: RatePriceRow) => {
    if (!confirm('¿Eliminar este recargo?')) return
    const address = route('fieldservice.tarifas.precios.destroy', { empresa, precio: row.id })
    await run(() => write('DELETE', address, {}, { preserveScroll: true }))
  }
  // Sends the ids counted in the question, as both come from the same render.
  const removeChosen = async () => {
    if (!(await ask({ title: `¿Eliminar ${counted(ids.length, 'recargo')}?`, variant: 'destructive' })))
      return
    const address = route('fieldservice.tarifas.precios.bulk-destroy', empresa)
    await run(async () => {
      // The ticks are cleared after success alone; if the write fails they stay, and the user can
      // try again without choosing anew.
      if (isDone(await write('POST', address, { ids }, { preserveScroll: true }))) selection.clear()
    })
  }
  // Also drives the checkbox in the table head: with 3 rows, 2 chosen shows it mixed and 3 shows
  // it checked. With no rows at all the table isn't drawn, so 0 of 0 never appears as checked.
  const chosen = ids.length
  return (
    <section
      aria-label={`Recargos: ${rate.nombre}`}
      className="flex flex-col gap-3 border-border border-t pt-4"
    >
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h4 className="font-semibold">Recargos</h4>
        {mayWrite && rows.length > 0 && (
          <span className="flex gap-2">
            {chosen > 0 && (
              <Button variant="destructive" size="small" disabled={busy} onClick={() => void removeChosen()}>
                <Trash2 /> Eliminar {chosen}
              </Button>
            )}
            <Button variant="outline" size="small" onClick={() => setAdding(true)}>
              <Plus /> Agregar Recargo
            </Button>
          </span>
        )}
      </header>
      {rows.length === 0 ? (
        <div className="flex flex-col items-center gap-1.5 py-4 text-center">
          <BadgePercent className="size-6 text-muted-foreground" aria-hidden />
          <p className="font-medium">No hay recargos configurados</p>
          <p className="text-muted-foreground">Agrega recargos por equipos extra, fuera de horario, etc.</p>
          {mayWrite && (
            <Button variant="outline" onClick={() => setAdding(true)}>
              Agregar Primer Recargo
            </Button>
          )}
        </div>
      ) : (
        <div ref={moreBeside} className="overflow-x-auto">
          <table className="w-full max-phone:block [&_td]:py-2 [&_td]:pr-3 [&_th]:pr-3 [&_th]:pb-2 [&_th]:text-left">
            <thead className="border-border border-b text-muted-foreground text-sm max-phone:block">
              <tr>
                {mayWrite && (
                  <th className="w-8">
                    <Checkbox
                      aria-label="Seleccionar todos los recargos"
                      checked={chosen === rows.length}
                      mixed={chosen > 0 && chosen < rows.length}
                      onCheckedChange={isAll =>
                        selection.setAll(
                          rows.map(({ id }) => id),
                          isAll,
                        )
                      }
                    />
                  </th>
                )}
                <th>Tipo</th>
                <th className="max-phone:hidden">Descripción</th>
                <th className="max-phone:hidden">Monto</th>
                <th className="max-phone:hidden">Acciones</th>
              </tr>
            </thead>
            <tbody className="divide-y divide-border max-phone:block">
              {rows.map(row => (
                <tr
                  key={row.id}
                  className={clsx(
                    'max-phone:flex max-phone:flex-wrap max-phone:items-center',
                    selection.has(row.id) && 'bg-info-soft',
                  )}
                >
                  {mayWrite && (
                    <td>
                      <Checkbox
                        aria-label={`Seleccionar recargo ${row.id}`}
                        checked={selection.has(row.id)}
                        onCheckedChange={() => selection.toggle(row.id)}
                      />
                    </td>
                  )}
                  <td>
                    <KindBadge row={row} />
                  </td>
                  <td className="max-phone:order-last max-phone:basis-full max-phone:pt-0!">
                    {row.descripcion || '-'}
                  </td>
                  <td className="tabular-nums max-phone:ml-auto">+{rateMoney(row.monto, rate.moneda)}</td>
                  <td>
                    {mayWrite && (
                      <Button
                        variant="ghost"
                        size="icon"
                        disabled={busy}
                        aria-label={`Eliminar el recargo ${row.descripcion || row.id}`}
                        onClick={() => void remove(row)}
                      >
                        <Trash2 className="text-error-ink" />
                      </Button>
                    )}
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      )}
      {isAdding && <SurchargeDialog rate={rate} onClose={() => setAdding(false)} />}
    </section>
  )
}

/**
 * These values are compared as plain strings in surchargeRow and in the dialog, so a new kind has
 * to be added in all three places.
 */
const KINDS = [
  { value: 'equipos_extra', label: 'Equipos Extra' },
  { value: 'fuera_horario', label: 'Fuera de Horario' },
  { value: 'sla_vencido', label: 'SLA Vencido' },
]

/**
 * Each kind has an amount of its own, so switching between kinds doesn't carry a figure from one
 * to another, and the one typed earlier is still there on return. The number of included equipment
 * is text, because it feeds an input.
 */
const startOf = () => ({
  tipo_recargo: 'equipos_extra',
  cantidad_equipos_base: '5',
  monto_por_equipo_extra: '',
  monto_fuera_horario: '',
  monto_sla_vencido: '',
  descripcion: '',
})

/** The row that a kind of surcharge makes. */
export function surchargeRow(fields: ReturnType<typeof startOf>) {
  // The kinds with a fixed amount are picked out first, and any other value falls through to the
  // charge per equipment. Amounts stay strings, and those of the kinds not chosen are left out of
  // the result.
  const { tipo_recargo: kind, descripcion } = fields
  // Shared by the two kinds that charge once, whatever the number of equipment.
  const fixed = { es_precio_base: false, tipo_cobro: 'fijo' }
  // The horario written here is what KindBadge later recognises. A description that was typed
  // wins; a blank one gets the standard text.
  if (kind === 'fuera_horario')
    return {
      ...fixed,
      horario: 'fuera_horario',
      monto: fields.monto_fuera_horario,
      descripcion: descripcion || 'Recargo por atención fuera de horario',
    }
  // Told apart by sla_resultado in place of horario; the rest is built the same way.
  if (kind === 'sla_vencido')
    return {
      ...fixed,
      sla_resultado: 'vencido',
      monto: fields.monto_sla_vencido,
      descripcion: descripcion || 'Ajuste por SLA vencido',
    }
  // So many are included: the next one is charged.
  const from = (Number.parseInt(fields.cantidad_equipos_base, 10) || 0) + 1
  // With '5' included, from is 6 and the standard description ends in 'a partir del 6'. A blank
  // field parses to NaN, which becomes 0, so the charge starts at the first equipment, just as
  // with '0'.
  return {
    es_precio_base: false,
    tipo_cobro: 'por_equipo',
    cantidad_equipos_min: from,
    monto: fields.monto_por_equipo_extra,
    descripcion: descripcion || `Recargo por equipo adicional a partir del ${from}`,
  }
}

/**
 * Holds the fields of all kinds at once and leaves it to surchargeRow to pick the ones that count,
 * so submit needs no case of its own for each kind.
 */
function SurchargeDialog({ rate, onClose }: { rate: FieldServiceRate; onClose: () => void }) {
  const empresa = useTenantId()
  const form = useWriteForm(startOf, { of: rate.id, isEdit: true })
  const { fields, errors, change, send, busy } = form
  const submit = async () => {
    // The form's field names differ from those of the row, so the body is built here from the
    // converted row plus the rate's id.
    const outcome = await send('POST', route('fieldservice.tarifas.precios.store', empresa), {
      preserveScroll: true,
      data: { tarifa_id: rate.id, ...surchargeRow(fields) },
    })
    // Otherwise the dialog stays open with the fields as they are.
    if (isDone(outcome)) onClose()
  }
  // Whatever the field is called in the form, it is sent as monto, so its error is looked up under
  // monto too. That can't mix up the kinds, as one amount is drawn at a time.
  const amount = (
    name: 'monto_por_equipo_extra' | 'monto_fuera_horario' | 'monto_sla_vencido',
    label: string,
  ) => (
    <Field label={label} required error={(errors as Record<string, string>).monto}>
      <AmountInput required value={fields[name]} onValueChange={value => change({ [name]: value })} />
    </Field>
  )
  // Changing the kind swaps the inputs without emptying them. The error for the included equipment
  // is read from cantidad_equipos_min, the name under which the number is sent, and not from the
  // name of the input.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title="Agregar Recargo"
      description={rate.nombre}
      submitText="Guardar Recargo"
      busyText="Guardando..."
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Tipo de Recargo">
        <NativeSelect
          value={fields.tipo_recargo}
          options={KINDS}
          onChange={event => change({ tipo_recargo: event.target.value })}
        />
      </Field>
      {fields.tipo_recargo === 'equipos_extra' && (
        <>
          <Field
            label="Equipos incluidos"
            required
            hint="Se cobra desde el siguiente"
            error={(errors as Record<string, string>).cantidad_equipos_min}
          >
            <Input
              type="number"
              required
              min={0}
              step={1}
              value={fields.cantidad_equipos_base}
              onChange={event => change({ cantidad_equipos_base: event.target.value })}
            />
          </Field>
          {amount('monto_por_equipo_extra', 'Monto por equipo extra')}
        </>
      )}
      {fields.tipo_recargo === 'fuera_horario' && amount('monto_fuera_horario', 'Monto fuera de horario')}
      {fields.tipo_recargo === 'sla_vencido' && amount('monto_sla_vencido', 'Monto del ajuste')}
      <Field label="Descripción" error={errors.descripcion}>
        <Input value={fields.descripcion} onChange={event => change({ descripcion: event.target.value })} />
      </Field>
    </FormDialog>
  )
}
