/*
 * The page on which quick replies are managed: a grid of cards, the pagination and, when asked
 * for, the form. The replies come in as a page prop and are not copied into state, so the cards
 * change when new props arrive. The one piece of local state says what the form is open for.
 * Switching and deleting are written from here, while creating and editing are left to the form.
 */
import { Head } from '@inertiajs/react'
import { MessageSquareText, Plus } from 'lucide-react'
import { useState } from 'react'
import type { PaginatedData } from '@/lib/page'
import { ReplyCard } from '@/messaging/gateway/replies/ReplyCard'
import { ReplyForm } from '@/messaging/gateway/replies/ReplyForm'
import type { GatewayQuickReply } from '@/messaging/model/gateway'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { EmptyList } from '@/shell/lists/EmptyList'
import { Pagination } from '@/shell/lists/Pagination'
import { PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { toast } from '@/ui/toast'

const NAME = 'textmebot.respuestas-rapidas'

/** The texts that agents of the gateway's inbox have at hand. */
export default function RespuestasRapidas({ respuestas }: { respuestas: PaginatedData<GatewayQuickReply> }) {
  // Null means no form, 'new' an empty one, and a reply the one to edit. The form is mounted just
  // while this is set, so its first values come from the reply chosen.
  const [editing, setEditing] = useState<GatewayQuickReply | 'new' | null>(null)

  // Sends the value wanted and not a wish to flip, so the same request sent twice still asks for
  // the same state.
  const toggle = ({ id, activo }: GatewayQuickReply) =>
    void write('PATCH', route(`${NAME}.activar`, id), { activo: !activo }, { preserveScroll: true })
  // Nothing is sent before the question is answered with yes.
  const remove = async ({ id, nombre }: GatewayQuickReply) => {
    const isMeant = await ask({
      title: '¿Eliminar respuesta rápida?',
      description: '¿Está seguro de eliminar esta respuesta rápida? Esta acción no se puede deshacer.',
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (!isMeant) return
    // The title names the reply, because the card may be long out of sight when a queued deletion
    // is looked at.
    const { kind } = await write('DELETE', route(`${NAME}.destroy`, id), undefined, {
      failed: 'Error al eliminar la respuesta rápida',
      preserveScroll: true,
      queuedAs: { title: `Eliminar respuesta rápida ${nombre}` },
    })
    // Without a connection it only waits: nothing is deleted yet.
    if (kind === 'recorded') toast.success('Respuesta rápida eliminada correctamente')
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Respuestas rápidas"
          subtitle="Textos preparados para los chats de TextMeBot"
          icon={<MessageSquareText />}
          badge={respuestas.meta.total}
          backHref={route('textmebot.chat')}
          backLabel="Volver a los chats"
          actions={[{ label: 'Nueva respuesta', icon: <Plus />, onClick: () => setEditing('new') }]}
        />
      }
    >
      <Head title="Respuestas rápidas" />
      {respuestas.data.length === 0 ? (
        <div className="card">
          <EmptyList
            icon={MessageSquareText}
            none="Todavía no hay respuestas rápidas"
            purpose="Guarda lo que respondes siempre, para enviarlo con un toque."
          />
        </div>
      ) : (
        <div className="grid gap-4 phone:grid-cols-2 2xl:grid-cols-3">
          {respuestas.data.map(reply => (
            <ReplyCard
              key={reply.id}
              reply={reply}
              onToggle={toggle}
              onEdit={setEditing}
              onDelete={reply => void remove(reply)}
            />
          ))}
        </div>
      )}
      <Pagination data={respuestas} />
      {editing && (
        <ReplyForm reply={editing === 'new' ? undefined : editing} onClose={() => setEditing(null)} />
      )}
    </AppLayout>
  )
}
