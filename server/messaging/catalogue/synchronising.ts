/*
 * Brings the stored products into line with what the platform offers. One path is awaited and ends
 * in a sentence for the person who asked; the other is sent off and its outcome handled later,
 * with an event to the company's pages. Both end in the same takeover, which runs in a
 * transaction. Because the settings may change while the platform answers, each path looks them up
 * again before it writes.
 */
import { counted } from '@/lib/format'
import type { CatalogProduct } from '@/messaging/model/catalogue'
import { broadcast } from '../../core/broadcast'
import { nowIso } from '../../core/clock'
import { currentTenant } from '../../core/context'
import { daily } from '../../core/due'
import { outside } from '../../core/outside'
import { refused } from '../../core/refusals'
import { transaction } from '../../core/transaction'
import { catalogProducts, catalogueSettings } from './records'

type Offered = Omit<CatalogProduct, 'id'>

/**
 * The sku is the digits of the retailer id: VEL-1001 gives 1001. `more` comes last and can replace
 * the availability.
 */
const offered = (retailer_id: string, name: string, category: string, price: number, more: object = {}) => ({
  ...{ retailer_id, name, category, price },
  sku: retailer_id.replace(/\D/g, ''),
  currency: 'CLP',
  availability: 'in stock',
  ...more,
})

/** What the platform has in every catalogue that it knows. */
const OFFERED: Offered[] = [
  offered('VEL-1001', 'Rollo térmico 57 × 40 mm, caja de 50', 'Insumos', 13_490),
  offered('VEL-1002', 'Terminal portátil con impresora', 'Equipos', 89_900),
  offered('VEL-1003', 'Terminal de mesón', 'Equipos', 74_500, { availability: 'available for order' }),
  offered('VEL-1005', 'Cargador de pared', 'Accesorios', 9_990),
  offered('VEL-1006', 'Base de carga para terminal', 'Accesorios', 24_990),
  offered('VEL-1007', 'Funda protectora', 'Accesorios', 7_490, { availability: 'out of stock' }),
]

/** The platform's own ids of catalogues are long. */
const SHORTEST_ID = 10

const platform = outside('catalogo-whatsapp', {
  after: 700,
  // An id of 9 characters is refused, one of 10 gets an answer.
  refuses: ({ catalog_id }: { catalog_id: string }) =>
    catalog_id.length < SHORTEST_ID
      ? `Meta no encontró el catálogo ${catalog_id} en tu cuenta de negocio.`
      : undefined,
  answer: () => OFFERED,
  answered: ({ catalog_id }, outcome) => {
    const settings = catalogueSettings.first({ catalog_id })
    // Another catalogue was chosen since.
    if (!settings) return
    // A refusal leaves the products and the time of the last success as they were and notes only
    // the reason.
    if ('answer' in outcome) takeOver(settings.id, outcome.answer)
    else catalogueSettings.update(settings.id, { error: outcome.refusal })
    // Sent after a refusal too, so that open pages can learn of the error.
    broadcast(`empresa.${currentTenant()}`, '.CatalogoEvent', { id: settings.id, accion: 'updated' })
  },
})

/** The products as the platform has them. What it has no more can't be sent, but messages and bots still name it. */
const takeOver = (id: number, products: readonly Offered[]) =>
  transaction(() => {
    // Starting from the demo products, 1006 and 1007 are new, 1001, 1002, 1003 and 1005 changed,
    // since their availability is spelt differently, and 1004 is withdrawn.
    const counts = { nuevos: 0, cambiados: 0, retirados: 0 }
    for (const product of products) {
      const known = catalogProducts.first({ retailer_id: product.retailer_id })
      // Compares just the fields that the platform sends, so the local id doesn't count as a
      // difference.
      const isSame =
        known && (Object.keys(product) as (keyof Offered)[]).every(field => known[field] === product[field])
      if (isSame) continue
      if (known) catalogProducts.update(known.id, product)
      else catalogProducts.create(product)
      counts[known ? 'cambiados' : 'nuevos']++
    }
    const present = new Set(products.map(({ retailer_id }) => retailer_id))
    for (const gone of catalogProducts.where(({ retailer_id }) => !present.has(retailer_id))) {
      // Withdrawn before: counting it again would report news at every synchronisation.
      if (gone.availability === 'discontinued') continue
      catalogProducts.update(gone.id, { availability: 'discontinued' })
      counts.retirados++
    }
    // In the same transaction as the products, so the time never vouches for a takeover that
    // failed halfway.
    catalogueSettings.update(id, { sincronizado_at: nowIso(), error: null })
    return counts
  })

/** While somebody waits for it. */
export async function synchronise({ id, catalog_id }: { id: number; catalog_id: string }): Promise<string> {
  const products = await platform.ask({ catalog_id })
  // Both the record and its catalogue must still match, or the products of the former catalogue
  // would replace those of the new one.
  if (!catalogueSettings.first({ id, catalog_id }))
    throw refused('Alguien eligió otro catálogo mientras tanto.')
  const { nuevos, cambiados, retirados } = takeOver(id, products)
  // A count of zero is falsy and drops out, so the sentence names only what happened.
  const news = [
    nuevos && counted(nuevos, 'producto nuevo', 'productos nuevos'),
    cambiados && counted(cambiados, 'actualizado', 'actualizados'),
    retirados && counted(retirados, 'retirado', 'retirados'),
  ].filter(Boolean)
  return news.length ? `Catálogo sincronizado: ${news.join(', ')}.` : 'El catálogo ya estaba al día.'
}

/** By itself, as after other settings and every night. */
export const synchroniseLater = ({ catalog_id }: { catalog_id: string }) => platform.send({ catalog_id })

daily('whatsapp.catalogo', '04:00', () => catalogueSettings.all().forEach(synchroniseLater))
