/*
 * Adds one sample person to the customers' portal, with a hashed password; portalRoles runs first
 * so that the usual roles exist before the person refers to one by id.
 */
import { hashPassword } from '../../core/passwords'
import { fieldPortalPeople, portalRoles } from './customers'

export default function demo() {
  const password = hashPassword(process.env.DEMO_PASSWORD ?? 'velora-demo')
  portalRoles()
  fieldPortalPeople.create({
    id: 1,
    id_empresa_pertenece: 2,
    nombre: 'Macarena',
    apellido: 'Silva Duarte',
    email: 'local@velora.test',
    telefono: '+56977001300',
    cargo: 'Química Farmacéutica',
    password,
    punto_servicio_id: 3,
    rol_id: 1,
    chat_habilitado: true,
    notificaciones_email: true,
    activo: true,
  })
}
