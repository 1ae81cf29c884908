/*
 * Prepares the first row of the list for trying out messages to a merchant. It gives the
 * coordinators the right to remove incidents, adds one contact that can be reached and one whose
 * number is `UNREACHABLE`, and then stores sent messages for the first.
 */
import { TEMPLATE_LIMIT } from '@/servicedesk/model/templateSends'
import { grant } from '../../../core/demo'
import { UNREACHABLE } from '../../../messaging/officialInbox/messages'
import { merchantContacts } from '../../merchants/records'
import { merchantMessages } from './merchantMessages'

/** The newest incident and its merchant: the first row of the list. */
const INCIDENT = 1000
/**
 * Has to be the code of the shop that index 0 gets in the incidents' demo, as 1000 is the id
 * there.
 */
const MERCHANT = 'C-3001'

export default function demo() {
  grant('Coordinador', ['eliminar incidentes'])
  const base = { codigo_comercio: MERCHANT, validacion: '' }
  const reached = merchantContacts.create({
    ...base,
    id: 5001,
    contacto: 'Berta Lillo',
    cargo: 'Jefa de local',
    telefono: '+56 9 6123 4400',
    whatsapp: '+56 9 6123 4400',
  })
  merchantContacts.create({
    ...base,
    id: 5002,
    contacto: 'Iván Cisternas',
    cargo: 'Bodeguero',
    telefono: `+${UNREACHABLE}`,
    whatsapp: `+${UNREACHABLE}`,
  })
  // Exactly as many sent templates as the limit names, so this contact starts with the limit used
  // up.
  for (let number = 0; number < TEMPLATE_LIMIT; number++) {
    merchantMessages.create({
      qpl_incidente_id: INCIDENT,
      codigo_comercio: MERCHANT,
      contacto_id: reached.id,
      tipo: 'oficial',
      direccion: 'saliente',
      estado: 'enviado',
      telefono: reached.telefono ?? '',
      template: { nombre: 'retiro_equipo' },
      mensaje: 'Hola, somos el servicio técnico de Pavrel. ¿Qué día te acomoda el retiro?',
      usuario: 'Felipe Contreras Vidal',
    })
  }
}
