/*
 * Turns the receipts of a message into a mark: one check when nobody else has received it, two
 * once somebody has, coloured once somebody has read it. Receipts are handled as string keys that
 * carry the kind of person and a number. The keys become names only after the mark has been
 * pressed, when `readerName` looks them up among the participants.
 */
import { Check, CheckCheck } from 'lucide-react'
import { useState } from 'react'
import { fullName } from '@/lib/people'
import type { ChatMessage, ChatParticipant } from '@/messaging/model/chat'
import { ID_FIELDS, type PersonKind, personOf, receiptKey, receiptsOf } from '@/messaging/model/chatPeople'
import { Popover } from '@/ui/Popover'

type ReadReceiptsPopoverProps = { mensaje: ChatMessage; participantes: readonly ChatParticipant[] }

/** How far one's own message has come; a press tells with whom. */
export function ReadReceiptsPopover({ mensaje, participantes }: ReadReceiptsPopoverProps) {
  // Never goes back to false: after the first press the popover stays mounted and manages its own
  // opening. `defaultOpen` makes that first press open it as well.
  const [wasPressed, setPressed] = useState(false)
  const author = personOf(mensaje)
  // Without a known author this is no key at all, so the filters below drop nobody.
  const own = author && receiptKey(author)
  const readers = receiptsOf(mensaje.leido_por).filter(key => key !== own)
  const receivers = receiptsOf(mensaje.entregado_por).filter(key => key !== own)
  // Whoever has read it isn't listed twice: delivered to A, B and C and read by A gives 'Leído por
  // 1' and 'Entregado a 2'.
  const waiting = receivers.filter(key => !readers.includes(key))
  if (readers.length + receivers.length === 0) {
    return (
      <span role="img" aria-label="Enviado" title="Enviado">
        <Check className="size-3.5" aria-hidden />
      </span>
    )
  }
  // One reader is enough for 'Leído', even in a group where others are still waiting.
  const state = readers.length > 0 ? 'Leído' : 'Entregado'
  const mark = (
    <button
      type="button"
      aria-label={state}
      title={state}
      onClick={() => setPressed(true)}
      className="relative after:absolute after:-inset-2"
    >
      <CheckCheck className={readers.length > 0 ? 'size-3.5 text-info' : 'size-3.5'} aria-hidden />
    </button>
  )
  // A thread has hundreds of marks, and few are ever pressed.
  if (!wasPressed) return mark
  const names = (keys: string[]) =>
    keys.map(key => (
      <li key={key} className="truncate">
        {readerName(key, participantes)}
      </li>
    ))
  return (
    <Popover side="top" className="max-h-64 w-56 overflow-y-auto p-3 text-xs" defaultOpen trigger={mark}>
      {readers.length > 0 && (
        <>
          <p className="font-medium text-muted-foreground">Leído por {readers.length}</p>
          <ul className="mt-1">{names(readers)}</ul>
        </>
      )}
      {waiting.length > 0 && (
        <>
          <p className="font-medium text-muted-foreground not-first:mt-2">Entregado a {waiting.length}</p>
          <ul className="mt-1">{names(waiting)}</ul>
        </>
      )}
    </Popover>
  )
}

/** Of the person that a receipt key names; staff and customers are numbered apart. */
export function readerName(key: string, participantes: readonly ChatParticipant[]): string {
  // 'portal_fs_12' gives the kind 'portal_fs' and the digits '12'. A key of another shape matches
  // nothing, leaves `kind` undefined and is returned as it stands.
  const [, kind, digits] = /^(interno|portal_fs|portal)_(\d+)$/.exec(key) ?? []
  if (!kind) return key
  const id = Number(digits)
  // The kind chooses which id field to compare, so number 7 of one kind is never taken for number
  // 7 of another.
  const participant = participantes.find(one => one[ID_FIELDS[kind as PersonKind]] === id)
  // Somebody who isn't among the participants still gets a line: 'interno_7' becomes 'Usuario #7',
  // and both portal kinds become 'Cliente'.
  if (!participant) return `${kind === 'interno' ? 'Usuario' : 'Cliente'} #${id}`
  const person = participant.usuario ?? participant.usuario_cliente ?? participant.usuario_portal_fs
  return (
    fullName(participant) ||
    fullName(person) ||
    participant.nombre_participante ||
    participant.email ||
    `#${id}`
  )
}
