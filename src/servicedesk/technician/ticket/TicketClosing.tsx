/*
 * Collects and sends the closing of a provider's ticket. Entries and photos live in
 * useUploadedClosing under a draft key of this ticket, and photos are uploaded one by one to the
 * ticket's own address. On submit, cerrar checks the form and asks about photos that are not up
 * yet; useClosingSending then runs sendClosing and reports back a refusal or the end. A closing
 * refused earlier can be loaded for correction, and is removed from the queue once a new one has
 * gone through.
 */
import { Check } from 'lucide-react'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { remove } from '@/offline/queue/requestQueue'
import { DeviceRows } from '@/servicedesk/closing/DeviceRows'
import { HandoverFields } from '@/servicedesk/closing/HandoverFields'
import type { MerchantPerson } from '@/servicedesk/model/merchantPeople'
import type { ProviderTicketRecord } from '@/servicedesk/model/providerTicket'
import { stageByChanges } from '@/servicedesk/model/visitStage'
import { ticketCloseForm, ticketComplaint } from '@/servicedesk/technician/ticket/ticketCloseForm'
import { ticketPosition } from '@/servicedesk/technician/ticket/ticketPosition'
import { addPhotos } from '@/servicedesk/visit/photos/addPhotos'
import { TICKET_PHOTOS } from '@/servicedesk/visit/photos/photoWords'
import { eliminarFotoSubida, subirFoto } from '@/servicedesk/visit/subirFotoCierre'
import { uploadsIn } from '@/servicedesk/visit/uploadedCloseForm'
import { isSafe } from '@/servicedesk/visit/uploadedClosing'
import { useUploadedClosing } from '@/servicedesk/visit/useUploadedClosing'
import { UploadedPhotos } from '@/shell/files/shelf/UploadedPhotos'
import { firstComplaint } from '@/shell/forms/write'
import type { Handover } from '@/shell/visits/closing/handover'
import { KeepHere } from '@/shell/visits/closing/KeepHere'
import { RefusedClosing } from '@/shell/visits/closing/RefusedClosing'
import { sendClosing } from '@/shell/visits/closing/sendClosing'
import { useClosingSending } from '@/shell/visits/closing/useClosingSending'
import { useSavedSignature } from '@/shell/visits/closing/useSavedSignature'
import { draftKey } from '@/shell/visits/keptDraft'
import { ResultChoice } from '@/shell/visits/ResultChoice'
import { StepBar } from '@/shell/visits/StepBar'
import { useComplaints } from '@/shell/visits/useComplaints'
import type { VisitedRecord } from '@/shell/visits/visitedRecord'
import { ask } from '@/ui/ask'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

/**
 * The form can also hold 'en_espera', which a ticket doesn't offer; the choice below shows that
 * value as nothing chosen.
 */
const RESULTS: { value: 'exitoso' | 'sin_exito'; label: string }[] = [
  { value: 'exitoso', label: 'Exitoso' },
  { value: 'sin_exito', label: 'Sin éxito' },
]

type TicketClosingProps = {
  ticket: ProviderTicketRecord
  record: VisitedRecord
  expected?: MerchantPerson
  firmaUsuario: string | null
  /** The form stays in the page while something else is looked at. */
  isShown: boolean
  /** A closing that the server did not accept. */
  refused?: QueuedRequest
  /**
   * Handed to useUploadedClosing, so the page can bring the form into view when a draft comes
   * back.
   */
  onRestored: () => void
  /**
   * Called last, after the draft is finished and any refused closing has left the queue.
   */
  onClosed: () => void
}

/** The last step of a provider's ticket: what was picked up, or why nothing was. */
export function TicketClosing({
  ticket,
  record,
  expected,
  firmaUsuario,
  isShown,
  refused,
  onRestored,
  onClosed,
}: TicketClosingProps) {
  const uploadAddress = route('qpl.mi-panel.upload-foto-retiro', ticket.id)
  // The key contains the ticket's id, which keeps the drafts of two tickets apart.
  const closing = useUploadedClosing(
    draftKey('ticket', ticket.id),
    {
      // The photo rules are the same whatever the result, so the function takes no notice of its
      // arguments.
      rules: () => TICKET_PHOTOS,
      upload: (foto, photo) => subirFoto(uploadAddress, { foto }, photo),
      remove: eliminarFotoSubida,
    },
    // Its first closing is its last.
    { visits: [], onRestored },
  )
  const { form, photos, shelf, touched } = closing
  const { errors, complain, tell, fields } = useComplaints()
  const savedSignature = useSavedSignature(firmaUsuario)
  // Wraps the draft's own change so that any edit clears the complaints shown. Fields must use
  // this one; calling closing.change directly would leave old errors standing beside corrected
  // values.
  const change: typeof closing.change = edit => {
    complain({})
    closing.change(edit)
  }

  // The result may be asserted as present because cerrar returns early without one. The refused
  // request is passed as corrected just when this draft was opened to correct it; a fresh closing
  // goes out without that link.
  const { isSending, isStuck, submit, keepHere } = useClosingSending({
    send: staysHere =>
      sendClosing(record, {
        result: form.resultado!,
        key: closing.stepKey,
        // The position comes in as an argument, so the form can be built after the device has been
        // located. The list of uploads is worked out from the same form with an undefined
        // position.
        body: position => ticketCloseForm(form, photos, position),
        uploads: uploadsIn(ticketCloseForm(form, photos, undefined), photos, () => ({ url: uploadAddress })),
        locate: ticketPosition,
        staysHere,
        corrected: closing.corrects ? refused : undefined,
        words: {
          failed: 'Error al cerrar el ticket: ',
          // Takes the first complaint found in the answer, and a general sentence if there is
          // none, so the technician is not left with an empty message.
          complaintAbout: news => firstComplaint(news) ?? 'Error al cerrar el ticket',
        },
        // An answer that shows this ticket's page with the visit still on site means that the
        // closing had no effect, even though a page came back. Absent changes are read as an empty
        // list.
        isIgnored: ({ component, props }) =>
          component.endsWith('/VerTicket') && stageByChanges((props.cambios as []) ?? []) === 'en_sitio',
      }),
    onRefused: complain,
    // The order matters: the draft is finished first, then the refused request is taken out of the
    // queue and awaited, and onClosed comes last, so the page doesn't return to its default view
    // while the old refusal is still queued.
    onDone: async () => {
      closing.finish()
      if (refused) await remove(refused.id)
      onClosed()
    },
  })

  const cerrar = async () => {
    // Submitting again while a closing is on its way does nothing. The button's busy look is not
    // relied on, since a form can also be submitted from the keyboard.
    if (!form.resultado || isSending) return
    const complaint = ticketComplaint(form, photos)
    // A complaint found on the device is shown at once and nothing is sent. Old complaints are
    // cleared just below, once the form has passed.
    if (complaint) return tell(complaint)
    complain({})
    if (form.resultado === 'exitoso') {
      // Counts the photos that are not stored yet. With three photos and one pending, left is 1
      // and the question is in the singular; with two pending it reads "2 fotos no se han subido".
      const left = photos.filter(photo => !isSafe(photo)).length
      const question = {
        title: left > 1 ? `${left} fotos no se han subido` : 'Una foto no se ha subido',
        description: 'Si cierras ahora, el ticket queda sin ellas. Con conexión se suben solas.',
        confirmText: 'Cerrar sin ellas',
      }
      // Declining stops here with the form untouched, so the technician can wait for the uploads
      // and try again.
      if (left > 0 && !(await ask(question))) return
      // True when none of the photos is up, and also for an empty list, where 0 equals 0. In that
      // second case no question was asked, so the warning is the sole hint. It doesn't hold back
      // the closing.
      if (left === photos.length) {
        appToast.warning('No se han subido fotos del retiro. Se recomienda al menos 1 foto.')
      }
    }
    await submit()
  }

  // The refused closing offers its correction while the form is still untouched; after the first
  // edit that button goes away. During sending the fields are inert, but KeepHere stands outside
  // that block and can still be pressed when sending is stuck.
  return (
    <form
      ref={fields}
      noValidate
      // Fields scroll clear of the button that stands over the foot of the page.
      className="flex max-w-3xl flex-1 flex-col gap-5 [&_:is(input,textarea,button)]:scroll-mb-40"
      onSubmit={event => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault()
        void cerrar()
      }}
    >
      {refused && (
        <RefusedClosing closing={refused}>
          {!touched && (
            <Button variant="outline" onClick={() => closing.correct(refused.id)}>
              Corregir y volver a enviar
            </Button>
          )}
        </RefusedClosing>
      )}
      {/* What is on its way can't change any more. */}
      <div inert={isSending} className="contents">
        <ResultChoice
          value={form.resultado === 'en_espera' ? null : form.resultado}
          options={RESULTS}
          onChange={resultado => change(now => ({ ...now, resultado }))}
        />
        {form.resultado === 'sin_exito' && (
          <Field label="Motivo" required error={errors.observaciones_asignacion}>
            <Textarea
              value={form.motivo.sin_exito}
              onChange={({ target }) =>
                change(now => ({ ...now, motivo: { ...now.motivo, sin_exito: target.value } }))
              }
            />
          </Field>
        )}
        {form.resultado === 'exitoso' && (
          <>
            <DeviceRows
              devices={form.equipos}
              error={errors.series_retiradas}
              merchant={ticket.incidente_velora?.codigo_comercio ?? ''}
              onChange={edit => change(now => ({ ...now, equipos: edit(now.equipos) }))}
            />
            <UploadedPhotos
              label="Fotos del retiro"
              photos={photos}
              error={errors.fotos_retiro}
              onPick={files => void addPhotos(shelf, 'exitoso', files, TICKET_PHOTOS)}
              onRemove={index => shelf.remove(photos[index]!.key)}
              onRetry={({ key }) => void shelf.send(key)}
            />
            <HandoverFields
              nameLabel="Nombre de quien entrega"
              signatureLabel="Firma de quien entrega"
              required
              value={form.entrega.exitoso}
              onChange={(changes: Partial<Handover>) =>
                change(now => ({
                  ...now,
                  entrega: { ...now.entrega, exitoso: { ...now.entrega.exitoso, ...changes } },
                }))
              }
              expected={expected}
              savedSignature={savedSignature}
              errors={errors}
            />
          </>
        )}
      </div>
      {isStuck && <KeepHere onKeep={keepHere} />}
      {isShown && form.resultado && (
        <StepBar>
          <SubmitButton busy={isSending} busyText="Cerrando...">
            <Check aria-hidden />
            Cerrar ticket
          </SubmitButton>
        </StepBar>
      )}
    </form>
  )
}
