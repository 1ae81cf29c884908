import { MessageCirclePlus } from 'lucide-react'
import { useState } from 'react'
import { useGatewayStore } from '@/messaging/gateway/state/useGateway'
import { digitsOf } from '@/messaging/model/gateway'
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

const LEAST_DIGITS = 8

function NewChatDialog({ onClose }: { onClose: () => void }) {
  const store = useGatewayStore()
  const [telefono, setTelefono] = useState('')
  const [nombre, setNombre] = useState('')
  const isWhole = digitsOf(telefono).length >= LEAST_DIGITS
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Nuevo chat"
      submitText="Abrir chat"
      busy={false}
      disabled={!isWhole}
      onSubmit={() => {
        if (!isWhole) return
        store.onNuevoChat(telefono, nombre.trim())
        onClose()
      }}
    >
      <Field label="Teléfono" required hint="Con el código del país: 56 9 1234 5678">
        <Input
          type="tel"
          maxLength={20}
          value={telefono}
          onChange={event => setTelefono(event.target.value)}
        />
      </Field>
      <Field label="Nombre">
        <Input maxLength={255} value={nombre} onChange={event => setNombre(event.target.value)} />
      </Field>
    </FormDialog>
  )
}
