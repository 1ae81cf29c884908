/*
 * Fills the collections with one business profile and three blocked numbers to show.
 */
import { inDays } from '../../core/clock'
import { blockedContacts, businessProfiles } from './records'

export default function demo() {
  businessProfiles.create({
    about: 'Servicio técnico de terminales de pago',
    description: 'Instalamos, reparamos y retiramos terminales en todo Chile.',
    address: 'Av. Américo Vespucio 1501, Pudahuel',
    email: 'contacto@andes.test',
    websites: ['https://andes.example'],
    vertical: 'PROF_SERVICES',
  })
  // Blocked 4, 15 and 26 days ago (-4 - place * 11), so the page, which sorts by latest, lists
  // them in this order.
  for (const [place, [telefono, nombre]] of [
    ['56933102244', 'Promociones Express'],
    ['56945518870', null],
    ['5491133445566', 'Encuestas Sur'],
  ].entries())
    blockedContacts.create({ telefono: telefono!, nombre, created_at: inDays(-4 - place * 11) })
}
