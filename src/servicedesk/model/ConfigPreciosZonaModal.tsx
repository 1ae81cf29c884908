/*
 * Edits the prices of one region at a time in a dialog, with two amounts for each distance. The
 * table comes from the server through useLookup, while typed text is kept apart by region and laid
 * over the stored figures at each render. Saving sends all of the region's amounts, then either
 * updates the table and drops the typed text, or shows the refusal beside its fields and reads the
 * table again. Closing asks first if typed prices would be lost. Amounts stay text while they are
 * edited and become numbers for the hints and the request.
 */
import { Save } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { PAGE_MADE_AT } from '@/offline/queue/queuedRequest'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { useTyped } from '@/offline/typed/useTyped'
import { money } from '@/servicedesk/dashboards/figures'
import {
  type ClassifiedCity,
  PRICE_ZONES,
  type PriceZone,
  type ZonePrice,
  type ZonePrices,
  type ZonePriceTable,
} from '@/servicedesk/model/prices'
import { untouchedHeader } from '@/shell/forms/edits'
import { writeJson } from '@/shell/forms/write'
import { AmountInput } from '@/ui/AmountInput'
import { ask } from '@/ui/ask'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Field, NativeSelect } from '@/ui/Field'
import { FoldingSection } from '@/ui/FoldingSection'
import { Looked } from '@/ui/Looked'

type Errors = Record<string, string>
/**
 * Text as it stands in the inputs, so that half-typed amounts survive a render.
 */
type Typed = { precio_cliente_uf: string; pago_tecnico: string }
type RegionInput = Record<PriceZone, Typed>
/** Only what was typed: the figures beside it follow whoever sets them meanwhile. */
type Unsaved = Partial<Record<PriceZone, Partial<Typed>>>
/**
 * One shared object for the empty state, used at the start, after closing and when the last region
 * is saved or discarded.
 */
const NOTHING_TYPED: Record<string, Unsaved> = {}

/**
 * Copies the record minus one region and leaves the original untouched, as React state requires.
 * Taking "5" out of a record that holds only "5" gives NOTHING_TYPED itself, not a new empty
 * object.
 */
function without(typed: typeof NOTHING_TYPED, region: string): typeof NOTHING_TYPED {
  const { [region]: _, ...rest } = typed
  return Object.keys(rest).length ? rest : NOTHING_TYPED
}

const TINTS: Record<PriceZone, string> = {
  cercana: 'bg-success-soft',
  lejana: 'bg-warning-soft',
  extrema: 'bg-error-soft',
}

/**
 * A missing zone, a missing amount and null all become "0", so the inputs never receive undefined.
 */
const typedOf = ({ precio_cliente_uf, pago_tecnico }: ZonePrice = {}): Typed => ({
  precio_cliente_uf: String(precio_cliente_uf || 0),
  pago_tecnico: String(pago_tecnico || 0),
})
/**
 * A region without prices still yields all three zones, each with "0" in both amounts. The code
 * that merges, compares and shows them needs no special case.
 */
const storedInput = (precios: ZonePrices | undefined, region: string): RegionInput => {
  const zones = precios?.[region]?.zonas
  return {
    cercana: typedOf(zones?.cercana),
    lejana: typedOf(zones?.lejana),
    extrema: typedOf(zones?.extrema),
  }
}
const inUf = (value: number) => `${value.toFixed(2)} UF`

/** From before anybody set a price. */
const NEVER = new Date(0).toISOString()

/**
 * Empty or unreadable text counts as 0. The client price keeps its decimals, while the
 * technician's pay is cut to whole pesos: "1500.7" becomes 1500, not 1501.
 */
const inNumbers = ({ precio_cliente_uf, pago_tecnico }: Typed) => ({
  precio_cliente_uf: Number(precio_cliente_uf) || 0,
  pago_tecnico: Math.trunc(Number(pago_tecnico)) || 0,
})

/** What the acquirer pays for a visit and what its technician gets, for each region and distance. */
export function ConfigPreciosZonaModal({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  // A null address stands for a closed dialog, for which there is no table to look up.
  const table = useLookup<ZonePriceTable>(isOpen ? route('qpl.precios-zona.index') : null)
  // Empty until the user picks a region; the render below then falls back to the first one in the
  // table.
  const [chosen, setChosen] = useState('')
  /** What was typed and not saved, by region: another region's save leaves it alone. */
  const [unsaved, setUnsaved] = useTyped('precios por zona', NOTHING_TYPED)
  // The region being saved, not just a flag: its own button shows as busy, while saving is blocked
  // for every region until the answer is in.
  const [saving, setSaving] = useState<string>()
  // Remembers its region, so that the messages don't appear beside another region's prices.
  const [refusal, setRefusal] = useState<{ region: string; errors: Errors }>()
  const hasUnsaved = Object.keys(unsaved).length > 0
  useUnsavedInput(isOpen && hasUnsaved)

  const close = async () => {
    const question = {
      title: '¿Cerrar sin guardar?',
      description: 'Hay precios escritos que no se han guardado.',
      confirmText: 'Cerrar',
    }
    // A refused confirmation leaves both the dialog and the typed text as they were. Past this
    // point the text of all regions is dropped, not just that of the one in view.
    if (hasUnsaved && !(await ask(question))) return
    setUnsaved(NOTHING_TYPED)
    onClose()
  }

  // The input is the merged view of stored and typed amounts, so figures that nobody typed are
  // sent along as they were shown.
  const save = async (region: string, input: RegionInput) => {
    setSaving(region)
    const precios = Object.fromEntries(PRICE_ZONES.map(({ key }) => [key, inNumbers(input[key])]))
    // A colleague may have set the other prices since this table was read.
    const known = table.data?.precios
    // Built from the prices as this page knows them and as they are about to be sent. A region
    // without a stored time goes out with the earliest date, as one that had no price yet.
    const headers = {
      ...untouchedHeader({ precios: storedInput(known, region) }, { precios }),
      [PAGE_MADE_AT]: known?.[region]?.updated_at ?? NEVER,
    }
    setRefusal(undefined)
    const outcome = await writeJson<{ precios?: ZonePrices }>(
      'POST',
      route('qpl.precios-zona.precios.store'),
      { id_region: Number(region), precios },
      { success: 'Precios guardados', failed: 'No se pudieron guardar los precios', headers },
    )
    setSaving(undefined)
    if (outcome.kind === 'refused') {
      setRefusal({ region, errors: outcome.errors })
      // The next try is made in sight of what a colleague has set.
      table.reload()
    }
    // Any other outcome ends here and keeps the typed text, so nothing has to be entered again.
    if (outcome.kind !== 'recorded') return
    const stored = outcome.data.precios
    // An answer with prices replaces the whole table. Without them, the amounts just sent are put
    // in for this region and the others stay as they are.
    table.change(now => ({ ...now, precios: stored ?? { ...now?.precios, [region]: { zonas: precios } } }))
    // The closure still holds the text as it was when saving began. Each edit makes a new object
    // for its region, so comparing identities is enough: "12" sent and "125" typed meanwhile are
    // two objects, and the newer one stays.
    setUnsaved(now => {
      // More was typed while the answer was on its way.
      if (now[region] !== unsaved[region]) return now
      return without(now, region)
    })
  }

  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => open || void close()}
      title="Precios por Zona y Región"
      description="Precio del cliente en UF y pago del técnico en pesos, por visita exitosa."
      className="phone:max-w-3xl"
    >
      <Looked of={table}>
        {({ regiones = [], precios, ciudades_clasificadas: cities = [], estado, valor_uf_clp: uf = 0 }) => {
          const region = chosen || String(regiones[0]?.id ?? '')
          const stored = storedInput(precios, region)
          // Merged amount by amount: with 1.5 and 20000 stored and only a pay of 25000 typed, the
          // zone shows 1.5 and 25000. Spreading whole zones instead would lose the stored price.
          const input: RegionInput = {
            cercana: { ...stored.cercana, ...unsaved[region]?.cercana },
            lejana: { ...stored.lejana, ...unsaved[region]?.lejana },
            extrema: { ...stored.extrema, ...unsaved[region]?.extrema },
          }
          const errors = refusal?.region === region ? refusal.errors : {}
          // Finds the message under a dotted path such as precios.lejana.pago_tecnico. If the
          // refusal also carries cambios_ajenos, the stored amount is added in the unit of its
          // field, and it follows the table once that has been read again.
          const errorOf = (zone: PriceZone, name: keyof Typed) => {
            const error = errors[`precios.${zone}.${name}`]
            const value = inNumbers(stored[zone])[name]
            const shown = name === 'pago_tecnico' ? money(value) : inUf(value)
            return error && 'cambios_ajenos' in errors ? `${error} Guardado: ${shown}.` : error
          }
          const change = (zone: PriceZone, changes: Partial<Typed>) => {
            // The messages belong to the amounts that were sent, so the first edit removes them
            // all.
            setRefusal(undefined)
            // Works on the latest state and copies all three levels, so the zone's other amount,
            // the other zones and the other regions keep their text.
            setUnsaved(now => ({
              ...now,
              [region]: { ...now[region], [zone]: { ...now[region]?.[zone], ...changes } },
            }))
          }
          return (
            <form
              className="flex flex-col gap-4"
              onSubmit={event => {
                event.preventDefault()
                // React passes events up its component tree even out of a portal. Without this, a
                // form around the dialog would get this submit as well.
                event.stopPropagation()
                void save(region, input)
              }}
            >
              <Field
                label="Región"
                hint={estado && `${estado.regiones_con_precio} de ${estado.regiones} regiones tienen precio`}
              >
                <NativeSelect
                  value={region}
                  options={regiones.map(({ id, nombre }) => ({
                    value: id,
                    label: unsaved[id] ? `${nombre} · sin guardar` : nombre,
                  }))}
                  onChange={event => setChosen(event.target.value)}
                />
              </Field>
              <div className="grid gap-3 phone:grid-cols-3">
                {PRICE_ZONES.map(({ key, label, mark }) => (
                  <fieldset
                    key={key}
                    className={`flex min-w-0 flex-col gap-3 rounded-md border border-border p-3 ${TINTS[key]}`}
                  >
                    <legend className="sr-only">{label}</legend>
                    <p className="font-medium" aria-hidden>
                      {mark} {label}
                    </p>
                    <Field
                      label="Precio cliente (UF)"
                      error={errorOf(key, 'precio_cliente_uf')}
                      hint={`${inUf(inNumbers(input[key]).precio_cliente_uf)} · ${money(
                        Math.round(inNumbers(input[key]).precio_cliente_uf * uf),
                      )}`}
                    >
                      <AmountInput
                        pointIsDecimal
                        value={input[key].precio_cliente_uf}
                        onValueChange={precio_cliente_uf => change(key, { precio_cliente_uf })}
                      />
                    </Field>
                    <Field
                      label="Pago técnico ($)"
                      error={errorOf(key, 'pago_tecnico')}
                      hint={money(inNumbers(input[key]).pago_tecnico)}
                    >
                      <AmountInput
                        value={input[key].pago_tecnico}
                        onValueChange={pago_tecnico => change(key, { pago_tecnico })}
                      />
                    </Field>
                  </fieldset>
                ))}
              </div>
              <Cities key={region} cities={cities.filter(({ id_region }) => String(id_region) === region)} />
              {/* Each answer brings the whole table: an older one would put old prices back. */}
              <div className="flex flex-wrap items-center justify-end gap-2 max-phone:[&>*]:w-full">
                {unsaved[region] && saving !== region && (
                  <>
                    <span className="text-warning-ink">Precios sin guardar</span>
                    <Button variant="outline" onClick={() => setUnsaved(now => without(now, region))}>
                      Descartar
                    </Button>
                  </>
                )}
                <SubmitButton busy={saving === region} disabled={saving !== undefined}>
                  <Save /> Guardar región
                </SubmitButton>
              </div>
            </form>
          )
        }}
      </Looked>
    </Dialog>
  )
}

const Cities = ({ cities }: { cities: ClassifiedCity[] }) => (
  <FoldingSection title="Comunas de cada zona">
    <dl className="flex flex-col gap-2 py-2">
      {PRICE_ZONES.map(({ key, label }) => {
        // The caller has already narrowed the cities to one region; here they are split by zone. A
        // zone without cities reads "Ninguna".
        const names = cities.filter(({ zona }) => zona === key).map(({ nombre }) => nombre)
        return (
          <div key={key}>
            <dt className="font-medium">{label}</dt>
            <dd className="text-muted-foreground">{names.join(', ') || 'Ninguna'}</dd>
          </div>
        )
      })}
    </dl>
  </FoldingSection>
)
