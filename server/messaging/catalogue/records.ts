import type { CatalogProduct } from '@/messaging/model/catalogue'
import { collection } from '../../core/records'

/** What the company offers in its WhatsApp catalogue. */
export const catalogProducts = collection<CatalogProduct>('whatsapp_productos')

/** Which catalogue of the platform is shown, and on which number. */
type CatalogueSettings = {
  id: number
  catalog_id: string
  business_id?: string | null
  phone_number_id?: string | null
  sincronizado_at?: string | null
  /** Why the platform gave no products the last time. */
  error?: string | null
}
export const catalogueSettings = collection<CatalogueSettings>('whatsapp_catalogo_configuracion')
