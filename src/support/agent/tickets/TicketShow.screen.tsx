/*
 * Puts one ticket on screen: its description and files, the conversation, and a sidebar with facts
 * and actions. Writes started here, in the conversation and in the sidebar share one `inOrder`
 * queue, so they go out in the order they were made. Events on the tenant's private channel keep
 * the page current: a change reloads it, while a deletion only marks the ticket as gone, so an
 * unfinished answer stays on screen. What the user may do follows from the permissions and from
 * that mark.
 */
import { Head } from '@inertiajs/react'
import { useState } from 'react'
import { useChannel } from '@/lib/useChannel'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useInOrder } from '@/shell/forms/useInOrder'
import { write } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'
import { useGatheredReload } from '@/shell/realtime/gatheredReload'
import { CerrarTicketModal } from '@/support/agent/tickets/CerrarTicketModal'
import { EliminarTicketModal } from '@/support/agent/tickets/EliminarTicketModal'
import { TicketBadge } from '@/support/agent/tickets/TicketBadge'
import { TicketConversacion } from '@/support/agent/tickets/TicketConversacion'
import { TicketSidebar } from '@/support/agent/tickets/TicketSidebar'
import {
  isClosed,
  type SupportTicket,
  type SupportTicketFile,
  type TicketEvent,
} from '@/support/model/ticket'
import { TicketFiles } from '@/support/TicketFiles'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

export type TicketAgent = { id: number; nombre: string; apellido: string }
/**
 * The agents may be missing from the props. The page then works with an empty list.
 */
type TicketShowProps = { ticket: SupportTicket; agentes?: TicketAgent[] }

/** Where an agent works on one ticket. */
export default function TicketShow({ ticket, agentes = [] }: TicketShowProps) {
  const user = useUser()
  // Holds the id of the deleted ticket and not a plain flag. If this component is reused for
  // another ticket, the mark no longer applies and needs no reset: with 12 marked, ticket 12 is
  // gone and ticket 15 is not.
  const [gone, setGone] = useState<number>()
  const isGone = gone === ticket.id
  // Whoever only follows tickets reads them here.
  const mayEdit = can(user, 'editar soporte tickets') && !isGone
  // One value for both dialogs, so opening one can't leave the other open.
  const [dialog, setDialog] = useState<'close' | 'delete' | null>(null)
  // The next click mustn't cut off what is being sent.
  const inOrder = useInOrder()
  const { id, numero_ticket } = ticket
  // Until there is a tenant the channel name is null, so no name is built from a missing id.
  const tenant = useTenantId()
  const reload = useGatheredReload()
  // Two agents may be answering the same customer.
  useChannel<{ '.SoporteTicketEvent': TicketEvent }>('private', tenant ? `empresa.${tenant}` : null, {
    '.SoporteTicketEvent': changed => {
      // The channel belongs to the whole tenant, so events about other tickets arrive here too.
      // Without this check each of them would reload the page.
      if (changed.id !== id) return
      // A reload would lead away from what is being written.
      if (changed.eliminado) setGone(id)
      else reload()
    },
  })
  // Shared by assigning, state and priority. `name` is the last part of the route's name, so
  // `asignar` leads to `soporte.admin.tickets.asignar`. The outcome is dropped here, because the
  // fields show what the ticket's props say and not a local copy.
  const change = (method: 'POST' | 'PATCH', name: string, data: Record<string, string>) =>
    void inOrder(() =>
      write(method, route(`soporte.admin.tickets.${name}`, id), data, {
        preserveScroll: false,
        queuedAs: { title: `Ticket #${numero_ticket}`, href: route('soporte.admin.tickets.show', id) },
      }),
    )
  // The route takes only the file's id, so this serves the ticket's own files as well as those in
  // replies. The scroll position is kept because the file may be far down the conversation.
  const remove = (file: SupportTicketFile) =>
    void inOrder(() =>
      write(
        'DELETE',
        route('soporte.admin.tickets.archivos.destroy', file.id),
        {},
        {
          preserveScroll: true,
          queuedAs: { title: `Eliminar ${file.nombre_original}` },
        },
      ),
    )
  // Without edit rights, or once the ticket is gone, the file lists get no handler at all.
  const removeFile = mayEdit ? remove : undefined

  // `key={id}` gives the conversation and the sidebar a fresh start for each ticket; without it a
  // draft begun for one could be sent to the next. `mayAnswer` checks the permission alone and
  // leaves out `isGone`, since the form must stay mounted to keep its text after a deletion. The
  // delete dialog is mounted only while open, whereas the closing dialog stays mounted and is told
  // by `open`.
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Ticket #${numero_ticket}`}
          backHref={can(user, 'ver soporte tickets') ? route('soporte.admin.tickets.index') : null}
          backLabel="Volver a tickets"
        />
      }
    >
      <Head title={`Ticket #${numero_ticket} - Soporte Técnico`} />
      {isGone && (
        <Alert tone="warning">Otra persona eliminó este ticket: ya no recibe respuestas ni cambios.</Alert>
      )}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,2fr)_minmax(0,1fr)]">
        <div className="flex min-w-0 flex-col gap-4">
          <section className="card flex flex-col gap-4 p-4">
            <div className="flex flex-wrap items-start gap-3">
              <div className="min-w-60 flex-1">
                <p className="flex flex-wrap items-center gap-2">
                  <TicketBadge badge={ticket.estado_badge} filled />
                  <TicketBadge badge={ticket.prioridad_badge} />
                </p>
                <h2 className="wrap-anywhere mt-1.5 font-semibold text-lg">{ticket.asunto}</h2>
              </div>
              {mayEdit && !isClosed(ticket) && (
                <Button variant="destructive" onClick={() => setDialog('close')}>
                  Cerrar Ticket
                </Button>
              )}
              {can(user, 'eliminar soporte tickets') && !isGone && (
                <Button variant="outline" className="text-error-ink" onClick={() => setDialog('delete')}>
                  Eliminar
                </Button>
              )}
            </div>
            <div className="rounded-sm bg-muted p-3">
              <p className="mb-1 text-muted-foreground text-xs">Descripción:</p>
              <p className="wrap-anywhere whitespace-pre-line">{ticket.descripcion}</p>
            </div>
            {ticket.archivos?.length > 0 && (
              <div className="flex flex-col gap-1.5">
                <p className="text-muted-foreground text-xs">Archivos adjuntos:</p>
                <TicketFiles files={ticket.archivos} onRemove={removeFile} />
              </div>
            )}
          </section>
          <TicketConversacion
            key={id}
            ticket={ticket}
            respuestas={ticket.respuestas ?? []}
            inOrder={inOrder}
            mayAnswer={can(user, 'editar soporte tickets')}
            isGone={isGone}
            onRemoveFile={removeFile}
          />
        </div>
        <TicketSidebar
          key={id}
          ticket={ticket}
          mayEdit={mayEdit}
          agentes={agentes}
          historial={ticket.historial ?? []}
          inOrder={inOrder}
          onAsignar={agente_id => change('POST', 'asignar', { agente_id })}
          onCambiarEstado={estado => change('PATCH', 'estado', { estado })}
          onCambiarPrioridad={prioridad => change('PATCH', 'prioridad', { prioridad })}
        />
      </div>
      <CerrarTicketModal
        open={dialog === 'close'}
        onClose={() => setDialog(null)}
        ticketId={id}
        respuestas={ticket.respuestas ?? []}
        inOrder={inOrder}
      />
      {dialog === 'delete' && <EliminarTicketModal ticket={ticket} onClose={() => setDialog(null)} />}
    </AppLayout>
  )
}
