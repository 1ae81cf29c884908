/*
 * Starts a password reset and reports how it went. The button opens the dialog, the dialog hands
 * back a channel, and reset sends the request with it. Progress is held here and not in the
 * dialog, which is already gone while the request runs.
 */
import { KeyRound } from 'lucide-react'
import { useState } from 'react'
import type { UserRecord } from '@/accounts/model/users'
import { PasswordResetDialog } from '@/accounts/users/PasswordResetDialog'
import { usePasswordReset } from '@/accounts/users/usePasswordReset'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

/** On a user's form: a new password for someone who lost theirs. */
export function PasswordResetCard({ user, disabled }: { user: UserRecord; disabled: boolean }) {
  // Whether the dialog is mounted; closing it discards the channel chosen in it.
  const [asking, setAsking] = useState(false)
  const { progress, reset } = usePasswordReset()
  // Blocks the button during a reset, so that a second one can't be started from here meanwhile.
  // An object in progress carries the error text to show.
  const isRunning = progress === 'running'
  return (
    <Card title="Contraseña" className="flex flex-col items-start gap-3">
      <p className="text-muted-foreground">
        Si la persona olvidó su contraseña o la cuenta está en riesgo, envíale una temporal.
      </p>
      <Button variant="outline" disabled={disabled || isRunning} onClick={() => setAsking(true)}>
        <KeyRound />
        {isRunning ? 'Blanqueando...' : 'Blanquear contraseña'}
      </Button>
      {progress === 'done' && <Alert tone="success">La contraseña nueva fue enviada.</Alert>}
      {typeof progress === 'object' && <Alert tone="error">{progress.error}</Alert>}
      {asking && (
        <PasswordResetDialog
          user={user}
          onClose={() => setAsking(false)}
          onConfirm={channel => void reset(user.id, channel)}
        />
      )}
    </Card>
  )
}
