/*
 * Adds products to a contact's purchases and removes them again. Both routes take the contact from
 * the path, and it is the path that ties a line to its contact, on creation as well as on removal.
 */
import { notFound } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, post } from '../../core/routes'
import { date, idOf, max, min, number, optional, required, validate } from '../../core/validation'
import { products } from '../../finance/records'
import { usableCurrency } from '../currencies/usableCurrency'
import { MAY } from '../permissions'
import { contacts, deals } from '../records'
import { purchases } from './records'

export default [
  post(
    'crm.contactos.productos.store',
    { path: '/crm/contactos/{contacto}/productos', permission: MAY.seeContacts },
    ({ params }) => {
      const contact = contacts.findOrFail(params.contacto)
      const sent = validate(
        {
          producto_id: [required, idOf(products)],
          precio_compra: [optional, number, min(0)],
          cantidad: [optional, number, min(0)],
          moneda: [required, max(10), usableCurrency],
          fecha_compra: [optional, date],
          notas: [optional, max(1000)],
          crm_deal_id: [optional, idOf(deals)],
        },
        { labels: { producto_id: 'producto', precio_compra: 'precio', fecha_compra: 'fecha' } },
      )
      // Price and quantity left blank are stored as null, while a 0 stays 0. The contact's id is
      // spread last, so it always comes from the path.
      const { precio_compra = null, cantidad = null } = sent
      purchases.create({ ...sent, precio_compra, cantidad, crm_contacto_id: contact.id })
      return back().with({ success: 'Producto agregado exitosamente.' })
    },
  ),

  del(
    'crm.contactos.productos.destroy',
    { path: '/crm/contactos/{contacto}/productos/{producto}', permission: MAY.seeContacts },
    ({ params }) => {
      const line = purchases.findOrFail(params.producto)
      // A line of another contact is answered as not found, just like one that doesn't exist.
      // Comparing with the id of the record found, not with the raw parameter, keeps both sides of
      // the same type.
      if (line.crm_contacto_id !== contacts.findOrFail(params.contacto).id) throw notFound()
      purchases.remove(line.id)
      return back().with({ success: 'Producto eliminado exitosamente.' })
    },
  ),
]
