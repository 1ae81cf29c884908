/*
 * Fills the demo with permissions for two roles, a short call history on three incidents and 180
 * calls to merchants. The numbers come from the loop counter instead of chance, so the pattern of
 * agents, lengths and outcomes repeats on each run, while the dates move with the current day.
 */
import type { IncidentCall } from '@/servicedesk/model/calls'
import { DISTANT } from '../../../callcentre/demo'
import { calls as centralCalls } from '../../../callcentre/records'
import { inDays } from '../../../core/clock'
import { dayIn, momentOf } from '../../../core/days'
import { grant } from '../../../core/demo'
import { merchantContacts } from '../../merchants/records'
import { MAY } from '../../permissions'
import { calls } from './calls'

export default function demo() {
  grant('Agente', [MAY.editIncidents])
  grant('Coordinador', [MAY.editIncidents, 'editar inventario qpl'])
  ringMerchants()
  // The defaults describe an unanswered call; whatever is passed in more is spread last and
  // replaces them.
  const call = (qpl_incidente_id: number, days: number, more: Partial<IncidentCall>) =>
    calls.create({
      qpl_incidente_id,
      usuario: { nombre: 'Felipe Contreras Vidal' },
      resultado_llamada: 'no_contesta',
      created_at: inDays(-days),
      ...more,
    })
  for (const incident of [1000, 1012, 1015]) {
    call(incident, 2, { proximo_contacto: `${dayIn(-1)}T10:30` })
    call(incident, 1, {
      resultado_llamada: 'contestada',
      duracion: 4,
      descripcion: 'Pide coordinar con la jefa de local.',
    })
  }
}

/** What the desk rang merchants about, besides what the call centre's own story tells. */
function ringMerchants() {
  const people = merchantContacts.where(({ telefono }) => Boolean(telefono)).slice(0, 40)
  // Without people the remainder below would be taken by zero and give no index.
  if (people.length === 0) return
  for (let made = 0; made < 180; made++) {
    // As 5 and 9 share no factor, nine calls in a row take nine different entries: 0, 5, 1, 6 and
    // so on.
    const [extension, agent] = DISTANT[(made * 5) % 9]!
    const isAnswered = made % 3 !== 1
    // Answered calls last 20 to 419 seconds: call 2 gives 20 + 122 = 142.
    const billsec = isAnswered ? 20 + ((made * 61) % 400) : 0
    // Three calls a day, at 07:10, 07:25 and 07:40, from 60 days ago (call 0) until yesterday
    // (call 179). The middle one goes unanswered.
    const calldate = momentOf(dayIn(-60 + Math.floor(made / 3)), `07:${String(10 + (made % 3) * 15)}`)
    centralCalls.create({
      calldate,
      src: extension,
      dst: people[(made * 7) % people.length]!.telefono!,
      calleridname: agent,
      agente_nombre: agent,
      disposition: isAnswered ? 'ANSWERED' : made % 2 ? 'NO ANSWER' : 'BUSY',
      duration: billsec + 12,
      billsec,
      uniqueid: `${Date.parse(calldate) / 1000}.${9000 + made}`,
      cola: null,
      audio: null,
    })
  }
}
