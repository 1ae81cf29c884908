/*
 * Fills the demo with merchants, their contacts and their terminals, after granting two roles the
 * permissions to see them. Names, phones and counts are worked out from the ids by remainders
 * instead of at random, so the same shops give the same data on every run. Road merchants come
 * first, then the shops with contacts and serials, and at last a few shops are repeated under the
 * owner's tenant.
 */
import { asTenant } from '../../core/context'
import { grant } from '../../core/demo'
import { entryOf } from '../serials/inventory'
import { terminalSerials } from '../serials/serials'
import { DEMO_MERCHANTS } from './demoMerchants'
import { DEMO_SHOPS } from './demoShops'
import { merchantContacts, merchants } from './records'

const PEOPLE = [
  'Ana Poblete',
  'Jorge Riquelme',
  'Paula Cortés',
  'Hernán Vidal',
  'Ximena Rojas',
  'Raúl Salinas',
  'Gloria Peña',
]
const POSITIONS = ['Dueña', 'Encargado de local', 'Cajera', 'Administrador']

/** The company that owns the platform: its incidents get their numbers by themselves. */
const OWNER = 1

export default function demo() {
  for (const role of ['Agente', 'Coordinador']) {
    grant(role, ['ver comercios', 'ver contactos de comercios', 'crear incidentes'])
  }
  fillRoadMerchants()
  for (const shop of DEMO_SHOPS) {
    merchants.create(shop)
    fillContacts(shop.id, shop.codigo_comercio)
    // Between none and two terminals: shop 6 has none, shop 5 has two, VX5104 and VX5204.
    const count = shop.id % 3
    for (let number = 1; number <= count; number++) {
      const serie = `VX${shop.id}${number}04`
      // `retirada` is copied from the inventory so that both tell the same, which needs the
      // inventory's entries to be there already; a serial without an entry counts as still
      // standing.
      terminalSerials.create({
        serie,
        codigo_comercio: shop.codigo_comercio,
        ddll: `DDLL-${shop.id * 31 + number}`,
        retirada: entryOf(serie)?.retirada === true,
        valorizado: 89_900,
      })
    }
  }
  asTenant(OWNER, () => {
    // The copies need ids and codes of their own: shop 5 becomes 805, and 'C-3' in its code turns
    // into 'V-9'. The contact takes the code from the created merchant, so it belongs to the copy.
    for (const { id, ...shop } of DEMO_SHOPS.slice(0, 6)) {
      const { codigo_comercio } = merchants.create({
        ...shop,
        id: id + 800,
        codigo_comercio: shop.codigo_comercio.replace('C-3', 'V-9'),
      })
      merchantContacts.create({ codigo_comercio, contacto: 'Ana Poblete', telefono: `+5698000${id}1` })
    }
  })
}

/** The merchants of the technicians' road, whose people stand beside their incidents. */
function fillRoadMerchants() {
  let id = 0
  for (const { contact: _, ...shop } of DEMO_MERCHANTS.values()) {
    // `index` is the place from 0 and `id` the number from 1, so the first merchant has id 1, the
    // category 'Alimentos' and the rut 77.410.118-1.
    const index = id++
    merchants.create({
      id,
      codigo_comercio: shop.codigo_comercio,
      nombre_fantasia: shop.nombre_fantasia,
      razon_social: shop.razon_social,
      rut: `77.4${id}0.118-${id % 10}`,
      categoria: index % 2 ? 'Salud' : 'Alimentos',
      region: shop.region_validada,
      comuna: shop.comuna_validada,
      ciudad: shop.ciudad_validada,
      direccion: shop.direccion_validada,
      numero: shop.numero_validado,
      local: shop.local_validado,
      dir_concat: shop.dir_concat,
      latitud: shop.latitud,
      longitud: shop.longitud,
    })
  }
}

/** Numbers with and without the country's code, a landline, someone nobody reaches, and shops without anybody. */
function fillContacts(id: number, codigo_comercio: string) {
  // Multiples of 8 get nobody, the others one to three: shop 3 has one contact, shop 5 has three.
  const count = id % 8 === 0 ? 0 : 1 + (id % 3)
  for (let place = 0; place < count; place++) {
    // Steps of 3 keep the people of one shop apart: shop 5 uses 5, 8 and 11, which are three
    // different names among seven and three different positions among four.
    const index = id + place * 3
    const digits = `9${String(60_000_000 + id * 3571 + place * 211).slice(0, 8)}`
    // For shop 5 the first phone is +56960017855 as its index 5 is odd, the second 960018066
    // without the code as 8 is even. The third place is the landline 2 254 5520, which is why it
    // gets no WhatsApp.
    const telefono = place === 2 ? `2 2${id}4 55${place}0` : index % 2 ? `+56${digits}` : digits
    merchantContacts.create({
      codigo_comercio,
      contacto: PEOPLE[index % PEOPLE.length]!,
      cargo: POSITIONS[index % POSITIONS.length]!,
      telefono,
      whatsapp: place === 2 ? null : telefono,
      email: place === 0 ? `contacto${id}@comercio.example` : null,
      validacion: ['', 'validado', 'no_sirve', 'validado'][index % 4]!,
    })
  }
}
