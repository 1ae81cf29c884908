/*
 * Builds the form that creates or edits a product, where the presence of `producto` decides the
 * title, the button text, the request and whether the price history is shown. fieldsOf turns the
 * product into form values, useWriteForm holds them, and each section reads from `fields` and
 * reports back through `change`. Categories, units, currencies and custom field definitions are
 * held in local state, since the user can alter them here without leaving the form. Submitting
 * sends the values and hands the result to tellInvalidForm.
 */
import { Head } from '@inertiajs/react'
import { Package, Plus } from 'lucide-react'
import { useState } from 'react'
import type { Currency } from '@/crm/model/deals'
import { MonedasManager } from '@/finance/catalogues/MonedasManager'
import { UnidadesMedidaManager } from '@/finance/catalogues/UnidadesMedidaManager'
import type { UnidadMedida } from '@/finance/model/catalogues'
import { firstCurrency } from '@/finance/model/money'
import {
  type AtributoVariante,
  type Product,
  type ProductoCampoCustom,
  productKinds,
} from '@/finance/model/products'
import { CategoryDialog } from '@/finance/products/CategoryDialog'
import { type PriceChange, PriceHistory } from '@/finance/products/PriceHistory'
import { AccesoriosSection, type ProductoAccesorio } from '@/finance/products/parts/AccesoriosSection'
import { ProductoCamposCustomSection } from '@/finance/products/parts/ProductoCamposCustomSection'
import { type ProductoVariante, VariantesEditor } from '@/finance/products/parts/VariantesEditor'
import { withHeld } from '@/finance/stock/choices'
import { tellInvalidForm } from '@/finance/tellInvalidForm'
import { useTypedPrices } from '@/finance/useTypedPrices'
import { AppLayout } from '@/shell/AppLayout'
import { CodeInput } from '@/shell/codes/CodeInput'
import { PhotoField } from '@/shell/files/PhotoField'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { safeColor } from '@/ui/ink'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * Everything is optional: without `producto` the form creates, and the lists that are missing
 * count as empty.
 */
export type ProductFormProps = {
  producto?: Product
  categorias?: { id: number; nombre: string; color?: string | null }[]
  unidades?: UnidadMedida[]
  monedas?: Currency[]
  camposCustom?: ProductoCampoCustom[]
  atributosVariante?: AtributoVariante[]
  historialPrecios?: PriceChange[]
}

/**
 * Turns a stored number into the text an input holds. Null, undefined and '' all become '', while
 * 0 becomes '0': a plain truthiness test would lose a price or a minimum stock of zero.
 */
const typed = (value: number | string | null | undefined) => ((value ?? '') === '' ? '' : String(value))

/** Most things are sold by the piece, where the company knows such a unit. */
const usualUnit = (units: readonly UnidadMedida[]) =>
  units.some(({ abreviatura }) => abreviatura === 'unidad') ? 'unidad' : ''

/**
 * Gives the form its starting values, with no null left in the text inputs. A stored product
 * without a unit keeps '' and isn't given the usual one, which is meant for new products;
 * otherwise merely opening and saving it would set a unit nobody chose. The currency uses `||`, so
 * an empty one is replaced as well. Variants and accessories are copied with all their own keys
 * and only their text and price values are converted, so a variant priced 1500 starts as '1500'.
 * `imagen` holds a newly picked file; the stored picture is passed to PhotoField separately.
 */
const fieldsOf = (
  product: Product | undefined,
  units: readonly UnidadMedida[],
  currencies: readonly Currency[] | undefined,
) => ({
  codigo: product?.codigo ?? '',
  codigo_barras: product?.codigo_barras ?? '',
  nombre: product?.nombre ?? '',
  descripcion: product?.descripcion ?? '',
  tipo: product?.tipo ?? 'producto',
  categoria_id: String(product?.categoria_id ?? ''),
  unidad_medida: product ? (product.unidad_medida ?? '') : usualUnit(units),
  moneda: product?.moneda || firstCurrency(currencies, 'CLP'),
  precio_unitario: typed(product?.precio_unitario),
  precio_compra: typed(product?.precio_compra),
  impuesto_adicional_porcentaje: typed(product?.impuesto_adicional_porcentaje),
  stock_minimo: typed(product?.stock_minimo),
  stock_maximo: typed(product?.stock_maximo),
  imagen: null as File | null,
  variantes: (product?.variantes ?? []).map(variant => ({
    ...variant,
    sku: variant.sku ?? '',
    precio_unitario: typed(variant.precio_unitario),
    precio_compra: typed(variant.precio_compra),
  })) as (ProductoVariante & Record<string, never>)[],
  accesorios: (product?.accesorios ?? []).map(accessory => ({
    ...accessory,
    valor: accessory.valor ?? '',
    precio: typed(accessory.precio),
  })) as ProductoAccesorio[],
  campos_custom: product?.campos_custom ?? ({} as Record<string, string>),
})

/** One form for both pages; a stored product also shows how its prices went. */
export function ProductForm(props: ProductFormProps) {
  const { producto, atributosVariante = [], historialPrecios = [] } = props
  // These four states take their prop on the first render only. Later changes come from the dialog
  // and the managers below, so new props for a mounted form won't replace what is held here.
  const [categories, setCategories] = useState(props.categorias ?? [])
  const [units, setUnits] = useState(props.unidades ?? [])
  const [currencies, setCurrencies] = useState(props.monedas ?? [])
  const [customFields, setCustomFields] = useState(props.camposCustom ?? [])
  /** The category that was chosen when a new one was asked for. */
  const [replaced, setReplaced] = useState<string>()
  // Starting values come from the props rather than from the states above, which hold the same
  // lists on the first render. `of` ties the form to the product's id and is undefined for a new
  // one.
  const form = useWriteForm(() => fieldsOf(producto, props.unidades ?? [], props.monedas), {
    of: producto?.id,
    isEdit: producto !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  // Gathers the sale and purchase price of the product and then of each variant, as all of them
  // are in the one currency chosen here: a product with two variants gives six values. The result
  // is shown as the hint under Moneda. A new kind of price in that currency would have to be added
  // to this list.
  const oldPrices = useTypedPrices(
    fields.moneda,
    [fields, ...fields.variantes].flatMap(one => [one.precio_unitario, one.precio_compra]),
  )
  // Serves both the back action in the header and the cancel link of the submit bar.
  const list = route('finanzas.productos.index')
  const title = producto ? `Editar: ${producto.nombre}` : 'Nuevo Producto'
  // A stored product is updated by PUT at its own address, a new one is created by POST. The
  // result is awaited before tellInvalidForm gets it, together with the fields that were sent.
  const submit = async () =>
    tellInvalidForm(
      await (producto
        ? send('PUT', route('finanzas.productos.update', producto.id))
        : send('POST', route('finanzas.productos.store'))),
      fields,
    )
  // Draws one numeric field. The same `name` picks the value, the error and the key to change, so
  // it must be a key of `fields` that holds text; the union keeps a misspelt or unsuitable name
  // from compiling. It is a function that returns elements, not a component, so a new render
  // doesn't remount the input and lose the focus.
  const amount = (
    name:
      | 'precio_unitario'
      | 'precio_compra'
      | 'impuesto_adicional_porcentaje'
      | 'stock_minimo'
      | 'stock_maximo',
    label: string,
    hint?: string,
  ) => (
    <Field label={label} hint={hint} error={errors[name]}>
      <AmountInput value={fields[name]} onValueChange={value => change({ [name]: value })} />
    </Field>
  )
  // The two stock limits are drawn only while the type is 'producto', and changing the type passes
  // on just the type, not the limits. Custom values are changed through a function of the current
  // fields, so that setting one id keeps the values of the others. The category dialog is mounted
  // while `replaced` isn't undefined: the test can't be a truthy one, because '' is what it holds
  // when the button is pressed with no category chosen.
  return (
    <AppLayout header={<PageHeader title={title} icon={<Package />} actions={[backAction(list)]} />}>
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        draft={form.draft}
        onSubmit={() => void submit()}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={producto ? 'Guardar Cambios' : 'Crear Producto'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <Card title="Producto" className="grid gap-4 phone:grid-cols-2">
          <Field label="Nombre" required error={errors.nombre} className="col-span-full">
            <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
          </Field>
          <Field label="Código" required error={errors.codigo}>
            <Input
              className="font-mono"
              value={fields.codigo}
              onChange={event => change({ codigo: event.target.value })}
            />
          </Field>
          <Field label="Código de barras" error={errors.codigo_barras}>
            <CodeInput value={fields.codigo_barras} onChange={codigo_barras => change({ codigo_barras })} />
          </Field>
          <Field label="Tipo" required error={errors.tipo}>
            <NativeSelect
              value={fields.tipo}
              options={productKinds.options}
              onChange={event => change({ tipo: event.target.value as Product['tipo'] })}
            />
          </Field>
          <div className="flex items-end gap-1">
            <Field label="Categoría" error={errors.categoria_id} className="min-w-0 flex-1">
              <SearchableSelect
                value={fields.categoria_id}
                placeholder="Sin categoría"
                onValueChange={categoria_id => change({ categoria_id })}
                options={[
                  { value: '', label: 'Sin categoría' },
                  ...categories.map(({ id, nombre, color }) => ({
                    value: String(id),
                    label: nombre,
                    color: safeColor(color),
                  })),
                ]}
              />
            </Field>
            <Button
              variant="ghost"
              size="icon"
              aria-label="Nueva categoría"
              onClick={() => setReplaced(fields.categoria_id)}
            >
              <Plus />
            </Button>
          </div>
          <div className="flex items-start gap-1">
            <Field label="Unidad de medida" error={errors.unidad_medida} className="min-w-0 flex-1">
              <NativeSelect
                value={fields.unidad_medida}
                placeholder="Elegir"
                options={withHeld(
                  units.map(({ abreviatura, nombre }) => ({
                    value: abreviatura,
                    label: `${nombre} (${abreviatura})`,
                  })),
                  fields.unidad_medida,
                )}
                onChange={event => change({ unidad_medida: event.target.value })}
              />
            </Field>
            <span className="mt-6.5">
              <UnidadesMedidaManager
                onUpdate={next => {
                  // The product's unit may have another short form now.
                  const own = units.find(({ abreviatura }) => abreviatura === fields.unidad_medida)
                  // Matches by id, since the short form is the very thing that may have changed.
                  // If unit 3 went from 'kg' to 'kilo', `own` is found by 'kg' in the old list and
                  // `renamed` by 3 in the new one. With no unit chosen `own` is undefined and
                  // nothing matches.
                  const renamed = next.find(({ id }) => id === own?.id)
                  setUnits(next)
                  // The product stores the short form and not the unit's id, so without this step
                  // it would go on holding 'kg' after the list offers 'kilo'. A unit that is gone
                  // from the new list leaves the field as it was.
                  if (renamed && renamed.abreviatura !== own?.abreviatura)
                    change({ unidad_medida: renamed.abreviatura })
                }}
              />
            </span>
          </div>
          <div className="flex items-start gap-1">
            <Field label="Moneda" hint={oldPrices} error={errors.moneda} className="min-w-0 flex-1">
              <NativeSelect
                value={fields.moneda}
                options={withHeld(
                  currencies.map(({ codigo, nombre }) => ({
                    value: codigo,
                    label: `${codigo} - ${nombre}`,
                  })),
                  fields.moneda,
                )}
                onChange={event => change({ moneda: event.target.value })}
              />
            </Field>
            <span className="mt-6.5">
              <MonedasManager onMonedasChange={setCurrencies} />
            </span>
          </div>
          {amount('precio_unitario', 'Precio de venta')}
          {amount('precio_compra', 'Precio de compra')}
          <div className="col-span-full grid gap-4 phone:grid-cols-3">
            {amount('impuesto_adicional_porcentaje', 'Impuesto adicional %')}
            {fields.tipo === 'producto' && (
              <>
                {amount('stock_minimo', 'Stock mínimo', 'Avisa cuando un almacén llega a esta cantidad')}
                {amount('stock_maximo', 'Stock máximo')}
              </>
            )}
          </div>
          <Field label="Descripción" error={errors.descripcion} className="col-span-full">
            <Textarea
              rows={3}
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
          <PhotoField
            label="Imagen"
            className="col-span-full"
            value={fields.imagen}
            stored={producto?.imagen}
            maxMB={5}
            onChange={imagen => change({ imagen })}
            error={errors.imagen}
          />
        </Card>
        <Card>
          <VariantesEditor
            variantes={fields.variantes}
            atributosVariante={atributosVariante}
            onChange={next => change({ variantes: next as (typeof fields)['variantes'] })}
            errors={errors}
          />
        </Card>
        <Card>
          <AccesoriosSection
            accesorios={fields.accesorios}
            onChange={accesorios => change({ accesorios })}
            errors={errors}
          />
        </Card>
        <Card>
          <ProductoCamposCustomSection
            camposCustom={customFields}
            valores={fields.campos_custom}
            tipoProducto={fields.tipo}
            onChange={(id, value) =>
              change(now => ({ campos_custom: { ...now.campos_custom, [id]: value } }))
            }
            onCamposChange={setCustomFields}
            errors={errors}
          />
        </Card>
        {producto && <PriceHistory entries={historialPrecios} />}
      </FormCard>
      {replaced !== undefined && (
        <CategoryDialog
          onClose={() => setReplaced(undefined)}
          onCreated={category => {
            // The spread makes a new array first, because sort works in place and would otherwise
            // alter the state React holds. Comparing by Spanish rules puts 'Ámbar' among the A's
            // instead of after 'Zinc'.
            setCategories(known =>
              [...known, category].sort((a, b) => a.nombre.localeCompare(b.nombre, 'es')),
            )
            // Whoever chose another one meanwhile means that one.
            change(now => (now.categoria_id === replaced ? { categoria_id: String(category.id) } : {}))
          }}
        />
      )}
    </AppLayout>
  )
}
