import { dayIn, momentOf } from '../../core/days'
import { storePrivateBytes } from '../../core/storage'
import { tone } from '../../core/tone'
import { DISTANT } from '../demo'
import { calls } from '../records'

const DAYS = 90
const CALLERS: [name: string | null, number: string][] = [
  ['Hotel Costa Brava', '+56322456780'],
  ['Marta Olivares', '+56987654321'],
  [null, '+56911223344'],
  ['Farmacia Los Leones', '+56223344556'],
  ['Minimarket Doña Rosa', '+56955667788'],
  ['Constructora Altos del Maipo', '+56229988776'],
  ['Hernán Cofré', '+56944556677'],
]
const QUEUES = ['Mesa de ayuda', 'Soporte hoteles', 'Ventas', 'Despacho a terreno', 'Garantías', null]
const OUTCOMES = ['ANSWERED', 'ANSWERED', 'NO ANSWER', 'ANSWERED', 'BUSY', 'ANSWERED', 'ANSWERED', 'FAILED']

/** Three months of calls: few at first, then more each week. */
export default function demo() {
  const audio = storePrivateBytes(tone(), 'central', '.wav')
  let made = 0
  for (let day = -DAYS; day < 0; day++) {
    const count = day > -8 ? 9 : 2 + ((day + DAYS) % 3)
    for (let ofDay = 0; ofDay < count; ofDay++) {
      made++
      const place = made * 7 + ofDay * 3
      const [name, number] = CALLERS[place % CALLERS.length]!
      const [extension, agent] = DISTANT[(place + day + DAYS) % 9]!
      const disposition = OUTCOMES[(made * 5 + ofDay) % OUTCOMES.length]!
      const isAnswered = disposition === 'ANSWERED'
      const billsec = isAnswered ? 25 + ((made * 97) % 900) : 0
      const isOutgoing = made % 5 === 0
      const hour = String(8 + Math.floor((ofDay * 10) / count)).padStart(2, '0')
      const minute = String((made * 13) % 60).padStart(2, '0')
      const calldate = momentOf(dayIn(day), `${hour}:${minute}`)
      calls.create({
        calldate,
        src: isOutgoing ? extension : number,
        dst: isOutgoing ? number : extension,
        calleridname: isOutgoing ? agent : name,
        agente_nombre: agent,
        disposition,
        duration: billsec + 6 + (made % 20),
        billsec,
        uniqueid: `${Date.parse(calldate) / 1000}.${made}`,
        cola: isOutgoing ? null : QUEUES[(made * 3 + ofDay) % QUEUES.length]!,
        audio: isAnswered ? audio : null,
      })
    }
  }
}
