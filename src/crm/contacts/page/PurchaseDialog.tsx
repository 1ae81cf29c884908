/*
 * Shows the dialog that adds a product to a contact and posts it to that contact's product route.
 * One form state holds every value as text. Picking a product copies its catalogue price and
 * currency into that state, and a later change of currency may empty or restore the price.
 * Submitting sends the state; only an outcome that isDone accepts resets the fields and closes the
 * dialog.
 */
import type { ContactPageProps } from '@/crm/contacts/page/contactPage'
import { today } from '@/lib/format'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * Handed to useWriteForm as a function, so today() is read when it is called and not once when the
 * module loads.
 */
const start = () => ({
  producto_id: '',
  precio_compra: '',
  cantidad: '1',
  moneda: 'CLP',
  fecha_compra: today(),
  notas: '',
  crm_deal_id: '',
})

/**
 * Stands in when the page sends no currency codes, or an empty list of them.
 */
const CURRENCIES = ['CLP', 'UF', 'USD']

type PurchaseDialogProps = ContactPageProps & { open: boolean; onClose: () => void }

export function PurchaseDialog(props: PurchaseDialogProps) {
  const { open, onClose, contacto, productosDisponibles = [], monedas } = props
  const { fields, errors, change, send, reset, busy } = useWriteForm(start, { isShown: open })
  // The form's own currency joins the list, so the select can show it even when the company
  // doesn't list it. With monedas ['CLP'] and a product in UF the options are CLP and UF; the Set
  // drops a repeated code.
  const codes = new Set([...(monedas?.length ? monedas : CURRENCIES), fields.moneda])
  const text = (name: keyof typeof fields) => ({
    value: fields[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })
  /** What the catalogue asks for, in its own currency. */
  const priceOf = (producto_id: string) => {
    // The select works with text and the catalogue with numeric ids, hence the conversion. With no
    // match the price is empty and the currency CLP.
    const product = productosDisponibles.find(({ id }) => id === Number(producto_id))
    // A price of null or 0 becomes empty text, not "0".
    return { precio_compra: String(product?.precio_unitario || ''), moneda: product?.moneda || 'CLP' }
  }
  // Price and currency go in the same change as the product, so a price typed earlier is replaced.
  const choose = (producto_id: string) => change({ producto_id, ...priceOf(producto_id) })
  const chooseCurrency = (moneda: string) => {
    const price = priceOf(fields.producto_id)
    // A price that is empty or still equal to the catalogue's may be replaced; one typed by hand
    // stays. For a product at 100 USD, switching to CLP empties the price and going back to USD
    // restores 100, while a typed 90 survives both.
    const isListed = ['', price.precio_compra].includes(fields.precio_compra)
    change({
      moneda,
      ...(isListed && { precio_compra: moneda === price.moneda ? price.precio_compra : '' }),
    })
  }
  // AmountInput hands over the typed text itself rather than an event, so text() doesn't fit it.
  const amount = (name: 'precio_compra' | 'cantidad') => ({
    value: fields[name],
    onValueChange: (typed: string) => change({ [name]: typed }),
  })

  const submit = async () => {
    if (!fields.producto_id) return
    const outcome = await send('POST', route('crm.contactos.productos.store', contacto.id), {
      queuedAs: { title: 'Agregar producto', href: route('crm.contactos.show', contacto.id) },
    })
    // On any other outcome the dialog stays open with what was typed.
    if (!isDone(outcome)) return
    reset()
    onClose()
  }
  // Without deals the whole field is left out, and crm_deal_id keeps its start value.
  const deals = contacto.deals ?? []
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Agregar Producto"
      submitText="Agregar"
      busy={busy}
      disabled={!fields.producto_id}
      onSubmit={submit}
    >
      <Field
        label="Producto"
        required
        hint={
          productosDisponibles.length === 0 && (
            <NothingToChoose
              prop="productosDisponibles"
              permission="gestionar inventario"
              href={route('finanzas.productos.create')}
            >
              Todavía no hay productos.
            </NothingToChoose>
          )
        }
        error={errors.producto_id}
      >
        <SearchableSelect
          aria-label="Producto"
          placeholder="Seleccionar producto..."
          searchPlaceholder="Buscar producto..."
          options={productosDisponibles.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
          value={fields.producto_id}
          onValueChange={choose}
        />
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label="Precio" error={errors.precio_compra}>
          <AmountInput {...amount('precio_compra')} />
        </Field>
        <Field label="Moneda" error={errors.moneda}>
          <NativeSelect
            options={[...codes].map(code => ({ value: code, label: code }))}
            value={fields.moneda}
            onChange={event => chooseCurrency(event.target.value)}
          />
        </Field>
        <Field label="Cantidad" error={errors.cantidad}>
          <AmountInput {...amount('cantidad')} />
        </Field>
        <Field label="Fecha de compra" error={errors.fecha_compra}>
          <Input type="date" {...text('fecha_compra')} />
        </Field>
      </div>
      {deals.length > 0 && (
        <Field label="Negocio (opcional)" error={errors.crm_deal_id}>
          <NativeSelect
            placeholder="Sin negocio"
            options={deals.map(({ id, titulo }) => ({ value: id, label: titulo }))}
            {...text('crm_deal_id')}
          />
        </Field>
      )}
      <Field label="Notas" error={errors.notas}>
        <Textarea {...text('notas')} />
      </Field>
    </FormDialog>
  )
}
