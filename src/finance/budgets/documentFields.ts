/*
 * Turns stored documents and catalogue products into the texts a document form edits.
 * `documentFields` builds the whole form from a stored document or from defaults, and `fieldsFrom`
 * builds on it to start a proforma from a budget. `withProduct` and `inCurrency` give partial
 * changes for the caller to merge; they don't alter the line or form they start from.
 */
import type { CommercialDocument } from '@/finance/budgets/documentKinds'
import type { Producto } from '@/finance/budgets/ProductoSearchInput'
import { storedTerms } from '@/finance/model/budgetTotals'
import { additionalTax, salePrice } from '@/finance/model/products'
import { today } from '@/lib/format'

/**
 * Normalises through a number: '12.50' becomes '12.5', while null, '' and unreadable text become
 * '0'.
 */
const amount = (value: number | string | null | undefined) => String(Number(value) || 0)

/** Amounts are texts, as `AmountInput` holds them. */
export type DocumentLine = {
  /**
   * Null for a line that has no stored counterpart in this document.
   */
  id: number | null
  producto_id: string
  codigo: string
  descripcion: string
  cantidad: string
  unidad_medida: string
  precio_unitario: string
  descuento_porcentaje: string
  impuesto_adicional_porcentaje: string
  notas: string
}

/**
 * The default unit applies when no argument is given; an explicit '' stays ''.
 */
export const newLine = (unit = 'unidad'): DocumentLine => ({
  id: null,
  producto_id: '',
  codigo: '',
  descripcion: '',
  cantidad: '1',
  unidad_medida: unit,
  precio_unitario: '0',
  descuento_porcentaje: '0',
  impuesto_adicional_porcentaje: '0',
  notas: '',
})

/**
 * Optional texts and ids become '' instead of null, so inputs always get a string.
 */
const typedLine = (line: CommercialDocument['items'][number]): DocumentLine => ({
  id: line.id ?? null,
  producto_id: String(line.producto_id ?? ''),
  codigo: line.codigo ?? '',
  descripcion: line.descripcion,
  cantidad: amount(line.cantidad),
  unidad_medida: line.unidad_medida ?? '',
  precio_unitario: amount(line.precio_unitario),
  descuento_porcentaje: amount(line.descuento_porcentaje),
  impuesto_adicional_porcentaje: amount(line.impuesto_adicional_porcentaje),
  notas: line.notas ?? '',
})

/** What the catalogue asks for in another currency is no price of the document. */
export const isForeign = (product: Producto | undefined, currency: string) =>
  Boolean(product?.moneda && product.moneda !== currency && salePrice(product))

/** The line takes what the catalogue says; quantity, discount and notes stay. */
export const withProduct = (product: Producto, currency: string): Partial<DocumentLine> => ({
  producto_id: String(product.id),
  codigo: product.codigo ?? '',
  descripcion: product.descripcion ? `${product.nombre} - ${product.descripcion}` : product.nombre,
  unidad_medida: product.unidad_medida || 'unidad',
  precio_unitario: isForeign(product, currency) ? '' : amount(salePrice(product)),
  impuesto_adicional_porcentaje: amount(additionalTax(product)),
})

/** In another currency, what came from the catalogue costs something else: what it asks for in that one, or what somebody types. */
export const inCurrency =
  (moneda: string, products: readonly Producto[]) =>
  (now: DocumentFields): Partial<DocumentFields> => ({
    moneda,
    items: now.items.map(line => {
      // False when the currency stays the same, undefined for a free line or an unknown product;
      // either way the line is kept as it is.
      const product = moneda !== now.moneda && products.find(({ id }) => String(id) === line.producto_id)
      // Only the price is taken over, so an edited description survives. Going from CLP to EUR, a
      // product with a nonzero price in USD gives ''; going to USD, it gives its sale price. A
      // price typed on a linked line is replaced as well.
      return product ? { ...line, precio_unitario: withProduct(product, moneda).precio_unitario! } : line
    }),
  })

type Start = { deal_id?: number | null; titulo?: string; moneda?: string | null }

/**
 * A stored document keeps its own gaps: without an issue date the field is '', not today. A new
 * one gets today, 30 days, 19 percent tax, 'borrador' and one blank line. `start` fills title,
 * deal and currency where the document has none.
 */
export function documentFields(document: CommercialDocument | undefined, start: Start = {}) {
  return {
    titulo: document?.titulo ?? start.titulo ?? '',
    crm_deal_id: String(document?.crm_deal_id ?? start.deal_id ?? ''),
    crm_empresa_id: String(document?.crm_empresa_id ?? ''),
    moneda: document?.moneda || start.moneda || 'CLP',
    fecha_emision: document ? (document.fecha_emision ?? '').slice(0, 10) : today(),
    dias_validez: String(document ? (document.dias_validez ?? '') : 30),
    descuento_global_porcentaje: amount(document?.descuento_global_porcentaje),
    impuesto_porcentaje: String(document ? storedTerms(document).impuesto_porcentaje : 19),
    descripcion: document?.descripcion ?? '',
    condiciones_comerciales: document?.condiciones_comerciales ?? '',
    observaciones: document?.observaciones ?? '',
    estado: document?.estado ?? 'borrador',
    presupuesto_id: String(document?.presupuesto_id ?? ''),
    items: document?.items.length ? document.items.map(typedLine) : [newLine(document ? 'unidad' : '')],
  }
}

/** A proforma offers what the customer has accepted, from today on. */
export function fieldsFrom(budget: CommercialDocument): DocumentFields {
  // An empty call yields the defaults of a new document, so date, validity and state aren't
  // inherited from the budget.
  const { fecha_emision, dias_validez, estado } = documentFields(undefined)
  // The overrides must follow the spread to win. Lines lose their ids, so they count as new lines
  // and not as the budget's; a budget without lines gives an empty list here.
  return {
    ...documentFields(budget),
    crm_empresa_id: String(budget.crm_empresa?.id ?? ''),
    presupuesto_id: String(budget.id),
    fecha_emision,
    dias_validez,
    estado,
    items: budget.items.map(line => ({ ...typedLine(line), id: null })),
  }
}

/**
 * Derived from the result, so a field added to `documentFields` appears here by itself.
 */
export type DocumentFields = ReturnType<typeof documentFields>
