import { randomInt } from 'node:crypto'
import { ownAddress } from '../../core/address'
import { currentVisit } from '../../core/context'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import { urlOf } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { changePassword } from '../auth/passwords'

type Channel = 'email' | 'whatsapp'

const SYLLABLES = ['Ma', 'Ri', 'Lo', 'Te', 'Sa', 'Pu', 'Ne', 'Co', 'Va', 'Li', 'Do', 'Fe']

/** Easy to read out over the phone; it has to be replaced at the first visit anyway. */
function temporaryPassword(): string {
  const syllables = Array.from({ length: 4 }, () => SYLLABLES[randomInt(SYLLABLES.length)])
  return `${syllables.join('')}-${randomInt(1000, 10_000)}`
}

/** Gives the user a temporary password and tells them through the channel. */
export function sendCredentials(user: StaffUser, via: Channel) {
  const { session } = currentVisit()
  const password = temporaryPassword()
  changePassword(user, password, { temporary: true, session })
  const text = `Tu usuario es ${user.email} y tu contraseña temporal ${password}. Entra en ${ownAddress()}${urlOf('login')}`
  if (via === 'whatsapp') sendWhatsApp(user.telefono_corporativo ?? '', text)
  else sendMail(user.email, 'Tus datos de acceso', text)
}
