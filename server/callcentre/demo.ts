import { randomBytes } from 'node:crypto'
import { users } from '../core/staff'
import { agents } from './agents'

/** User and extension of everyone who has a telephone. */
const TELEPHONES: [user: number, extension: string][] = [
  [2, '201'],
  [3, '202'],
  [4, '203'],
]

export default function demo() {
  for (const [id_usuario, xcally_internal] of TELEPHONES) {
    const { nombre, apellido } = users.findOrFail(id_usuario)
    agents.create({
      id: id_usuario,
      id_usuario,
      xcally_user_id: 100 + id_usuario,
      xcally_internal,
      nombre: `${nombre} ${apellido}`,
      sip_password: randomBytes(12).toString('hex'),
      webrtc_enabled: true,
      estado: 'activo',
    })
  }
}
