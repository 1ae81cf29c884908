/*
 * Fills the product collection with five examples and stores the two drawings they use. The
 * drawings are stored first, because the products keep only their paths. The variations give the
 * list and the sending different cases to deal with.
 */
import { storeBytes } from '../../core/storage'
import { catalogProducts } from './records'

const picture = (color: string, shape: string) =>
  `/storage/${storeBytes(
    `<svg xmlns="http://www.w3.org/2000/svg" width="320" height="320" viewBox="0 0 320 320"><rect width="320" height="320" fill="${color}"/>${shape}</svg>`,
    'catalogo',
    '.svg',
  )}`

const TERMINAL =
  '<rect x="96" y="40" width="128" height="240" rx="18" fill="#27303f"/><rect x="112" y="60" width="96" height="72" rx="5" fill="#bfe3d0"/><g fill="#6b7891"><rect x="112" y="150" width="26" height="20" rx="4"/><rect x="147" y="150" width="26" height="20" rx="4"/><rect x="182" y="150" width="26" height="20" rx="4"/></g>'
const ROLL =
  '<circle cx="160" cy="160" r="92" fill="#fff" stroke="#c9ced8" stroke-width="6"/><circle cx="160" cy="160" r="28" fill="#c9a877"/>'

/** One without stock, one without a price, one without a picture. */
export default function demo() {
  // Stored once and shared by both terminals, so two products point to the same file.
  const terminal = picture('#dfe8f3', TERMINAL)
  const roll = picture('#f2ead8', ROLL)
  // The id feeds both codes: 5 gives VEL-1005 and the sku 1005. `more` is spread last, so it can
  // replace the availability, as product 3 does.
  const add = (id: number, name: string, category: string, price: number | null, more: object = {}) =>
    catalogProducts.create({
      id,
      name,
      category,
      price,
      currency: 'CLP',
      retailer_id: `VEL-${1000 + id}`,
      sku: String(1000 + id),
      availability: 'in_stock',
      ...more,
    })
  add(1, 'Rollo térmico 57 × 40 mm, caja de 50', 'Insumos', 12_990, { image_url: roll })
  add(2, 'Terminal portátil con impresora', 'Equipos', 89_900, { image_url: terminal })
  add(3, 'Terminal de mesón', 'Equipos', 74_500, { image_url: terminal, availability: 'out_of_stock' })
  add(4, 'Instalación en local', 'Servicios', null)
  add(5, 'Cargador de pared', 'Accesorios', 9_990)
}
