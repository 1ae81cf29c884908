import { type CatalogProduct, priceOf } from '@/messaging/model/catalogue'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { get } from '../../core/routes'
import { integer, required, validate } from '../../core/validation'
import { sendRoute } from '../officialInbox/writable'
import { MAY } from '../permissions'

/** What the company offers in its WhatsApp catalogue. */
export const catalogProducts = collection<CatalogProduct>('whatsapp_productos')

export default [
  get('whatsapp.catalogo.api.productos', { permission: MAY.readInbox }, () => ({
    success: true,
    productos: catalogProducts.all(),
  })),

  sendRoute('whatsapp.catalogo.enviar', () => {
    const { producto_id } = validate({ producto_id: [required, integer] })
    const product = catalogProducts.findOrFail(producto_id)
    if (product.availability !== 'in_stock') throw refused('Este producto no tiene stock.')
    const text = [product.name, priceOf(product)].join('\n')
    return product.image_url
      ? { tipo: 'image', contenido: text, media_url: product.image_url }
      : { tipo: 'text', contenido: text }
  }),
]
