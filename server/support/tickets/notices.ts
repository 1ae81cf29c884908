import { urlOf } from '../../core/routes'
import { notify } from '../../shell/notify'
import type { Ticket } from './records'

type Told = Pick<Ticket, 'id' | 'numero_ticket' | 'asunto'>

/** Tells one agent what became of a ticket, with the way to it. */
export function tellAgent(
  usuario_id: number | null | undefined,
  { id, numero_ticket, asunto }: Told,
  titulo: string,
  tipo: 'asignacion' | 'info' = 'asignacion',
): void {
  if (!usuario_id) return
  const url = urlOf('soporte.admin.tickets.show', { ticket: id })
  notify({ tipo, usuario_id, titulo, mensaje: `#${numero_ticket}: ${asunto}`, url })
}
