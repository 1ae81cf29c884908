/*
 * Puts a catalogue product into words: its price as text, and its availability in the spaced
 * spelling that the keys of the states use.
 */
import { formatMoney } from '@/lib/format'
import { defineVocabulary } from '@/ui/vocabulary'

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
  /** The platform writes `in stock`, older records `in_stock`. */
  availability: string
  image_url?: Text
}

/**
 * A price of 0 reads `Sin precio` like a missing one, and an empty currency also falls back to
 * CLP.
 */
export const priceOf = ({ price, currency }: Pick<CatalogProduct, 'price' | 'currency'>) =>
  price ? formatMoney(price, currency || 'CLP', { decimals: [0, 2] }) : 'Sin precio'

export const productStates = defineVocabulary({
  'in stock': { label: 'En stock', tone: 'success' },
  'out of stock': { label: 'Agotado', tone: 'error' },
  'available for order': { label: 'Bajo pedido', tone: 'primary' },
  discontinued: { label: 'Descontinuado', tone: 'neutral' },
})

export const availabilityOf = ({ availability }: Pick<CatalogProduct, 'availability'>) =>
  availability.replaceAll('_', ' ')

/**
 * `in_stock` passes too, as its underscore is gone before comparing; `available for order` does
 * not.
 */
export const canBeSent = (product: Pick<CatalogProduct, 'availability'>) =>
  availabilityOf(product) === 'in stock'
