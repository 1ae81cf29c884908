import { useState } from 'react'
import type { Channel } from '@/accounts/users/ChannelChoice'
import { request, serverMessage } from '@/lib/http'

type Progress = 'idle' | 'running' | 'done' | { error: string }

/** Gives a user a new password, which the server sends through the chosen channel. */
export function usePasswordReset() {
  const [progress, setProgress] = useState<Progress>('idle')

  const reset = async (user: number, enviar_via: Channel) => {
    setProgress('running')
    const reply = await request('POST', route('users.reset-password', user), { body: { enviar_via } }).catch(
      () => undefined,
    )
    const said = serverMessage(reply?.data)
    if (reply?.ok) {
      setProgress('done')
      alert(said ?? 'Contraseña blanqueada y enviada correctamente')
      return
    }
    const error = said ?? 'Error al blanquear la contraseña'
    setProgress({ error })
    alert(error)
  }
  return { progress, reset }
}
