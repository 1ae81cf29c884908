/*
 * Lets the user choose which countries are invoiced and at what VAT rate, and saves all rows as
 * one batch. With a connection the batch is sent and the page's fiscal settings are loaded again;
 * without one it is stored in the browser. The hook usePendingCountries later sends what was
 * stored, to the same route and in the same shape, so a change to the body concerns both.
 */
import { router } from '@inertiajs/react'
import { useEffect } from 'react'
import type { PaisFiscalConfig } from '@/finance/model/invoices'
import { sentAmount } from '@/finance/sentAmount'
import { readOwn, removeOwn, writeOwn } from '@/lib/storage'
import { sameFields } from '@/shell/forms/edits'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { writeJson } from '@/shell/forms/write'
import { AmountInput } from '@/ui/AmountInput'
import { Checkbox } from '@/ui/Checkbox'

/** Country settings that were saved without a connection: they go out the next time the form is open with one. */
const PENDING_COUNTRIES = 'paises-config-pending'

/**
 * Runs when the form is mounted and again whenever the connection changes. With `false` it does
 * nothing, which callers can use to switch it off.
 */
export function usePendingCountries(isOnline: boolean) {
  useEffect(() => {
    const configuraciones = isOnline && readOwn<unknown[]>(PENDING_COUNTRIES)
    if (!configuraciones) return
    // An outcome other than recorded or refused leaves the batch in storage for the next attempt.
    void writeJson('PUT', route('finanzas.configuracion.paises.update-batch'), { configuraciones }).then(
      outcome => {
        // What was refused would be refused again.
        if (outcome.kind === 'recorded' || outcome.kind === 'refused') removeOwn(PENDING_COUNTRIES)
        if (outcome.kind === 'recorded') router.reload({ only: ['configuracionesFiscales'] })
      },
    )
  }, [isOnline])
}

/**
 * Both callbacks come without data.
 */
type CountryInvoicingDialogProps = {
  configs: PaisFiscalConfig[]
  /** The page gets the new settings with its next props. */
  onSaved: () => void
  onClose: () => void
}

/**
 * The rate is the country's own if one was set, else the usual one, else 19. With nothing set and
 * a usual rate of 21 the row shows '21' beside "usual 21%"; a set rate of 0 stays '0', since `??`
 * passes over null and undefined only.
 */
const rowsOf = (configs: PaisFiscalConfig[]) =>
  configs.map(({ pais_id, pais_nombre, visible_en_facturacion, iva_personalizado, impuesto_porcentaje }) => ({
    pais_id,
    pais_nombre,
    visible_en_facturacion: visible_en_facturacion ?? true,
    iva_personalizado: String(iva_personalizado ?? impuesto_porcentaje ?? 19),
    iva_original: impuesto_porcentaje ?? 19,
  }))

/** Which countries are invoiced, and at what rate. */
export function CountryInvoicingDialog({ configs, onSaved, onClose }: CountryInvoicingDialogProps) {
  const form = useWriteForm(() => ({ rows: rowsOf(configs) }), { isEdit: true })
  const { fields, change, sendJson, busy } = form
  // Starts from the newest rows and not from those of this render, so that two changes in quick
  // succession both last.
  const set = (index: number, changes: object) =>
    change(now => ({ rows: now.rows.map((row, at) => (at === index ? { ...row, ...changes } : row)) }))
  const save = async () => {
    // Built with the same function as the form's rows, so that an untouched row compares as equal.
    // Rows are changed in place and never moved, which is what lets the index pair them up.
    const shown = rowsOf(configs)
    const configuraciones = fields.rows.map((row, index) => ({
      pais_id: row.pais_id,
      visible_en_facturacion: row.visible_en_facturacion,
      iva_personalizado: sentAmount(row.iva_personalizado),
      activo: row.visible_en_facturacion,
      // A colleague may have changed it since.
      sin_cambios: sameFields(row, shown[index] ?? {}),
    }))
    // Leaves without onSaved, because no new props will follow to wait for.
    if (!navigator.onLine) {
      writeOwn(PENDING_COUNTRIES, configuraciones)
      return onClose()
    }
    const outcome = await sendJson('PUT', route('finanzas.configuracion.paises.update-batch'), {
      body: { configuraciones },
      failed: 'Error al guardar la configuración. Inténtalo de nuevo.',
    })
    // The dialog stays open with what was typed unless the settings were recorded.
    if (outcome.kind !== 'recorded') return
    // An older batch left in storage would otherwise go out later and overwrite what was just
    // saved.
    removeOwn(PENDING_COUNTRIES)
    // Has to come before the reload: the invoice form remembers its present settings here, to
    // notice when others arrive.
    onSaved()
    router.reload({ only: ['configuracionesFiscales'] })
    onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title="Países de facturación"
      submitText="Guardar"
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void save()}
    >
      <ul className="divide-y divide-border">
        {fields.rows.map((row, index) => (
          <li key={row.pais_id} className="flex items-center gap-3 py-2">
            <Checkbox
              aria-label={`Facturar en ${row.pais_nombre}`}
              checked={row.visible_en_facturacion}
              onCheckedChange={visible_en_facturacion => set(index, { visible_en_facturacion })}
            />
            <span className="min-w-0 flex-1">{row.pais_nombre}</span>
            <span className="text-muted-foreground text-xs">usual {row.iva_original}%</span>
            <AmountInput
              aria-label={`IVA de ${row.pais_nombre}`}
              className="w-20 text-right"
              value={row.iva_personalizado}
              onValueChange={amount => set(index, { iva_personalizado: amount })}
            />
          </li>
        ))}
      </ul>
    </FormDialog>
  )
}
