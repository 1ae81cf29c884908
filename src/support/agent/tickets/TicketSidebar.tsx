/*
 * Shows what is known about a ticket beside its conversation: the customer, addresses in copy,
 * details, rating and history. Whoever may edit also gets selects for agent, state and priority as
 * long as the ticket isn't closed. The selects keep no state of their own: they show the ticket's
 * values and report a choice through the callbacks, and the parent does the writing. The addresses
 * in copy are handled by their own component, which gets the parent's queue.
 */
import { Star } from 'lucide-react'
import type { ReactNode } from 'react'
import { fullName, peopleOptions } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import type { useInOrder } from '@/shell/forms/useInOrder'
import { CopyAddresses } from '@/support/agent/tickets/CopyAddresses'
import type { TicketAgent } from '@/support/agent/tickets/TicketShow.screen'
import {
  isClosed,
  type SupportTicket,
  type SupportTicketHistoryEntry,
  ticketStates,
} from '@/support/model/ticket'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { Field, NativeSelect } from '@/ui/Field'

type TicketSidebarProps = {
  ticket: SupportTicket
  /**
   * False for a deleted ticket too, because the parent includes that in it. The sidebar checks for
   * a closed ticket itself, and only for the actions: addresses in copy stay editable after
   * closing.
   */
  mayEdit: boolean
  agentes: TicketAgent[]
  historial: SupportTicketHistoryEntry[]
  /**
   * Passed through to the addresses in copy. The three selects need no queue here, since the
   * parent's callbacks already use it.
   */
  inOrder: ReturnType<typeof useInOrder>
  /**
   * Gets the agent's id as text, as a select gives it. It is never called with an empty value.
   */
  onAsignar: (agente: string) => void
  onCambiarEstado: (estado: string) => void
  onCambiarPrioridad: (prioridad: string) => void
}

export function TicketSidebar({
  ticket,
  mayEdit,
  agentes,
  historial,
  inOrder,
  onAsignar,
  onCambiarEstado,
  onCambiarPrioridad,
}: TicketSidebarProps) {
  // May be missing, hence the optional access below. Name, email and company then read `N/A`,
  // while phone and position pass `false` in place of a text.
  const customer = ticket.usuario_cliente
  const name = fullName(customer)
  // A select needs text, so agent 7 becomes `7` and no agent becomes an empty string. The
  // placeholder is given only while nobody is assigned, and an empty choice is ignored, so a
  // ticket can't be unassigned from here. The three selects write as soon as a choice is made,
  // without a button to confirm.
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <Card title="Cliente">
        <Facts
          facts={[
            ['Nombre:', name || 'N/A'],
            ['Email:', customer?.email || 'N/A'],
            ['Empresa:', customer?.crm_empresa?.nombre_empresa || 'N/A'],
            ['Teléfono:', customer?.telefono || false],
            ['Cargo:', customer?.cargo || false],
          ]}
        />
      </Card>
      <Card title="Correos en Copia (CC)">
        {mayEdit ? (
          <CopyAddresses ticketId={ticket.id} start={ticket.cc_emails ?? []} inOrder={inOrder} />
        ) : (
          <p className="wrap-anywhere text-muted-foreground">
            {ticket.cc_emails?.join(', ') || 'Sin correos en copia'}
          </p>
        )}
      </Card>
      {mayEdit && !isClosed(ticket) && (
        <Card title="Acciones" className="flex flex-col gap-3">
          <Field label="Asignar a">
            <NativeSelect
              writesAtOnce
              value={String(ticket.agente_asignado_id ?? '')}
              placeholder={ticket.agente_asignado_id ? undefined : 'Sin asignar'}
              options={peopleOptions(agentes)}
              onChange={event => event.target.value && onAsignar(event.target.value)}
            />
          </Field>
          <Field label="Estado">
            <NativeSelect
              writesAtOnce
              value={ticket.estado}
              options={ticketStates.options}
              onChange={event => onCambiarEstado(event.target.value)}
            />
          </Field>
          <Field label="Prioridad">
            <NativeSelect
              writesAtOnce
              value={ticket.prioridad}
              options={priorities.options}
              onChange={event => onCambiarPrioridad(event.target.value)}
            />
          </Field>
        </Card>
      )}
      <Card title="Detalles">
        <Facts
          facts={[
            ['Categoría:', ticket.categoria ? <Category key="categoria" {...ticket.categoria} /> : false],
            ['Creado:', ticket.created_at],
            ['Actualizado:', ticket.updated_at],
            ['Resuelto:', ticket.fecha_resolucion || false],
          ]}
        />
        {ticket.calificacion && (
          <div className="mt-3 border-border border-t pt-3">
            <p className="mb-1 text-muted-foreground">Calificación:</p>
            <Stars filled={ticket.calificacion} />
          </div>
        )}
      </Card>
      <Card title="Historial" scrolls className="max-h-60">
        {historial.length === 0 ? (
          <p className="text-muted-foreground">Sin historial</p>
        ) : (
          <ol className="flex flex-col gap-2.5">
            {historial.map(({ id, descripcion, created_at }) => (
              <li key={id}>
                <p className="wrap-anywhere">{descripcion}</p>
                <p className="text-muted-foreground text-xs">{created_at}</p>
              </li>
            ))}
          </ol>
        )}
      </Card>
    </div>
  )
}

/**
 * Null becomes undefined, so a category without a colour sets no background on its dot. The dot is
 * hidden from screen readers because the name beside it says everything.
 */
const Category = ({ nombre, color }: { nombre: string; color?: string | null }): ReactNode => (
  <span className="inline-flex items-center gap-1.5">
    <span aria-hidden className="size-2.5 rounded-full" style={{ backgroundColor: color ?? undefined }} />
    {nombre}
  </span>
)

/**
 * Fills each star up to and including the rating: with 3, stars 1 to 3 are filled and 4 and 5 stay
 * pale. Screen readers get the whole row as one image with a single label, since five separate
 * icons would tell them nothing.
 */
function Stars({ filled }: { filled: number }) {
  return (
    <span role="img" aria-label={`${filled} de 5 estrellas`} className="flex gap-0.5">
      {[1, 2, 3, 4, 5].map(star => (
        <Star
          key={star}
          aria-hidden
          className={star <= filled ? 'size-4 fill-warning text-warning' : 'size-4 text-input'}
        />
      ))}
    </span>
  )
}
