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
  variantes: ProductVariant[]
  stock_total: number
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
