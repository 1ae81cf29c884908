import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** Something that is sold, bought or kept in a warehouse. */
export type Product = {
  id: number
  codigo: string
  codigo_barras?: Text
  nombre: string
  descripcion?: Text
  tipo: 'producto' | 'servicio'
  categoria_id?: number | null
  /** The short form of a unit of measure. */
  unidad_medida?: Text
  precio_unitario?: number | null
  precio_compra?: number | null
  /** Other servers' names for the price and the tax: read them with `salePrice` and `additionalTax`. */
  precio_venta?: number | null
  impuesto_porcentaje?: number | null
  impuesto_adicional_porcentaje?: number | null
  /** The code of a currency of the CRM; pesos where there is none. */
  moneda?: Text
  imagen?: Text
  /** Limits of each warehouse's stock. */
  stock_minimo?: number | null
  stock_maximo?: number | null
  variantes: ProductVariant[]
  accesorios?: ProductAccessory[]
  /** By the id of the company's own field. */
  campos_custom?: Record<string, string>
  /** As records keep it, what was typed at the variants; as pages get it, what lies in the warehouses. */
  stock_total: number
}

type ProductAccessory = {
  nombre: string
  valor?: Text
  precio?: number | string | null
  incluido: boolean
}

/** A field that the company added to its products. */
export type ProductoCampoCustom = {
  id: number
  nombre: string
  tipo: string
  opciones: string[]
  es_requerido: boolean
  placeholder?: Text
  grupo?: Text
  aplica_a: 'ambos' | 'producto' | 'servicio'
  unidad_medida?: Text
}

/** Of which variants are made: "Talla" with S, M and L. */
export type AtributoVariante = { id: number; nombre: string; valores: string[] }

export type PriceHistoryEntry = {
  id: number
  producto_id: number
  fecha: string
  campo: 'precio_unitario' | 'precio_compra' | (string & {})
  variante?: Text
  precio_anterior: number | null
  precio_nuevo: number
  usuario: string
}

export type CategoriaInventario = {
  id: number
  nombre: string
  codigo: string
  descripcion?: Text
  color?: Text
  parent_id?: number | null
  activo: boolean
}

export type ProductVariant = {
  id: number
  /** The chosen attributes: "Negro / 2 m". */
  nombre: string
  sku?: Text
  /** Empty prices are those of the product. */
  precio_unitario?: number | null
  precio_compra?: number | null
  atributos: Record<string, string>
  stock: number
  activo: boolean
}

export const productKinds = defineVocabulary({
  producto: { label: 'Producto', tone: 'info' },
  servicio: { label: 'Servicio', tone: 'neutral' },
})

export const salePrice = ({ precio_unitario, precio_venta }: Partial<Product>) =>
  Number(precio_unitario) || Number(precio_venta) || 0

export const additionalTax = ({ impuesto_adicional_porcentaje, impuesto_porcentaje }: Partial<Product>) =>
  Number(impuesto_adicional_porcentaje) || Number(impuesto_porcentaje) || 0
