/*
 * Shows the internal notes of an incident and adds new ones. The stored notes are one text, which
 * is parsed into entries for the list. The half-written note lives in noteDrafts under the
 * incident's id, not in the dialog, so closing it doesn't lose the text. A recorded note comes
 * back as the full text of all notes, which goes to the parent; the list changes once the parent
 * passes it in again.
 */
import { useState } from 'react'
import { noteDrafts } from '@/messaging/officialInbox/notes/noteDrafts'
import { useKeptInput } from '@/offline/typed/keptInput'
import { inOneParagraph, parseNotes } from '@/servicedesk/model/notes'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { firstComplaint } from '@/shell/forms/write'
import { NoteInput } from '@/shell/notes/NoteInput'
import { NoteList } from '@/shell/notes/NoteList'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

/**
 * Characters allowed in one note, for the input as well as for the check before sending.
 */
const LONGEST = 1000

type NotasInternasModalProps = {
  incidente: { id: number; numero_ticket?: string | null; comentarios?: string | null }
  onClose: () => void
  /** Gets all notes of the incident, with the new one. */
  onNotaAgregada: (comentarios: string) => void
}

/** What the company's people wrote down for each other about an incident. */
export function NotasInternasModal({ incidente, onClose, onNotaAgregada }: NotasInternasModalProps) {
  const { id, numero_ticket, comentarios } = incidente
  const key = String(id)
  const text = useKeptInput(noteDrafts, key)
  const [error, setError] = useState<string>()
  const { busy, run } = useBusy<void>()
  // An entry without a head is credited to 'Sistema'; one with a head but no author to 'Usuario'.
  const notes = parseNotes(comentarios).map(({ text, head }) => ({
    text,
    time: head?.when || 'Desconocido',
    author: head ? head.author || 'Usuario' : 'Sistema',
  }))

  // Both the button and the input's onSubmit come here. The button's disabled state doesn't cover
  // the second way, so an empty note is refused here too.
  const add = () => {
    const nota = inOneParagraph(text)
    if (!nota) return setError('Por favor escribe una nota')
    // Measured on the text as it is sent, after it was made one paragraph: 1000 characters pass,
    // 1001 don't.
    if (nota.length > LONGEST) return setError(`La nota no puede exceder ${LONGEST} caracteres`)
    void run(async () => {
      setError(undefined)
      const url = route('whatsapp.chat-oficial.agregar-nota-interna')
      const outcome = await judgedCall<{ comentarios: string }>('POST', url, {
        body: { incidente_id: id, nota },
        filling: noteDrafts.filling(key),
      })
      if (outcome.kind !== 'recorded') {
        // Only a refusal carries complaints to show. Every other failure gives false here and
        // falls back to the general message.
        const reason = outcome.kind === 'refused' && firstComplaint(outcome.errors)
        return setError(reason || 'Error al agregar la nota')
      }
      // Emptied only after the note is recorded, so a failed attempt leaves the text in place for
      // another try.
      noteDrafts.change(key, '')
      onNotaAgregada(outcome.data.comentarios)
    })
  }
  // While a note is being sent the dialog ignores attempts to close it. The title falls back to
  // the id when there is no ticket number.
  return (
    <Dialog
      open
      onOpenChange={open => open || busy || onClose()}
      title="Notas Internas"
      description={`Incidente #${numero_ticket || id}`}
      footer={
        <>
          <Button variant="outline" disabled={busy} onClick={onClose}>
            Cerrar
          </Button>
          <SubmitButton type="button" busy={busy} disabled={!text.trim()} onClick={add}>
            Agregar Nota
          </SubmitButton>
        </>
      }
    >
      <NoteList
        notes={notes}
        className="max-h-[45dvh]"
        empty={
          <div className="py-8 text-center">
            <p className="font-medium">No hay notas aún</p>
            <p className="text-muted-foreground">Agrega la primera nota a este incidente</p>
          </div>
        }
      />
      {error && (
        <Alert tone="error" className="mt-3">
          {error}
        </Alert>
      )}
      <NoteInput
        value={text}
        onChange={value => noteDrafts.change(key, value)}
        onSubmit={add}
        disabled={busy}
        maxLength={LONGEST}
        placeholder="Escribe una nota interna... (Ctrl+Enter para enviar)"
        className="mt-3"
      />
    </Dialog>
  )
}
