/*
 * Lets a provider pick one of the offered times, add remarks and confirm after a second question,
 * or hand over to onReject. The offered times are read from the ticket on every render, and the
 * choice is checked against them each time. Only a choice that still matches reaches the dialog
 * and the request.
 */
import { useState } from 'react'
import { offeredSlots, type ProviderTicketRecord, slotText } from '@/servicedesk/model/providerTicket'
import { SlotList } from '@/servicedesk/providers/SlotList'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { StepBar } from '@/shell/visits/StepBar'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ConfirmDialog } from '@/ui/ConfirmDialog'
import { Field, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type ConfirmSlotCardProps = { ticket: ProviderTicketRecord; onReject: () => void }

/** The provider takes one of the offered times, or none. */
export function ConfirmSlotCard({ ticket, onReject }: ConfirmSlotCardProps) {
  const slots = offeredSlots(ticket)
  const form = useWriteForm({ observaciones: '' }, { of: ticket.id })
  // The words are kept beside the number to notice a changed offer: if number 2 went from 09:00 -
  // 13:00 to 14:00 - 18:00, the texts differ and chosen becomes undefined.
  const [choice, setChoice] = useState<{ number: number; words: string }>()
  const [isAsking, setAsking] = useState(false)
  // The desk may have put another time under the same number.
  const chosen = slots.find(
    ({ number, slot }) => number === choice?.number && slotText(slot) === choice.words,
  )
  // State is set during rendering on purpose: React renders again at once, and with choice cleared
  // the condition is false, so it doesn't loop. Closing the question too keeps it from reopening
  // by itself at the next choice.
  if (choice && !chosen) {
    setChoice(undefined)
    setAsking(false)
  }
  const choose = (number: number) => {
    const found = slots.find(slot => slot.number === number)
    if (found) setChoice({ number, words: slotText(found.slot) })
  }
  const confirm = async () => {
    // The offer can vanish while the question is open, and then nothing is sent.
    if (!chosen) return
    const outcome = await form.send('POST', route('qpl.proveedor.tickets.confirmar', ticket.id), {
      data: { horario_seleccionado: chosen.number, observaciones: form.fields.observaciones },
      preserveScroll: true,
      failed: 'Error al confirmar el horario. Por favor intente nuevamente.',
      queuedAs: { title: `Confirmar la visita del ${slotText(chosen.slot)}` },
    })
    // With any other outcome the remarks stay in the field for another try.
    if (isDone(outcome)) form.reset()
  }
  return (
    <>
      <Card title="Horarios propuestos" className="flex flex-col gap-4">
        <SlotList slots={slots} chosen={chosen?.number} onChoose={choose} />
        <Field label="Observaciones" error={form.errors.observaciones}>
          <Textarea
            rows={2}
            value={form.fields.observaciones}
            onChange={event => form.change({ observaciones: event.target.value })}
          />
        </Field>
      </Card>
      <StepBar key="answer">
        <Button
          disabled={form.busy}
          onClick={() => (chosen ? setAsking(true) : appToast.error('Debe seleccionar un horario'))}
        >
          {/* On a phone the desk's people have the chat and the telephone beside it. */}
          <span>
            Confirmar<span className="max-phone:sr-only"> horario</span>
          </span>
        </Button>
        <Button variant="outline" disabled={form.busy} onClick={onReject}>
          Rechazar
        </Button>
      </StepBar>
      <ConfirmDialog
        open={isAsking && chosen !== undefined}
        onOpenChange={setAsking}
        onConfirm={() => void confirm()}
        title="¿Confirmar este horario?"
        description={chosen && `La visita queda para el ${slotText(chosen.slot)}.`}
      />
    </>
  )
}
