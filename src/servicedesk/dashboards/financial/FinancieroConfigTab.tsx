/*
 * Edits the four financial parameters and opens the separate dialog for prices by zone. Amounts
 * are kept as typed text in the form, turned into numbers on every render, and those same numbers
 * feed both the hints under the fields and the request. After a save, the server's answer is
 * turned back into text, resets the form and goes up through `onSaved`. The dialog shares none of
 * this: it has its own open flag and gets nothing from the draft.
 */
import { MapPin, Save } from 'lucide-react'
import { useState } from 'react'
import { money } from '@/servicedesk/dashboards/figures'
import { ConfigPreciosZonaModal } from '@/servicedesk/model/ConfigPreciosZonaModal'
import { type FinancialParameters, USUAL_PARAMETERS } from '@/servicedesk/model/prices'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Explanation } from '@/ui/Explanation'
import { Field } from '@/ui/Field'

type FinancieroConfigTabProps = {
  config?: Partial<FinancialParameters>
  /**
   * Called only after a recorded save whose answer carries the parameters, and with those, not
   * with what was typed.
   */
  onSaved: (config: FinancialParameters) => void
}

/** As typed: whoever writes 6.500 passes by 6.5. */
type Typed = Record<keyof FinancialParameters, string>

/**
 * Gives the form its starting text. With only `valor_km_rendicion: 150` sent, that field reads
 * "150" and the other three take their usual values.
 */
const typedOf = (config: Partial<FinancialParameters> = {}): Typed => {
  // The later spread wins, so sent values cover the usual ones. A key that is present but
  // undefined would win as well, so an unknown parameter should be left out. Naming the four also
  // keeps other keys of the answer out of the form.
  const { valor_uf_clp, impuesto_boleta_pct, valor_km_rendicion, valor_visita_fallback } = {
    ...USUAL_PARAMETERS,
    ...config,
  }
  return {
    valor_uf_clp: String(valor_uf_clp),
    impuesto_boleta_pct: String(impuesto_boleta_pct),
    valor_km_rendicion: String(valor_km_rendicion),
    valor_visita_fallback: String(valor_visita_fallback),
  }
}

/**
 * Blank text and text that is no number both become 0, so NaN never reaches a hint or the request.
 * The point is the decimal mark: "6.5" and "6.500" both give 6.5.
 */
const decimal = (text: string) => Number(text) || 0
/**
 * Cuts the decimals off and does not round: "150.9" becomes 150.
 */
const whole = (text: string) => Math.trunc(decimal(text))

/**
 * The exchange rate and the tax keep their decimals; the rate per kilometre and the fallback per
 * visit are amounts in whole pesos. A new parameter has to be added here and in `typedOf`, or the
 * types no longer match.
 */
const inNumbers = (typed: Typed): FinancialParameters => ({
  valor_uf_clp: decimal(typed.valor_uf_clp),
  impuesto_boleta_pct: decimal(typed.impuesto_boleta_pct),
  valor_km_rendicion: whole(typed.valor_km_rendicion),
  valor_visita_fallback: whole(typed.valor_visita_fallback),
})

/**
 * The label text also goes to `Explanation` as `of`, so the help stays tied to the name of its
 * field.
 */
const labelled = (label: string, hint: string) => (
  <span className="inline-flex items-center gap-1">
    {label} <Explanation of={label}>{hint}</Explanation>
  </span>
)

/** From which prices and parameters the figures are made. */
export function FinancieroConfigTab({ config, onSaved }: FinancieroConfigTabProps) {
  const [isPricing, setPricing] = useState(false)
  // The draft holds text rather than numbers, because a number could not keep a half-typed value
  // such as "6." while someone is still writing.
  const form = useWriteForm<Typed>(() => typedOf(config), { isEdit: true })
  const { fields, errors, change, busy } = form
  // Worked out again on each render, so the hint under a field shows the very number that would be
  // sent, for instance 0 for a field left blank.
  const values = inNumbers(fields)
  const submit = async () => {
    // All four parameters go out on every save, including those nobody touched.
    const outcome = await form.sendJson<{ config?: FinancialParameters }>(
      'POST',
      route('qpl.dashboard-financiero.update-config'),
      { body: values, success: 'Configuración guardada', failed: 'No se pudo guardar la configuración' },
    )
    // Anything other than a recorded save with parameters in its answer ends here: the fields keep
    // what was typed and the parent is not told.
    if (outcome.kind !== 'recorded' || !outcome.data.config) return
    // The fields take the stored values rather than the typed ones. A rate typed as "150.9" is
    // sent as 150, and reads "150" once the server answers with that.
    form.reset(typedOf(outcome.data.config))
    onSaved(outcome.data.config)
  }
  return (
    <>
      <Card title="Precios por Zona y Región" className="flex flex-col items-start gap-3">
        <p className="text-muted-foreground">
          Define precios diferenciados (cliente y técnico) por zona geográfica y región. Cada región tiene sus
          propias tarifas para zona cercana, lejana y extrema.
        </p>
        <Button variant="outline" onClick={() => setPricing(true)}>
          <MapPin /> Configurar Precios por Zona y Región
        </Button>
      </Card>
      <ConfigPreciosZonaModal isOpen={isPricing} onClose={() => setPricing(false)} />
      <Card title="Parámetros Financieros">
        <p className="mb-4 text-muted-foreground">
          Tipo de cambio UF y porcentaje de impuesto boleta. Los cambios limpian el caché automáticamente.
        </p>
        <form
          className="flex flex-col gap-4"
          noValidate
          onSubmit={event => {
            // Without this the browser would submit the form itself and load a new page, losing
            // the tab.
            event.preventDefault()
            // The handler does not wait for the save; `void` marks the promise as left on purpose,
            // and `busy` is what disables the fields meanwhile.
            void submit()
          }}
        >
          {form.draft && <DraftNotice {...form.draft} />}
          <fieldset disabled={busy} className="grid gap-4 phone:grid-cols-2">
            <Field
              label={labelled(
                'Tipo de Cambio UF → CLP',
                'Valor de 1 UF en pesos chilenos. Se usa como referencia general.',
              )}
              error={errors.valor_uf_clp}
              hint={money(values.valor_uf_clp)}
            >
              <AmountInput
                value={fields.valor_uf_clp}
                onValueChange={valor_uf_clp => change({ valor_uf_clp })}
              />
            </Field>
            <Field
              label={labelled(
                'Impuesto Boleta (%)',
                'Porcentaje de retención de impuesto en boleta de honorarios del técnico',
              )}
              error={errors.impuesto_boleta_pct}
              hint={`${values.impuesto_boleta_pct}%`}
            >
              <AmountInput
                pointIsDecimal
                value={fields.impuesto_boleta_pct}
                onValueChange={impuesto_boleta_pct => change({ impuesto_boleta_pct })}
              />
            </Field>
            <Field
              label={labelled(
                'Valor por KM (CLP)',
                'Valor en pesos chilenos por kilómetro para rendiciones en auto/moto. Usado en el cálculo: km × valor_km + peaje',
              )}
              error={errors.valor_km_rendicion}
              hint={`${money(values.valor_km_rendicion)} / km`}
            >
              <AmountInput
                value={fields.valor_km_rendicion}
                onValueChange={valor_km_rendicion => change({ valor_km_rendicion })}
              />
            </Field>
            <Field
              label={labelled(
                'Valor Visita Fallback (CLP)',
                'Valor por defecto en CLP para visitas exitosas cuando el incidente NO tiene zona de precio configurada. Se usa como tarifa plana de respaldo.',
              )}
              error={errors.valor_visita_fallback}
              hint={`${money(values.valor_visita_fallback)} / visita`}
            >
              <AmountInput
                value={fields.valor_visita_fallback}
                onValueChange={valor_visita_fallback => change({ valor_visita_fallback })}
              />
            </Field>
          </fieldset>
          <SubmitButton busy={busy} className="self-end max-phone:self-stretch">
            <Save /> Guardar Configuración
          </SubmitButton>
        </form>
      </Card>
    </>
  )
}
