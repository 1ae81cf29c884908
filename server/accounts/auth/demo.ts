/*
 * Adds three demo users whose sign-in takes an extra step: a temporary password, an expired one,
 * and a second factor. The first two get their state from a password history, the third from a
 * flag on the user.
 */
import { inDays } from '../../core/clock'
import { DEMO_COMPANY } from '../../core/demo'
import { users } from '../../core/staff'
import { passwordHistories } from './passwords'

/** People whose way in has a step more than the others'. */
const PEOPLE: [id: number, mail: string, nombre: string, apellido: string][] = [
  [91, 'temporal', 'Constanza', 'Vera Aguilera'],
  [92, 'vencida', 'Hernán', 'Olivares Bravo'],
  [93, 'dospasos', 'Paula', 'Sepúlveda Mora'],
]

export default function demo() {
  // They share the stored password of user 2, so whatever opens that account opens theirs, and
  // user 2 has to exist before this runs.
  const { password } = users.findOrFail(2)
  for (const [id, mail, nombre, apellido] of PEOPLE) {
    users.create({
      id,
      id_empresa_pertenece: DEMO_COMPANY,
      nombre,
      apellido,
      email: `${mail}@velora.test`,
      email_verified_at: '2025-03-03T12:00:00.000Z',
      telefono_corporativo: `+569812345${id}`,
      password,
      two_factor: mail === 'dospasos',
      estado_usuario: 'Activo',
      roles: ['Agente'],
    })
  }
  // Changed only yesterday, so it is the temporary mark and not its age that asks for a new one.
  passwordHistories.create({ id: 91, temporary: true, changed_at: inDays(-1), former: [] })
  passwordHistories.create({ id: 92, temporary: false, changed_at: inDays(-120), former: [] })
}
