/*
 * Lets the user pick a channel for the temporary password and hands it to the caller, without
 * sending anything itself. The user's mail address and phone decide which channels can be picked.
 */
import { useState } from 'react'
import type { UserRecord } from '@/accounts/model/users'
import { type Channel, ChannelChoice } from '@/accounts/users/ChannelChoice'
import { fullName } from '@/lib/people'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type PasswordResetDialogProps = {
  user: UserRecord
  onClose: () => void
  onConfirm: (channel: Channel) => void
}

/** Asks how the new password reaches its owner. */
export function PasswordResetDialog({ user, onClose, onConfirm }: PasswordResetDialogProps) {
  // Nothing is preselected, and the confirm button stays disabled until a channel is picked.
  const [channel, setChannel] = useState<Channel | null>(null)
  return (
    <Dialog
      open
      onOpenChange={onClose}
      title="Blanquear contraseña"
      description={`${fullName(user)} recibirá una contraseña temporal y deberá cambiarla al entrar. Sus sesiones abiertas se cierran.`}
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <Button
            disabled={!channel}
            onClick={() => {
              // The disabled button already prevents this; the check narrows the type for
              // onConfirm.
              if (!channel) return
              // Closes before the work starts, so its progress shows on the page behind. The
              // channel is still at hand, as this handler holds its value.
              onClose()
              onConfirm(channel)
            }}
          >
            Blanquear y enviar
          </Button>
        </>
      }
    >
      <ChannelChoice
        label="Enviar por"
        value={channel}
        onChange={setChannel}
        addresses={{ email: user.email_corporativo, whatsapp: user.telefono_corporativo }}
      />
    </Dialog>
  )
}
