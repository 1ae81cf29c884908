/*
 * Draws one contact as a list item and decides what a press on it does. The action is worked out
 * first, from the contact and the callbacks given, and its result shapes the rest: with an action
 * the row is a button that ends in the action's label, without one it is a plain block that ends
 * in an icon. After the action has run, the row asks its parent to close.
 */
import { MessageCircle, MessageSquareOff } from 'lucide-react'
import { directoryStates } from '@/messaging/model/conversationStates'
import { type DirectoryContact, shownPhone } from '@/messaging/model/officialInbox'
import { Avatar } from '@/ui/Avatar'
import { Badge } from '@/ui/Badge'
import { StatusBadge } from '@/ui/StatusBadge'

type DirectoryRowProps = {
  contacto: DirectoryContact
  onIniciarChat: (conversationId: number) => void
  /**
   * Without this callback a contact who has no conversation to open gets no action, even with a
   * phone number.
   */
  onNuevoChat?: (telefono: string, nombre: string) => void
  onClose: () => void
  /**
   * The agent's line also needs an `asignado_a`, so an unassigned contact shows none.
   */
  showAsignado?: boolean
}

export function DirectoryRow({ contacto, onClose, showAsignado = false, ...callbacks }: DirectoryRowProps) {
  const { nombre_completo, origen, telefono, email, empresa, tiene_chat, estado_conversacion, asignado_a } =
    contacto
  // Null when the contact can be neither opened nor written to.
  const action = actionOf(contacto, callbacks)
  // Null and empty parts are dropped before joining, so a contact with a phone and a company but
  // no email shows two parts with a single dot between them.
  const details = [telefono && shownPhone(telefono), email, empresa].filter(Boolean).join(' · ')
  const content = (
    <>
      <span className="relative">
        <Avatar
          name={nombre_completo}
          className={tiene_chat ? 'bg-success-soft text-success-ink' : undefined}
        />
        {tiene_chat && (
          <MessageCircle
            className="absolute -right-1 -bottom-1 size-3.5 fill-success text-card"
            aria-label="Tiene conversación"
          />
        )}
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex flex-wrap items-center gap-x-1.5 gap-y-0.5">
          <span className="max-w-full truncate font-medium">{nombre_completo}</span>
          <Badge
            icon={null}
            look={
              origen === 'crm'
                ? 'bg-info-soft text-info-ink'
                : 'bg-[#8b5cf6]/12 text-[#6d28d9] dark:text-[#c4b5fd]'
            }
          >
            {origen === 'crm' ? 'CRM' : 'Chat'}
          </Badge>
          {directoryStates.has(estado_conversacion) && (
            <StatusBadge of={directoryStates} value={estado_conversacion} />
          )}
        </span>
        <span className="block truncate text-muted-foreground text-xs">{details}</span>
        {showAsignado && asignado_a && (
          <span className="block truncate text-muted-foreground text-xs">Agente: {asignado_a}</span>
        )}
      </span>
      {action ? (
        <span className="font-medium text-primary-ink">{action.label}</span>
      ) : (
        <MessageSquareOff className="size-4 text-muted-foreground" aria-label="Sin teléfono" />
      )}
    </>
  )
  // Shared by the button and the plain block, so that rows with and without an action line up; the
  // button alone adds the hover colour.
  const look = 'flex w-full items-center gap-3 rounded-md px-2 py-2 text-left'
  return (
    <li>
      {action ? (
        <button
          type="button"
          className={`${look} hover:bg-muted`}
          onClick={() => {
            // The action is started before the closing, and nothing waits for it: the list may be
            // gone while a conversation is still being opened.
            action.run()
            onClose()
          }}
        >
          {content}
        </button>
      ) : (
        <div className={look}>{content}</div>
      )}
    </li>
  )
}

type Callbacks = Pick<DirectoryRowProps, 'onIniciarChat' | 'onNuevoChat'>

/**
 * An existing conversation goes first. If `tiene_chat` is true but `conversacion_id` is null, the
 * row falls through to the phone number and offers "Iniciar". The checks are by truthiness, so an
 * id of 0 or an empty phone number counts as missing.
 */
function actionOf(
  { tiene_chat, conversacion_id, telefono, nombre_completo }: DirectoryContact,
  { onIniciarChat, onNuevoChat }: Callbacks,
) {
  if (tiene_chat && conversacion_id) return { label: 'Abrir', run: () => onIniciarChat(conversacion_id) }
  if (telefono && onNuevoChat) return { label: 'Iniciar', run: () => onNuevoChat(telefono, nombre_completo) }
  return null
}
