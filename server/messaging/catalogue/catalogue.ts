import { availabilityOf, type CatalogProduct, canBeSent, priceOf } from '@/messaging/model/catalogue'
import { filtered, linked, sentFilters } from '../../core/lists'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { integer, matches, optional, type Rule, required, validate } from '../../core/validation'
import { sendRoute } from '../officialInbox/writable'
import { MAY } from '../permissions'
import { officialNumbers, shownNumber } from '../templates'

/** What the company offers in its WhatsApp catalogue. */
export const catalogProducts = collection<CatalogProduct>('whatsapp_productos')

/** Which catalogue of the platform is shown, and on which number. */
type CatalogueSettings = {
  id: number
  catalog_id: string
  business_id?: string | null
  phone_number_id?: string | null
}
export const catalogueSettings = collection<CatalogueSettings>('whatsapp_catalogo_configuracion')
const settings = () => catalogueSettings.all()[0]

const writes = { permission: MAY.writeCatalogue }
const ID = matches(/^\d{5,30}$/)

const ownNumber: Rule = {
  check: id => !officialNumbers.first({ phone_number_id: String(id) }) && 'Este número ya no existe.',
}

export default [
  get('whatsapp.catalogo.index', writes, () =>
    page('messaging/catalogue/Catalogue', {
      productos: linked(
        filtered(catalogProducts.all(), {
          search: ['name', 'sku', 'retailer_id', 'category'],
          filters: [{ availability: (product, wanted) => availabilityOf(product) === wanted }],
          sort: 'name',
        }),
      ),
      configurado: settings() !== undefined,
      filtros: sentFilters(),
    }),
  ),

  get('whatsapp.catalogo.configuracion.index', writes, () =>
    page('messaging/catalogue/CatalogoConfiguracion', {
      configuracion: settings() ?? null,
      numerosWhatsApp: officialNumbers.all().map(shownNumber),
    }),
  ),

  post('whatsapp.catalogo.configuracion.store', writes, () => {
    const known = settings()
    const sent = validate(
      {
        catalog_id: [required, ID],
        business_id: [optional, ID],
        phone_number_id: [optional, ownNumber],
      },
      {
        record: known,
        labels: { catalog_id: 'ID del catálogo', business_id: 'ID del negocio' },
      },
    )
    if (known) catalogueSettings.update(known.id, sent)
    else catalogueSettings.create(sent)
    return redirect('whatsapp.catalogo.configuracion.index').with({ success: 'Configuración guardada.' })
  }),

  get('whatsapp.catalogo.api.productos', { permission: MAY.readInbox }, () => ({
    success: true,
    productos: catalogProducts.all(),
  })),

  sendRoute('whatsapp.catalogo.enviar', () => {
    const { producto_id } = validate({ producto_id: [required, integer] })
    const product = catalogProducts.findOrFail(producto_id)
    if (!canBeSent(product)) throw refused('Este producto no tiene stock.')
    const text = [product.name, priceOf(product)].join('\n')
    return product.image_url
      ? { tipo: 'image', contenido: text, media_url: product.image_url }
      : { tipo: 'text', contenido: text }
  }),
]
