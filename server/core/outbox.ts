import { collection } from './records'
import { onceStored } from './transaction'

type Message = {
  id: number
  via: 'email' | 'whatsapp'
  to: string
  subject: string | null
  text: string
  /** "Soporte Andes <soporte@andes.cl>", where the company's own account isn't meant. */
  from?: string
}

/** Messages to people end here instead of in the world: whoever started the server sees them, tests read them. */
export const outbox = collection<Message>('outbox', { shared: true })

export const sendMail = (to: string, subject: string, text: string, from?: string) =>
  send({ via: 'email', to, subject, text, ...(from && { from }) })
export const sendWhatsApp = (to: string, text: string) => send({ via: 'whatsapp', to, subject: null, text })

let isShown = false

/** From now on the console shows them. What demo data and overdue work send at the start would bury the server's address. */
export function showMessages() {
  isShown = true
}

function send(message: Omit<Message, 'id'>) {
  outbox.create(message)
  if (!isShown) return
  const subject = message.subject ? `${message.subject}\n` : ''
  onceStored(() => console.log(`\n[${message.via}] ${message.to}\n${subject}${message.text}\n`))
}
