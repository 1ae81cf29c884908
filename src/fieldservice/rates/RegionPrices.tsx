/*
 * Shows the prices of a rate in one region, zone by zone, and lets a user who may write change
 * them in place or delete them all. The closed header sums up the priced zones; the open one draws
 * a PriceRow for each zone. A row swaps itself for a PriceEditor when the shared edited cell holds
 * its key, so no other row has to know about it. The editor writes one zone, then gives control
 * back to its row through onClose, which also hands the focus on.
 */
import { Check, ChevronRight, MapPin, Pencil, Trash2, X } from 'lucide-react'
import { type KeyboardEvent, memo, useEffect, useRef, useState } from 'react'
import { type FieldServiceRate, priceIn, rateMoney } from '@/fieldservice/model/rates'
import { useEditedCell } from '@/fieldservice/rates/editedCell'
import type { Region, ZoneOption } from '@/fieldservice/rates/FieldServiceTarifas.screen'
import { useTenantId } from '@/lib/useTenantId'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { AmountInput } from '@/ui/AmountInput'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field } from '@/ui/Field'

type RegionPricesProps = { rate: FieldServiceRate; region: Region; zones: ZoneOption[]; mayWrite: boolean }

/**
 * Both maps are read by the value of a zone, so a new zone needs an entry in each.
 */
const LETTERS = { cercana: 'C', lejana: 'L', extrema: 'E' }
const INKS = { cercana: 'text-success-ink', lejana: 'text-warning-ink', extrema: 'text-error-ink' }

/** The prices of one region. A closed one draws no table. */
export const RegionPrices = memo(function RegionPrices({ rate, region, zones, mayWrite }: RegionPricesProps) {
  const empresa = useTenantId()
  // Kept per region, so several can be open at once.
  const [isOpen, setOpen] = useState(false)
  const { busy, run } = useBusy()
  // Covers every zone of the region in one request, which names the rate and the region and no
  // single price. While it runs, busy disables the button, so a second click can't send it again.
  const remove = async () => {
    if (!confirm('¿Eliminar todos los precios de esta región?')) return
    const address = route('fieldservice.tarifas.precios.destroy-region', empresa)
    await run(() =>
      write('POST', address, { tarifa_id: rate.id, region_id: region.id }, { preserveScroll: true }),
    )
  }
  return (
    <div className="rounded-md border border-border">
      <div className="flex items-center gap-1 pr-1">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="flex min-h-11 min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-0.5 px-3 py-2 text-left"
        >
          <ChevronRight className={`size-4 transition-transform ${isOpen ? 'rotate-90' : ''}`} aria-hidden />
          <MapPin className="size-4 text-muted-foreground" aria-hidden />
          <b>{region.nombre}</b>
          {!isOpen &&
            zones.map(({ value }) => {
              // A zone without a price is left out of the summary. The test is on the price object
              // and not on its amount, so a zone priced at 0 still appears.
              const price = priceIn(rate, region.id, value)
              return (
                price && (
                  <span key={value} className={`text-sm tabular-nums ${INKS[value]}`}>
                    {LETTERS[value]}: {rateMoney(price.monto, rate.moneda)}
                  </span>
                )
              )
            })}
        </button>
        {mayWrite && (
          <Button
            variant="ghost"
            size="icon"
            disabled={busy}
            aria-label={`Eliminar los precios de ${region.nombre}`}
            onClick={() => void remove()}
          >
            <Trash2 className="text-error-ink" />
          </Button>
        )}
      </div>
      {isOpen && (
        <table className="w-full border-border border-t max-phone:block [&_td]:px-3 [&_td]:py-2 [&_th]:px-3 [&_th]:py-2 [&_th]:text-left">
          <thead className="text-muted-foreground text-sm max-phone:hidden">
            <tr>
              <th>Zona</th>
              <th>Precio Cliente</th>
              <th>Pago Técnico (CLP)</th>
              <th>Acciones</th>
            </tr>
          </thead>
          <tbody className="divide-y divide-border max-phone:block">
            {zones.map(zone => (
              <PriceRow key={zone.value} rate={rate} region={region.id} zone={zone} mayWrite={mayWrite} />
            ))}
          </tbody>
        </table>
      )}
    </div>
  )
})

/** A phone has room for two cells side by side: the zone with its buttons, and the two amounts below. */
const ROW = 'max-phone:grid max-phone:grid-cols-2 max-phone:items-center'
/**
 * On a phone the zone and the buttons both move to the front and keep their order between them, so
 * they fill the first line of the two-column grid and the amounts fall into the second.
 */
const BUTTONS = 'max-phone:order-first max-phone:justify-self-end max-phone:py-0!'
const ZONE = 'max-phone:order-first'

type PriceRowProps = { rate: FieldServiceRate; region: number; zone: ZoneOption; mayWrite: boolean }

/**
 * Stays mounted while its editor is shown, which is why the focus mark below outlives the edit.
 * The hooks all run before the early return, as their order must not change between renders.
 */
function PriceRow({ rate, region, zone, mayWrite }: PriceRowProps) {
  // Rate 7, region 12 and zone lejana give '7-12-lejana'. The rate belongs in the key because the
  // same region and zone can occur under several rates.
  const cell = `${rate.id}-${region}-${zone.value}`
  const edited = useEditedCell()
  const price = priceIn(rate, region, zone.value)
  /** The focus went with its fields, and goes on from here. */
  const wasEdited = useRef(false)
  // The mark is set before the cell closes, because the next render mounts the pencil button and
  // its ref reads the mark.
  const close = () => {
    wasEdited.current = true
    edited.close(cell)
  }
  if (edited.key === cell) return <PriceEditor rate={rate} region={region} zone={zone} onClose={close} />
  return (
    <tr className={ROW}>
      <td className={ZONE}>
        <Badge tone={zone.color}>{zone.label}</Badge>
      </td>
      <td className="tabular-nums">
        <span className="text-muted-foreground text-xs phone:hidden">Cliente: </span>
        {price ? (
          <span className="text-success-ink">{rateMoney(price.monto, rate.moneda)}</span>
        ) : (
          <i className="text-muted-foreground text-sm">No configurado</i>
        )}
      </td>
      <td className="tabular-nums">
        <span className="text-muted-foreground text-xs phone:hidden">Técnico: </span>
        {Number(price?.pago_tecnico) ? rateMoney(price?.pago_tecnico, 'CLP') : '—'}
      </td>
      <td className={BUTTONS}>
        {mayWrite && (
          <Button
            variant="ghost"
            size="icon"
            aria-label={`Editar la zona ${zone.label}`}
            ref={button => {
              // Removing the focused input leaves the focus on the body, and then the button takes
              // it. If the user has already moved to another element, the focus isn't pulled back.
              // The mark is cleared right after, so later renders, which call this inline ref
              // again, don't grab the focus.
              if (button && wasEdited.current && document.activeElement === document.body) button.focus()
              wasEdited.current = false
            }}
            onClick={() => void edited.open(cell)}
          >
            <Pencil />
          </Button>
        )}
      </td>
    </tr>
  )
}

type PriceEditorProps = Omit<PriceRowProps, 'mayWrite'> & { onClose: () => void }

/**
 * Edits the price of a single zone as a table row, with the form state identified by rate, region
 * and zone together. Unsaved changes are made known to the shared cell through holds, and both
 * ways out, save and cancel, end in onClose.
 */
function PriceEditor({ rate, region, zone, onClose }: PriceEditorProps) {
  const empresa = useTenantId()
  const price = priceIn(rate, region, zone.value)
  const { holds } = useEditedCell()
  // With a rate of 15000, a zone without a price starts at '15000', whereas a zone priced at 0
  // starts at '0'. A price whose own amount is null starts blank and doesn't borrow from the rate.
  const { fields, errors, change, changed, send, busy, reset, draft } = useWriteForm(
    () => ({
      // A zone that costs nothing has a price: only one without any starts from the rate's.
      monto: String((price ? price.monto : rate.monto) ?? ''),
      pago_tecnico: String(price?.pago_tecnico ?? ''),
    }),
    { of: `${rate.id} ${region} ${zone.value}`, isEdit: price !== undefined },
  )
  // What is on its way to the server isn't lost with its cell.
  useEffect(() => {
    // There is no dependency list, so this runs after each render and what is held keeps up with
    // changed, busy and reset. An untouched form holds nothing.
    holds(changed && !busy ? reset : undefined)
    // Runs before the next pass and on unmount, so no reset of a closed editor stays behind.
    return () => holds()
  })
  // Resets while the form is still mounted, then closes; what was typed is dropped and not sent.
  const cancel = () => {
    reset()
    onClose()
  }
  const save = async () => {
    // These three amounts have no input here, so they are taken from the existing price and go out
    // with the request as they stood. The defaults cover a missing price or key, but not null,
    // which is why each gets ?? '' again when the data is built.
    const { monto_mano_obra = '', monto_transporte = '', monto_materiales = '' } = price ?? {}
    const outcome = await send('POST', route('fieldservice.tarifas.precios.store', empresa), {
      preserveScroll: true,
      // The fixed keys come after the spread, so they win over a field of the same name.
      data: fields => ({
        ...fields,
        monto_mano_obra: monto_mano_obra ?? '',
        monto_transporte: monto_transporte ?? '',
        monto_materiales: monto_materiales ?? '',
        tarifa_id: rate.id,
        region_id: region,
        zona: zone.value,
        es_precio_base: true,
      }),
    })
    // A write that isn't done keeps the editor open, with its values and any error beside them.
    if (isDone(outcome)) onClose()
  }
  // Serves both amount inputs. Escape cancels even while a save is running. Enter loses its
  // default action and saves, unless busy, which matches the disabled save button.
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === 'Escape') cancel()
    if (event.key !== 'Enter') return
    event.preventDefault()
    if (!busy) void save()
  }
  return (
    <>
      {draft && (
        <tr className="max-phone:block">
          <td colSpan={4} className="max-phone:block">
            <DraftNotice {...draft} />
          </td>
        </tr>
      )}
      <tr className={ROW}>
        <td className={ZONE}>
          <Badge tone={zone.color}>{zone.label}</Badge>
        </td>
        <td>
          <Field label={<span className="phone:sr-only">Precio Cliente</span>} error={errors.monto}>
            <AmountInput
              autoFocus
              value={fields.monto}
              placeholder="0"
              onKeyDown={onKeyDown}
              onValueChange={monto => change({ monto })}
            />
          </Field>
        </td>
        <td>
          <Field label={<span className="phone:sr-only">Pago Técnico</span>} error={errors.pago_tecnico}>
            <AmountInput
              value={fields.pago_tecnico}
              placeholder="CLP"
              onKeyDown={onKeyDown}
              onValueChange={pago_tecnico => change({ pago_tecnico })}
            />
          </Field>
        </td>
        <td className={BUTTONS}>
          <span className="flex">
            <Button
              variant="ghost"
              size="icon"
              disabled={busy}
              aria-label="Guardar"
              onClick={() => void save()}
            >
              <Check className="text-success-ink" />
            </Button>
            <Button variant="ghost" size="icon" aria-label="Cancelar" onClick={cancel}>
              <X />
            </Button>
          </span>
        </td>
      </tr>
    </>
  )
}
