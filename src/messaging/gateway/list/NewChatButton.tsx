/*
 * Offers a button whose dialog takes a phone number and an optional name and hands them to the
 * gateway's store. The typed values live in a kept input under one fixed key, not in the dialog's
 * own state. Both ways of closing, giving up and sending, go through the same function, which
 * clears them.
 */
import { MessageCirclePlus } from 'lucide-react'
import { useState } from 'react'
import { useGatewayStore } from '@/messaging/gateway/state/useGateway'
import { digitsOf } from '@/messaging/model/gateway'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

/** To a number that nobody wrote to so far. */
export function NewChatButton({ isNarrow }: { isNarrow: boolean }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Button
        size={isNarrow ? 'icon' : 'default'}
        aria-label="Nuevo chat"
        title="Nuevo chat"
        onClick={() => setOpen(true)}
      >
        <MessageCirclePlus /> {!isNarrow && 'Nuevo chat'}
      </Button>
      {isOpen && <NewChatDialog onClose={() => setOpen(false)} />}
    </>
  )
}

/**
 * Compared with what digitsOf leaves of the number: the 11 digits of 56 9 1234 5678 are enough.
 */
const LEAST_DIGITS = 8
const NOBODY = { telefono: '', nombre: '' }
const newChats = keptInput('nuevo-chat', NOBODY)
const KEY = 'pasarela'

function NewChatDialog({ onClose }: { onClose: () => void }) {
  const store = useGatewayStore()
  const typed = useKeptInput(newChats, KEY)
  const { telefono, nombre } = typed
  const close = () => {
    // Cleared before the dialog goes, so the next one starts with empty fields.
    newChats.change(KEY, NOBODY)
    onClose()
  }
  const isWhole = digitsOf(telefono).length >= LEAST_DIGITS
  return (
    <FormDialog
      open
      onClose={close}
      title="Nuevo chat"
      submitText="Abrir chat"
      busy={false}
      disabled={!isWhole}
      onSubmit={() => {
        // The condition that disables the dialog is tested here again, so a submit that comes
        // anyway sends nothing and leaves the dialog open.
        if (!isWhole) return
        // The number goes as it was typed; only the name is trimmed, and it may be empty.
        store.onNuevoChat(telefono, nombre.trim())
        // Runs straight after the call, without waiting for any outcome.
        close()
      }}
    >
      <Field label="Teléfono" required hint="Con el código del país: 56 9 1234 5678">
        <Input
          type="tel"
          maxLength={20}
          value={telefono}
          onChange={event => newChats.change(KEY, { ...typed, telefono: event.target.value })}
        />
      </Field>
      <Field label="Nombre">
        <Input
          maxLength={255}
          value={nombre}
          onChange={event => newChats.change(KEY, { ...typed, nombre: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
