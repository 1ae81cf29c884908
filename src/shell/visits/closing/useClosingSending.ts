import type { Errors } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { useState } from 'react'
import type { ClosingOutcome } from '@/shell/visits/closing/sendClosing'

/** After so long without an answer the technician may leave the sending to the phone. */
const PATIENCE_MS = 15_000

type Options = {
  send: (staysHere: boolean) => Promise<ClosingOutcome>
  onBusy?: (busy: boolean) => void
  onRefused: (errors: Errors) => void
  /** The server has it, or the queue. */
  onDone: () => Promise<void>
}

/** The sending of a closing, from the press to whatever became of it. */
export function useClosingSending({ send, onBusy, onRefused, onDone }: Options) {
  const [isSending, setIsSending] = useState(false)
  const [isStuck, setIsStuck] = useState(false)

  const submit = async (staysHere = false) => {
    setIsSending(true)
    onBusy?.(true)
    const impatience = setTimeout(() => setIsStuck(true), PATIENCE_MS)
    const outcome = await send(staysHere)
    clearTimeout(impatience)
    // Whoever was told to press again isn't stuck.
    setIsStuck(outcome.kind === 'unanswered' && !outcome.isTold)
    if (outcome.kind === 'refused') onRefused(outcome.errors)
    if (outcome.kind === 'done') await onDone()
    setIsSending(false)
    onBusy?.(false)
  }

  return {
    isSending,
    isStuck,
    submit,
    /** What is cut off on its way waits on the device, as whatever the technician leaves behind. */
    keepHere: () => {
      if (isSending) router.cancelAll({ async: false, prefetch: false })
      else void submit(true)
    },
  }
}
