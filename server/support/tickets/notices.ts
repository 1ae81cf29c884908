import { urlOf } from '../../core/routes'
import { notify } from '../../shell/notify'
import { assignableAgents } from './agents'
import type { Ticket } from './records'

type Told = Pick<Ticket, 'id' | 'numero_ticket' | 'asunto'>

/** What a customer did, for the agent; for all of them where hers has left, or none has come yet. */
export function tellOfCustomer(ticket: Told & Pick<Ticket, 'agente_asignado_id'>, what: string): void {
  const agents = assignableAgents()
  const own = agents.find(({ id }) => id === ticket.agente_asignado_id)
  if (own) tellAgent(own.id, ticket, `${what} tu ticket`, 'info')
  else for (const { id } of agents) tellAgent(id, ticket, `${what} un ticket sin agente`, 'info')
}

/** Tells one agent what became of a ticket, with the way to it. */
export function tellAgent(
  usuario_id: number | null | undefined,
  { id, numero_ticket, asunto }: Told,
  titulo: string,
  tipo: 'asignacion' | 'info' = 'asignacion',
): void {
  if (!usuario_id) return
  const url = urlOf('soporte.admin.tickets.show', { ticket: id })
  notify({
    tipo,
    usuario_id,
    titulo,
    mensaje: `#${numero_ticket}: ${asunto}`,
    url,
    valores:
      tipo === 'asignacion' ? { ticket_numero: String(numero_ticket), mensaje_contenido: asunto } : undefined,
  })
}
