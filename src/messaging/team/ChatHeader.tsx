/*
 * Draws the bar above an open team conversation: avatar, title, subtitle, call buttons, a menu of
 * actions and the sheet with the participants. The title and a menu item open the same sheet,
 * whose open state is held in ChatHeader. What is shown depends on the kind of conversation,
 * worked out by the small helpers at the end. The optional actions appear only when the caller
 * passes their handlers.
 */
import { Archive, ArrowLeft, Building2, Download, EllipsisVertical, Megaphone, Users } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { CallButtons } from '@/messaging/calls/CallButtons'
import { OwnMarkItems } from '@/messaging/conversations/OwnMarkItems'
import { type ChatConversation, type ChatParticipant, titleOf } from '@/messaging/model/chat'
import { type CallKind, mayCallIn } from '@/messaging/model/chatCalls'
import { ownParticipant } from '@/messaging/model/chatPeople'
import { type GroupActions, GroupSheet } from '@/messaging/team/GroupSheet'
import { getInitials } from '@/messaging/thread/chatHelpers'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { Button } from '@/ui/Button'
import { Menu, MenuItem, MenuSeparator } from '@/ui/Menu'

/**
 * Includes GroupActions because the header hands all its props on to GroupSheet, which needs them.
 */
type ChatHeaderProps = GroupActions & {
  conversacion: ChatConversation
  participantes: readonly ChatParticipant[]
  usuarioId: number
  onVolver: () => void
  onToggleAnclado: (id: number) => unknown
  onToggleSilenciado: (id: number) => unknown
  onArchivar: (id: number) => unknown
  onObtenerParticipantes: (id: number) => Promise<unknown>
  onIniciarLlamada?: (kind: CallKind) => unknown
  onExportar?: (id: number) => unknown
}

/** Above the open conversation: whom one writes to, calls, and what can be done with it. */
export function ChatHeader(props: ChatHeaderProps) {
  const { conversacion, participantes, usuarioId, onVolver, onIniciarLlamada } = props
  const [isSheetOpen, setSheetOpen] = useState(false)
  const { id, tipo, es_canal_anuncios } = conversacion
  // An announcement channel counts as a group whatever its tipo says.
  const isGroup = tipo === 'grupal' || es_canal_anuncios === true
  // Opens at once and asks for the participants afterwards, so a slow or failed request never
  // holds the sheet back.
  const openSheet = () => {
    setSheetOpen(true)
    // Those that are known stand there meanwhile.
    props.onObtenerParticipantes(id).catch(() => undefined)
  }
  return (
    <header className="chat-head flex h-14 shrink-0 items-center gap-2 border-border border-b bg-card px-3">
      <Button
        variant="ghost"
        size="icon"
        aria-label="Volver a la lista"
        className="phone:hidden"
        onClick={onVolver}
      >
        <ArrowLeft />
      </Button>
      <button
        type="button"
        onClick={openSheet}
        className="flex h-full min-w-0 flex-1 items-center gap-3 rounded-sm text-left outline-offset-[-2px]"
      >
        <ChatAvatar conversacion={conversacion} usuarioId={usuarioId} />
        <span className="min-w-0">
          <span className="block truncate font-semibold">{titleOf(conversacion)}</span>
          <span className="block truncate text-muted-foreground text-xs">
            {subtitleOf(conversacion, participantes.length, usuarioId)}
          </span>
        </span>
      </button>
      {onIniciarLlamada && mayCallIn(conversacion, { tipo: 'interno', id: usuarioId }) && (
        <CallButtons onCall={onIniciarLlamada} />
      )}
      <MoreMenu {...props} onVerParticipantes={openSheet} />
      <GroupSheet
        {...props}
        participantes={participantes.length > 0 ? participantes : (conversacion.participantes ?? [])}
        isGroup={isGroup}
        open={isSheetOpen}
        onOpenChange={setSheetOpen}
      />
    </header>
  )
}

/**
 * Gets all the header's props plus the header's own way to open the sheet.
 */
function MoreMenu(props: ChatHeaderProps & { onVerParticipantes: () => void }) {
  const { conversacion, usuarioId, onVerParticipantes, onExportar } = props
  const { id } = conversacion
  // The viewer's own entry in the conversation, looked up as an internal user; the pin and mute
  // items are given it.
  const own = ownParticipant(conversacion, { tipo: 'interno', id: usuarioId })
  return (
    <Menu
      align="end"
      trigger={
        <Button variant="ghost" size="icon" aria-label="Más acciones" title="Más acciones">
          <EllipsisVertical />
        </Button>
      }
    >
      <MenuItem icon={<Users />} onClick={onVerParticipantes}>
        Ver participantes
      </MenuItem>
      <OwnMarkItems
        {...{ id, own }}
        onToggleAnclado={props.onToggleAnclado}
        onToggleSilenciado={props.onToggleSilenciado}
      />
      {onExportar && (
        <MenuItem icon={<Download />} onClick={() => onExportar(id)}>
          Exportar conversación
        </MenuItem>
      )}
      <MenuSeparator />
      <MenuItem icon={<Archive />} destructive onClick={() => props.onArchivar(id)}>
        Archivar
      </MenuItem>
    </Menu>
  )
}

/**
 * Customers have no matching usuario_id and so count as others. Without participantes the list is
 * empty, and the first entry that callers take from it is undefined.
 */
const others = ({ participantes }: ChatConversation, usuarioId: number) =>
  participantes?.filter(one => one.usuario_id !== usuarioId) ?? []

/**
 * The first case that fits wins, so an announcement channel never shows its description, and a
 * group from the support portal reads as a group, not as support.
 */
function subtitleOf(conversacion: ChatConversation, count: number, usuarioId: number): string {
  const { tipo, es_canal_anuncios, origen, empresa_cliente, descripcion } = conversacion
  if (es_canal_anuncios) return 'Canal de anuncios'
  // A count of 0 means that no participants were handed in, so the conversation's own list is
  // counted instead: 0 with five people listed there gives 5.
  const people = count || conversacion.participantes?.length || 0
  if (tipo === 'grupal') return descripcion || counted(people, 'participante')
  if (origen === 'portal_soporte') return `Soporte · ${empresa_cliente?.nombre ?? 'Cliente'}`
  // What remains is taken as a chat between two: the line shows the colleague's post, else their
  // email, else the customer's email. Empty strings are passed over too.
  const [other] = others(conversacion, usuarioId)
  return other?.usuario?.cargo || other?.usuario?.email || other?.usuario_cliente?.email || 'Chat directo'
}

/**
 * Picks a photo and, apart from it, what stands inside the circle: an icon for the special kinds,
 * initials from the title for the rest.
 */
function ChatAvatar({ conversacion, usuarioId }: { conversacion: ChatConversation; usuarioId: number }) {
  const { tipo, origen, es_canal_anuncios, foto_url } = conversacion
  const [other] = others(conversacion, usuarioId)
  // Goes by tipo alone: anything that isn't 'grupal' takes the first other participant's photo,
  // and a customer, who has no usuario, gives none.
  const photo = tipo === 'grupal' ? foto_url : other?.usuario?.foto_perfil_url
  // The order differs from subtitleOf: here the support portal comes before the group, so a group
  // from there gets the building icon under a group's subtitle.
  const Icon = es_canal_anuncios
    ? Megaphone
    : origen === 'portal_soporte'
      ? Building2
      : tipo === 'grupal'
        ? Users
        : undefined
  return (
    <PersonCircle src={photo}>
      {Icon ? <Icon className="size-4" aria-hidden /> : getInitials(titleOf(conversacion))}
    </PersonCircle>
  )
}
