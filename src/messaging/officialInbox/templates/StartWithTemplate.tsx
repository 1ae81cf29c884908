/*
 * Shows the template dialog for the contact requested in the inbox store, and passes a
 * conversation created there back to the store. The request is copied into local state, which
 * decides what is shown.
 */
import { useState } from 'react'
import type { NewContact } from '@/messaging/officialInbox/state/inboxState'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { onDemand } from '@/ui/onDemand'

const IniciarConversacionModal = onDemand(() =>
  import('@/messaging/officialInbox/templates/IniciarConversacionModal').then(
    file => file.IniciarConversacionModal,
  ),
)

/** Opens for a contact who has no conversation yet, and stays with that one until it is closed. */
export function StartWithTemplate() {
  const store = useInboxStore()
  const asked = useInboxState(state => state.nuevoContacto)
  const [contact, setContact] = useState<NewContact | null>(null)
  // React allows a component to set its own state while rendering and then renders it again at
  // once. The check on `contact` ends that repetition and keeps a later request from replacing the
  // contact in view.
  if (asked && !contact) setContact(asked)
  if (!contact) return null
  // Both have to be cleared: if the store kept the request, the next render would copy it again
  // and reopen the dialog.
  const close = () => {
    store.set(state => ({ ...state, nuevoContacto: null }))
    setContact(null)
  }
  return (
    <IniciarConversacionModal
      key={contact.telefono}
      isOpen
      nuevoContacto={contact}
      onClose={close}
      onConversacionCreada={conversacion => void store.conversacionReal(conversacion)}
    />
  )
}
