/*
 * Serves the staff's side of the WhatsApp catalogue: the product list, the settings, a
 * synchronisation on demand, the products for the inbox and the sending of one product. Products
 * are only read here. Saving another catalogue or asking for a synchronisation hands over to the
 * synchronising functions, which write them. Managing needs the permission to write the catalogue,
 * while the product request asks for that of reading the inbox.
 */
import { availabilityOf, canBeSent, priceOf } from '@/messaging/model/catalogue'
import { filtered, linked, sentFilters } from '../../core/lists'
import { refused } from '../../core/refusals'
import { backToList, page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { integer, matches, optional, type Rule, required, validate } from '../../core/validation'
import { sendRoute } from '../officialInbox/writable'
import { MAY } from '../permissions'
import { officialNumbers, shownNumber } from '../templates'
import { catalogProducts, catalogueSettings } from './records'
import { synchronise, synchroniseLater } from './synchronising'

/**
 * The routes work with the first record alone; undefined means that no catalogue is connected yet.
 */
const settings = () => catalogueSettings.all()[0]

const writes = { permission: MAY.writeCatalogue }
const ID = matches(/^\d{5,30}$/)

/**
 * Gives false while the number is still among the official ones, otherwise the message to show.
 */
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
      sincronizacion: settings() && { fecha: settings()!.sincronizado_at, error: settings()!.error },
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
    // Read before the save, since it decides between update and create and is compared with the
    // saved catalogue afterwards.
    const known = settings()
    const sent = validate(
      {
        catalog_id: [required, ID],
        business_id: [optional, ID],
        phone_number_id: [optional, ownNumber],
      },
      {
        record: known,
        labels: {
          catalog_id: 'ID del catálogo',
          business_id: 'ID del negocio',
          phone_number_id: 'número de WhatsApp',
        },
      },
    )
    const saved = known ? catalogueSettings.update(known.id, sent) : catalogueSettings.create(sent)
    // On a first save `known` is undefined, so the ids differ and the products are fetched. Saving
    // just another number leaves the products alone.
    if (saved.catalog_id !== known?.catalog_id) synchroniseLater(saved)
    return redirect('whatsapp.catalogo.configuracion.index').with({ success: 'Configuración guardada.' })
  }),

  post('whatsapp.catalogo.sincronizar', writes, async () => {
    // Without settings there is no catalogue id to ask the platform for.
    const present = settings()
    if (!present) throw refused('Primero conecta tu catálogo en la configuración.')
    return backToList('whatsapp.catalogo.index').with({ success: await synchronise(present) })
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
    // With a picture, name and price go along as its text; without one they are the whole message.
    return product.image_url
      ? { tipo: 'image', contenido: text, media_url: product.image_url }
      : { tipo: 'text', contenido: text }
  }),
]
