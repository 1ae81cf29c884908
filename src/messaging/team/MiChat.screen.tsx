/*
 * Puts together the smaller staff chat from the same hooks and columns as the full one: a list on
 * the left and the open conversation beside it. The view, the chat and the page state are created
 * in that order, and the columns only read from them and call back into them. The conversation
 * column gets no extras, so calls, export, threads and polls aren't wired up here.
 */
import { Head } from '@inertiajs/react'
import { MessagesSquare } from 'lucide-react'
import type { AuthUser } from '@/lib/page'
import { useUser } from '@/lib/useUser'
import { FootChatError } from '@/messaging/engine/ChatError'
import { useLinkedConversation } from '@/messaging/engine/useLinkedConversation'
import { ConversationColumn } from '@/messaging/team/ConversationColumn'
import { LeftColumn } from '@/messaging/team/LeftColumn'
import { useChatPage, useChatView } from '@/messaging/team/useChatPage'
import { useInternalChat } from '@/messaging/team/useInternalChat'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { EmptyState } from '@/ui/EmptyState'
import { useToastsAtTop } from '@/ui/toastPlace'

/** The staff chat without its extras: write, send files, begin conversations and groups. */
export default function MiChatPage() {
  // Without a user nothing is rendered, so MiChat and its hooks can rely on having one.
  const usuario = useUser()
  return usuario ? <MiChat usuario={usuario} /> : null
}

function MiChat({ usuario }: { usuario: AuthUser }) {
  const view = useChatView()
  // On a phone a conversation counts as in sight only while vista is 'chat'; with vista 'lista'
  // the value is false there and still true on a wide screen.
  const chat = useInternalChat({ usuario, isInSight: !view.isPhone || view.vista === 'chat' })
  const page = useChatPage(chat, view)
  // Needs the finished chat and page objects, so it comes after both hooks.
  useLinkedConversation(chat, page)
  // Below, they would lie on the composer.
  useToastsAtTop()
  // Here a new conversation opens the 'contactos' panel in place of the list's own directory. The
  // way back from a conversation only sets vista to 'lista'. The error at the foot is left out
  // while a conversation is on show.
  return (
    <>
      <Head title="Mi Chat" />
      {/* On a phone the open conversation has a header of its own. */}
      {page.showsList && (
        <HeaderBar>
          <PageHeader className="flex-1" title="Mi Chat" icon={<MessagesSquare />} />
        </HeaderBar>
      )}
      <FullHeight>
        <div className="relative flex min-h-0 min-w-0 flex-1">
          {page.showsList && (
            <LeftColumn
              {...{ chat, page }}
              usuarioId={usuario.id}
              onNuevaConversacion={() => page.setPanel('contactos')}
            />
          )}
          {page.showsChat &&
            (chat.conversacionActiva ? (
              <ConversationColumn chat={chat} usuario={usuario} onVolver={() => view.setVista('lista')} />
            ) : (
              <div className="flex flex-1 items-center justify-center bg-background">
                <EmptyState
                  icon={MessagesSquare}
                  title="Mi Chat"
                  description="Selecciona una conversación o inicia una nueva para comunicarte con tu equipo"
                />
              </div>
            ))}
          {!(page.showsChat && chat.conversacionActiva) && (
            <FootChatError error={chat.error} onCerrar={() => chat.setError(null)} />
          )}
        </div>
      </FullHeight>
    </>
  )
}
