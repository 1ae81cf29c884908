/*
 * Manages the products of finance with their variants, accessories, custom fields and price
 * history, and the definitions of those custom fields. A product that is sent passes the rules,
 * then saving, which checks what spans several fields and shapes the values to be stored, and then
 * saved, which does what needs the stored record. The removing hook guards deletion by looking for
 * traces in stock, movements, counts and contacts' purchases. Custom fields tie both resources
 * together: their definitions decide which rules and labels a product gets, and its values are
 * kept under their ids.
 */
import type {
  CategoriaInventario,
  Product,
  ProductoCampoCustom,
  ProductVariant,
} from '@/finance/model/products'
import { nowIso } from '../../core/clock'
import { currentVisit } from '../../core/context'
import { customDefinition, customFieldLabels, customFieldRules } from '../../core/customFields'
import { linked } from '../../core/lists'
import { type FieldErrors, invalid, refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { personName } from '../../core/staff'
import {
  flag,
  idOf,
  image,
  integer,
  max,
  min,
  number,
  oneOf,
  optional,
  type Rule,
  record,
  required,
  unique,
} from '../../core/validation'
import { purchases } from '../../crm/contacts/records'
import { usableCurrency } from '../../crm/currencies/usableCurrency'
import { currencyChoices } from '../invoices/invoices'
import { MAY } from '../permissions'
import {
  adjustments,
  movements,
  priceHistory,
  productFields,
  products,
  stock,
  stockCategories,
  units,
  variantAttributes,
} from '../records'
import { withStock } from '../stock/shown'

/**
 * Serves for the stock limits too: optional, and never below zero.
 */
const price = [optional, number, min(0), max(999_999_999_999)] as const
const writing = {
  create: MAY.writeStock,
  edit: MAY.writeStock,
  store: MAY.writeStock,
  update: MAY.writeStock,
  destroy: MAY.writeStock,
}

/** A scan takes the first product whose code or barcode it is: no two may share one. */
const ownCode: Rule = {
  check: (value, { record }) => {
    // Both columns are searched for either field, so a barcode can't repeat another product's
    // code. The product being saved is left out, or it could not keep its own; a new one has no id
    // and is compared with all.
    const other = products.first(
      ({ id, codigo, codigo_barras }) => id !== record?.id && [codigo, codigo_barras].includes(String(value)),
    )
    return other && `Ya es un código de ${other.nombre}.`
  },
}

/** One out of use, or a short form of before, belongs to the product still. */
const knownUnit: Rule = {
  check: (value, { record }) =>
    !units.first({ abreviatura: String(value), activo: true }) &&
    products.find(record?.id)?.unidad_medida !== value &&
    'La unidad no es válida.',
}

/**
 * Any row other than zero counts, a negative one too: it is still an open balance in some
 * warehouse.
 */
const hasStock = (producto_id: number) =>
  stock.first(row => row.producto_id === producto_id && row.cantidad !== 0) !== undefined

/**
 * Values are kept under the field's id as text, hence the conversion before the lookup.
 */
const heldValue = ({ id }: { id: number }, field: { id: number | string }) =>
  products.find(id)?.campos_custom?.[String(field.id)]

const fieldsFor = (tipo: unknown) =>
  productFields.where(({ aplica_a }) => aplica_a === 'ambos' || aplica_a === tipo)

const PRICES = ['precio_unitario', 'precio_compra'] as const

type Priced = { precio_unitario?: number | null; precio_compra?: number | null }

/** Each price that changed, of the product and of its variants. */
function notePrices(before: Product | undefined, after: Product, usuario: string) {
  // Compares one priced thing with its former self. Without a former self the old price is null,
  // so every price it has makes an entry.
  const note = (old: Priced | undefined, now: Priced, variante: string | null) => {
    for (const campo of PRICES) {
      const [precio_anterior, precio_nuevo] = [old?.[campo] ?? null, now[campo] ?? null]
      // Clearing a price leaves no entry. Going from 1000 to none and later to 1200 gives one
      // entry for the second step, with null as the price before.
      if (precio_nuevo === null || precio_nuevo === precio_anterior) continue
      const entry = { producto_id: after.id, campo, variante, precio_anterior, precio_nuevo, usuario }
      priceHistory.create({ ...entry, fecha: nowIso() })
    }
  }
  note(before, after, null)
  // Variants are matched by id, not by name or place, so renaming or reordering them makes no
  // entries. This is why variantsOf has to keep their ids.
  for (const variant of after.variantes)
    note(
      before?.variantes.find(({ id }) => id === variant.id),
      variant,
      variant.nombre,
    )
}

const { compare } = new Intl.Collator('es')
const categoryChoices = (condition: (category: CategoriaInventario) => boolean = () => true) =>
  stockCategories
    .where(condition)
    .map(({ id, nombre, color }) => ({ id, nombre, color }))
    .sort((one, other) => compare(one.nombre, other.nombre))

const elapsed = new Intl.RelativeTimeFormat('es-CL', { numeric: 'auto' })
function sinceThen(moment: string): string {
  // Past moments come out negative. 130 minutes ago is -130, below the limit of -60, and becomes
  // -2 hours; 1500 minutes ago is below -1440 and becomes -1 day, which is worded as yesterday.
  const minutes = Math.round((Date.parse(moment) - Date.parse(nowIso())) / 60_000)
  if (minutes > -60) return elapsed.format(minutes, 'minute')
  if (minutes > -1440) return elapsed.format(Math.round(minutes / 60), 'hour')
  return elapsed.format(Math.round(minutes / 1440), 'day')
}

/**
 * Turned round so that the entries recorded last come first.
 */
const historyOf = (id: number) =>
  priceHistory
    .where({ producto_id: id })
    .toReversed()
    .map(entry => ({ ...entry, fecha_diff: sinceThen(entry.fecha) }))

const RULES = {
  codigo: [required, max(50), ownCode],
  codigo_barras: [optional, max(50), ownCode],
  nombre: [required, max(255)],
  descripcion: [optional, max(2000)],
  tipo: [required, oneOf('producto', 'servicio')],
  categoria_id: [optional, idOf(stockCategories)],
  unidad_medida: [optional, max(20), knownUnit],
  moneda: [optional, max(10), usableCurrency],
  precio_unitario: price,
  precio_compra: price,
  impuesto_adicional_porcentaje: [optional, number, min(0), max(100)],
  stock_minimo: price,
  stock_maximo: price,
  imagen: [optional, image, max(5_000)],
  'variantes.*.id': [optional, integer],
  'variantes.*.nombre': [required, max(150)],
  'variantes.*.sku': [optional, max(60)],
  'variantes.*.precio_unitario': price,
  'variantes.*.precio_compra': price,
  'variantes.*.atributos': [optional, record],
  'variantes.*.stock': [optional, integer, min(0)],
  'variantes.*.activo': [flag],
  'accesorios.*.nombre': [required, max(150)],
  'accesorios.*.valor': [optional, max(255)],
  'accesorios.*.precio': price,
  'accesorios.*.incluido': [flag],
} as const

const LABELS = {
  codigo: 'código',
  codigo_barras: 'código de barras',
  'variantes.*.nombre': 'nombre de la variante',
  'accesorios.*.nombre': 'nombre del accesorio',
}

/** Only fields that apply to the kind are asked for. */
const productRules = () => ({
  ...RULES,
  ...customFieldRules(fieldsFor(currentVisit().input.tipo), heldValue),
})

/** Variants keep their ids; two with one SKU can't be told apart. */
function variantsOf(sent: readonly ProductVariant[], product?: Product): ProductVariant[] {
  // Errors are gathered under the place of each variant and thrown together after the loop, so the
  // form can mark all repeated SKUs at once.
  const errors: FieldErrors = {}
  const skus = sent.map(({ sku }) => sku)
  const known = new Set(product?.variantes.map(({ id }) => id))
  // New ids go on from the highest the product has now. With 1 and 3 known, sending 3 and two new
  // ones gives 3, 4 and 5; variant 1 wasn't sent and is gone.
  let highest = Math.max(0, ...known)
  const variants = sent.map((variant, index) => {
    // The first variant with a SKU keeps it and later ones get the error. Variants without a SKU
    // don't clash.
    if (variant.sku && skus.indexOf(variant.sku) !== index)
      errors[`variantes.${index}.sku`] = 'Otra variante ya tiene este SKU.'
    // An id that isn't among this product's own is replaced by a new one, so a sent id can't bring
    // in a foreign number.
    return {
      id: known.has(variant.id) ? variant.id : ++highest,
      nombre: variant.nombre,
      sku: variant.sku ?? null,
      precio_unitario: variant.precio_unitario ?? null,
      precio_compra: variant.precio_compra ?? null,
      atributos: Object.fromEntries(
        Object.entries(variant.atributos ?? {}).map(([name, value]) => [name, String(value ?? '')]),
      ),
      stock: variant.stock ?? 0,
      activo: variant.activo ?? true,
    }
  })
  if (Object.keys(errors).length > 0) throw invalid(errors)
  return variants
}

/**
 * Sent values go over the held ones, and whatever wasn't sent stays, such as fields of the other
 * kind after a change of type. Null is stored as empty text.
 */
const givenValues = (sent: Record<string, unknown> | undefined, product?: Product) => ({
  ...product?.campos_custom,
  ...Object.fromEntries(Object.entries(sent ?? {}).map(([id, value]) => [id, String(value ?? '')])),
})

export default [
  ...resource<Product>('finanzas.productos', {
    records: products,
    permission: [MAY.seeProducts, MAY.writeStock],
    permissions: writing,
    screens: {
      index: 'finance/products/ProductsIndex',
      create: 'finance/products/ProductCreate',
      edit: 'finance/products/ProductEdit',
    },
    props: { list: 'productos', record: 'producto' },
    search: ['nombre', 'codigo', 'codigo_barras'],
    filters: ['tipo', 'categoria_id'],
    sort: 'nombre',
    shape: (rows, options) => linked(rows, { ...options, size: 25 }),
    show: product => ({ ...product, ...withStock([product])[0] }),
    listProps: () => ({ categorias: categoryChoices() }),
    // A category out of use is still offered to the product that has it, or the form could not
    // show its present choice.
    formProps: (_, product) => ({
      categorias: categoryChoices(({ activo, id }) => activo || id === product?.categoria_id),
      unidades: units.where({ activo: true }),
      monedas: currencyChoices(),
      camposCustom: productFields.all(),
      atributosVariante: variantAttributes.all(),
      historialPrecios: product ? historyOf(product.id) : [],
    }),
    files: { imagen: 'productos' },
    // A getter, because the rules depend on the type sent in the current visit and on the fields
    // defined by then. A plain value would be fixed when the module loads.
    get rules() {
      return productRules()
    },
    get labels() {
      return { ...LABELS, ...customFieldLabels(productFields.all()) }
    },
    texts: {
      stored: 'Producto creado exitosamente.',
      updated: 'Producto actualizado exitosamente.',
      destroyed: 'Producto eliminado exitosamente.',
    },
    // Runs before the record is written, so `product` still has the old values, and is missing for
    // a new one. All refusals come before notePrices: a rejected form leaves no price history.
    saving: ({ variantes, accesorios, campos_custom, ...values }, product, { user }) => {
      if (product && values.tipo === 'servicio' && hasStock(product.id))
        throw invalid({ tipo: 'Tiene stock: un servicio no se guarda en almacenes.' })
      // Compared only when both are set and not zero. Equal limits are refused: 10 and 10 fail, 10
      // and 11 pass.
      const { stock_minimo, stock_maximo } = values
      if (stock_minimo && stock_maximo && stock_maximo <= stock_minimo)
        throw invalid({ stock_maximo: 'Debe ser mayor que el mínimo.' })
      const next = {
        ...values,
        variantes: variantsOf(variantes ?? [], product),
        accesorios: accesorios ?? [],
        campos_custom: givenValues(campos_custom, product),
      }
      // The sent values are laid over the old product, so a price that wasn't sent counts as
      // unchanged. New products have no id for the entries yet; theirs are noted in saved.
      if (product) notePrices(product, { ...product, ...next }, personName(user.id) ?? '')
      // Adds up the variants' own stock: 3 and 5 give 8, and a product without variants gets 0.
      return { ...next, stock_total: next.variantes.reduce((sum, { stock }) => sum + stock, 0) }
    },
    saved: (product, action, { user }) => {
      if (action === 'stored') notePrices(undefined, product, personName(user.id) ?? '')
      if (action !== 'destroyed') return
      // Only rows at zero can be left here, since removing refuses a product with any other; they
      // go along with it.
      for (const row of stock.where({ producto_id: product.id })) stock.remove(row.id)
    },
    removing: ({ id, nombre }) => {
      // The first reason that applies is the one named in the refusal. Movements and counts are
      // searched item by item, as one record may list many products.
      const reason =
        (hasStock(id) && 'tiene stock') ||
        (movements.first(({ items }) => items.some(({ producto_id }) => producto_id === id)) &&
          'tiene movimientos') ||
        (adjustments.first(({ items }) => items.some(({ producto_id }) => producto_id === id)) &&
          'está en un conteo') ||
        (purchases.first({ producto_id: id }) && 'está entre las compras de un contacto')
      if (reason) throw refused(`${nombre} ${reason} y se queda.`)
    },
  }),

  ...resource<ProductoCampoCustom>('api.v1.finanzas.producto-campos-custom', {
    records: productFields,
    only: ['index', 'store', 'update', 'destroy'],
    permission: [MAY.seeProducts, MAY.writeStock],
    permissions: writing,
    shape: rows => ({ data: rows }),
    rules: {
      nombre: [required, max(100), unique(productFields, 'nombre')],
      grupo: [optional, max(60)],
      aplica_a: [optional, oneOf('ambos', 'producto', 'servicio')],
      unidad_medida: [optional, max(20)],
      ...customDefinition.rules,
    },
    // A field without a kind is stored as applying to both, because fieldsFor matches that word or
    // the exact type and would pass over an empty one.
    saving: values => ({ ...customDefinition.saving(values), aplica_a: values.aplica_a ?? 'ambos' }),
  }),
]
