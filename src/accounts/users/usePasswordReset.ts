/*
 * Runs a password reset and keeps its progress: reset goes to running, then to done or an error,
 * and either end is also told in an alert.
 */
import { useState } from 'react'
import type { Channel } from '@/accounts/users/ChannelChoice'
import { serverMessage } from '@/lib/http'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'

/**
 * Only a failure is an object, because only it carries a text.
 */
type Progress = 'idle' | 'running' | 'done' | { error: string }

/** Gives a user a new password, which the server sends through the chosen channel. */
export function usePasswordReset() {
  const [progress, setProgress] = useState<Progress>('idle')

  const reset = async (user: number, enviar_via: Channel) => {
    setProgress('running')
    const outcome = await judgedCall('POST', route('users.reset-password', user), { body: { enviar_via } })
    if (outcome.kind === 'recorded') {
      setProgress('done')
      alert(serverMessage(outcome.data) ?? 'Contraseña blanqueada y enviada correctamente')
      return
    }
    // A refusal's complaint stands alone; other failures first say what was being tried.
    const error =
      outcome.kind === 'refused'
        ? complaintOf(outcome)
        : `Error al blanquear la contraseña. ${complaintOf(outcome)}`
    setProgress({ error })
    alert(error)
  }
  return { progress, reset }
}
