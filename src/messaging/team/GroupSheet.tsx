/*
 * Shows the participants of a conversation in a side sheet and, for those who may change the
 * group, switches the same sheet to a contact picker. Adding, removing and changing the photo go
 * out through the handlers in the props and share one busy state. The sheet keeps no copy of the
 * people: the list and the filter of the picker are worked out from the participantes prop on each
 * render, so a change shows once the parent passes a new list.
 */
import { Camera, UserMinus, UserPlus } from 'lucide-react'
import { useRef, useState } from 'react'
import { fullName } from '@/lib/people'
import type { ChatContact, ChatConversation, ChatParticipant } from '@/messaging/model/chat'
import { isPersons, personOf } from '@/messaging/model/chatPeople'
import { getInitials } from '@/messaging/thread/chatHelpers'
import { NewConversationPicker } from '@/messaging/thread/NewConversationPicker'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { useBusy } from '@/shell/forms/useBusy'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Sheet } from '@/ui/Sheet'

export type GroupActions = {
  /** Beside whoever made the group, only administrators change its people. */
  esAdministrador: boolean
  /**
   * May contain people who already take part; the sheet filters them out before the picker gets
   * the list.
   */
  contactos: ChatContact[]
  cargandoContactos: boolean
  onBuscarContactos: (search: string) => unknown
  onAgregarParticipante: (id: number, contact: ChatContact) => Promise<unknown>
  onRemoverParticipante: (id: number, participanteId: number) => Promise<unknown>
  onActualizarFotoGrupo: (id: number, photo: File) => Promise<unknown>
}

type GroupSheetProps = GroupActions & {
  conversacion: ChatConversation
  participantes: readonly ChatParticipant[]
  usuarioId: number
  /**
   * When false, the sheet is a plain list, for administrators as well: mayChange requires it.
   */
  isGroup: boolean
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Who takes part in a conversation; in a group, for some, the way to change that. */
export function GroupSheet(props: GroupSheetProps) {
  const { conversacion, participantes, usuarioId, isGroup, open, onOpenChange } = props
  const [isAdding, setAdding] = useState(false)
  // Shared by adding, removing and the photo, so while one of them runs the buttons for removing
  // and for the photo are disabled.
  const { busy, run } = useBusy<unknown>()
  const { id, creado_por } = conversacion
  // Both the kind and the id must match: a creator from the portal whose id happens to equal
  // usuarioId doesn't count. Without creado_por nobody is the creator, and only administrators may
  // change the group.
  const isCreator = creado_por?.tipo === 'interno' && creado_por.id === usuarioId
  const mayChange = isGroup && (props.esAdministrador || isCreator)
  // Compares kind and id together, so portal contact 7 stays on offer when the colleague with id 7
  // is already in the group.
  const isIn = (contact: ChatContact) =>
    participantes.some(one =>
      isPersons(one, { tipo: contact.es_portal ? 'portal' : 'interno', id: contact.id }),
    )

  const add = (contact: ChatContact) =>
    run(async () => {
      // The picker closes only on a truthy answer. After a falsy one it stays open, so another
      // contact can be chosen or the same one tried again.
      if (await props.onAgregarParticipante(id, contact)) setAdding(false)
    })
  const remove = async (participant: ChatParticipant) => {
    // The question comes before run, so the sheet isn't busy while it waits for an answer.
    const isSure = await ask({
      title: `¿Quitar a ${nameOf(participant)}?`,
      description: 'Dejará de ver los mensajes de este grupo.',
      confirmText: 'Quitar',
      variant: 'destructive',
    })
    // The handler gets participant.id, the id of the entry in this list; usuario_id serves to
    // recognise the user's own row, which has no remove button.
    if (isSure) await run(() => props.onRemoverParticipante(id, participant.id))
  }

  return (
    <Sheet
      side="right"
      open={open}
      onOpenChange={next => {
        // Opening and closing both go back to the participants, so a sheet closed in the middle of
        // adding doesn't reopen on the picker.
        onOpenChange(next)
        setAdding(false)
      }}
      title={isAdding ? 'Agregar al grupo' : 'Participantes'}
      description={isAdding ? undefined : conversacion.descripcion}
    >
      {isAdding ? (
        <>
          <NewConversationPicker
            embedded
            contactos={props.contactos.filter(one => !isIn(one))}
            cargando={props.cargandoContactos}
            onBuscar={props.onBuscarContactos}
            onSeleccionar={add}
          />
          <Button variant="outline" className="mt-3 w-full" onClick={() => setAdding(false)}>
            Volver a participantes
          </Button>
        </>
      ) : (
        <>
          {mayChange && (
            <div className="mb-3 flex flex-wrap gap-2">
              <Button variant="outline" onClick={() => setAdding(true)}>
                <UserPlus /> Agregar participante
              </Button>
              <PhotoButton
                isBusy={busy}
                onChoose={photo => run(() => props.onActualizarFotoGrupo(id, photo))}
              />
            </div>
          )}
          <ul className="flex flex-col gap-1">
            {participantes.map(participant => (
              <li key={participant.id} className="flex min-h-12 items-center gap-3">
                <PersonCircle src={participant.usuario?.foto_perfil_url} className="size-8 text-xs">
                  {getInitials(nameOf(participant))}
                </PersonCircle>
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">
                    {nameOf(participant)}
                    {participant.usuario_id === usuarioId && ' (tú)'}
                  </span>
                  <span className="block truncate text-muted-foreground text-xs">
                    {participant.usuario?.cargo || participant.email || participant.usuario?.email}
                  </span>
                </span>
                {personOf(participant)?.tipo !== 'interno' && <Badge tone="success">Cliente</Badge>}
                {mayChange && participant.usuario_id !== usuarioId && (
                  <Button
                    variant="ghost"
                    size="icon"
                    aria-label={`Quitar a ${nameOf(participant)}`}
                    title="Quitar del grupo"
                    disabled={busy}
                    onClick={() => void remove(participant)}
                  >
                    <UserMinus />
                  </Button>
                )}
              </li>
            ))}
          </ul>
        </>
      )}
    </Sheet>
  )
}

/**
 * Takes the first name that isn't empty: the full name, nombre_participante, the user's name, the
 * email, and at last the word "Usuario". Initials, labels and the removal question use it too, so
 * they agree with the row.
 */
function nameOf({ nombre, apellido, nombre_participante, usuario, email }: ChatParticipant): string {
  // First and last name fall back separately, so a nombre from the participant can be joined with
  // an apellido from usuario. Only null and undefined fall back here; an empty string stays.
  const known = fullName({ nombre: nombre ?? usuario?.nombre, apellido: apellido ?? usuario?.apellido })
  return known || nombre_participante || usuario?.name || email || 'Usuario'
}

/**
 * The visible button passes its click on to a hidden file input through the ref, which opens the
 * browser's file dialog. The input itself isn't disabled while busy; the button is what holds back
 * a second choice.
 */
function PhotoButton({ isBusy, onChoose }: { isBusy: boolean; onChoose: (photo: File) => unknown }) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <Button variant="outline" disabled={isBusy} onClick={() => input.current?.click()}>
        <Camera /> Cambiar foto
      </Button>
      <input
        ref={input}
        type="file"
        accept="image/*"
        hidden
        aria-label="Foto del grupo"
        onChange={event => {
          // files can be null and can also be empty; in both cases photo is undefined and nothing
          // is sent.
          const [photo] = event.target.files ?? []
          if (photo) onChoose(photo)
          // Browsers fire no change event when the same file is picked twice in a row. Emptying
          // the value lets somebody retry with the same photo; the File already handed over stays
          // usable.
          event.target.value = ''
        }}
      />
    </>
  )
}
