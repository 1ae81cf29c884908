/*
 * Asks for a reason in a `ReasonDialog` and sends it with the cancellation of the task, keeping
 * track of whether the request is under way.
 */
import { useState } from 'react'
import { isDone } from '@/shell/forms/judgedWrite'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { write } from '@/shell/forms/write'

/**
 * Both the placeholder and the reason that is sent when the field is left empty, so the dialog
 * shows beforehand what will be recorded.
 */
const USUAL_REASON = 'Cancelado por supervisor'

type CancelTaskDialogProps = { task: number; open: boolean; onClose: () => void }

/** Calls a task off whose technician hasn't set out yet. The technician and the incident's agent read why. */
export function CancelTaskDialog({ task, open, onClose }: CancelTaskDialogProps) {
  const [isSending, setSending] = useState(false)
  // Doesn't close the dialog itself: it tells `ReasonDialog` whether the cancellation is done.
  const cancel = async (reason: string) => {
    setSending(true)
    const outcome = await write(
      'POST',
      route('qpl.terreno.tickets.cancelar', task),
      { motivo: reason || USUAL_REASON },
      { preserveScroll: true, queuedAs: { title: `Cancelación de la tarea ${task}` } },
    )
    setSending(false)
    return isDone(outcome)
  }
  return (
    <ReasonDialog
      open={open}
      onClose={onClose}
      title="¿Está seguro de cancelar esta tarea?"
      label="Motivo"
      of={task}
      placeholder={USUAL_REASON}
      backText="Volver"
      submitText="Cancelar tarea"
      busyText="Cancelando..."
      busy={isSending}
      onSubmit={cancel}
    />
  )
}
