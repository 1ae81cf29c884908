import { formatMoney } from '@/lib/format'

type Text = string | null | undefined

/** A product of the company's WhatsApp catalogue. */
export type CatalogProduct = {
  id: number
  retailer_id: string
  name: string
  sku?: Text
  category?: Text
  price?: number | null
  /** Pesos where it is missing. */
  currency?: Text
  /** `in_stock` when it can be sent. */
  availability: string
  image_url?: Text
}

export const priceOf = ({ price, currency }: Pick<CatalogProduct, 'price' | 'currency'>) =>
  price ? formatMoney(price, currency || 'CLP', { decimals: [0, 2] }) : 'Sin precio'
