/*
 * Renders the form that ends a visit and sends it. The whole form lives in the kept closing, and
 * edits of fields and photos go through one change function that also clears the complaints.
 * Submitting waits for photos still being compressed, checks the form, then sends it with a
 * position. Each result has its own photos, and its own reason or handover where it asks for one,
 * so changing the result loses nothing. A refused closing can be loaded back into the form, and
 * its queue entry goes once the corrected one is done.
 */
import { Link } from '@inertiajs/react'
import { Check } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { useOnceReady } from '@/lib/useOnceReady'
import { useUser } from '@/lib/useUser'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { remove } from '@/offline/queue/requestQueue'
import { CorrectButton } from '@/servicedesk/closing/CorrectButton'
import { closingComplaint, emptyClosing, PHOTO_FIELDS } from '@/servicedesk/closing/closingForm'
import { DeviceRows } from '@/servicedesk/closing/DeviceRows'
import { HandoverFields } from '@/servicedesk/closing/HandoverFields'
import { incidentWords, isStillOpen, lacksVisit } from '@/servicedesk/closing/incidentClosing'
import { PickupAddress } from '@/servicedesk/closing/PickupAddress'
import { useClosingPhotos } from '@/servicedesk/closing/useClosingPhotos'
import { closingFormOf, hasUploads, visitCloseForm } from '@/servicedesk/closing/visitCloseForm'
import {
  type IncidentRecord,
  merchantAddress,
  merchantName,
  type VisitResult,
  visitsBy,
} from '@/servicedesk/model/incident'
import type { MerchantPerson } from '@/servicedesk/model/merchantPeople'
import { visitedIncident } from '@/servicedesk/model/visitedRecord'
import { PhotoGrid } from '@/shell/files/PhotoGrid'
import type { Handover } from '@/shell/visits/closing/handover'
import { KeepHere } from '@/shell/visits/closing/KeepHere'
import { RefusedClosing } from '@/shell/visits/closing/RefusedClosing'
import { sendClosing } from '@/shell/visits/closing/sendClosing'
import { useClosingSending } from '@/shell/visits/closing/useClosingSending'
import { useKeptClosing } from '@/shell/visits/closing/useKeptClosing'
import { useSavedSignature } from '@/shell/visits/closing/useSavedSignature'
import { draftKey } from '@/shell/visits/keptDraft'
import { positionWithin } from '@/shell/visits/positionWithin'
import { ResultChoice } from '@/shell/visits/ResultChoice'
import { StepBar } from '@/shell/visits/StepBar'
import { useComplaints } from '@/shell/visits/useComplaints'
import { Alert } from '@/ui/Alert'
import { SubmitButton } from '@/ui/Button'
import { Field, Textarea } from '@/ui/Field'

const RESULTS: { value: VisitResult; label: string }[] = [
  { value: 'exitoso', label: 'Exitoso' },
  { value: 'sin_exito', label: 'Sin éxito' },
  { value: 'en_espera', label: 'En espera' },
]

type CierreVisitaProps = {
  incidente: IncidentRecord
  /** Whom the technician was to ask for. */
  expected?: MerchantPerson
  firmaUsuario: string | null
  /** The form stays in the page while something else is looked at. */
  isShown: boolean
  /** Something else of this page is being sent. */
  busy: boolean
  /**
   * Reports the sending of this form to the page; busy above brings the opposite news, that the
   * page is sending something else.
   */
  onBusy: (busy: boolean) => void
  /** A closing of this visit that the server did not accept. */
  refused?: QueuedRequest
  /** Somebody pressed "Corregir y volver a enviar" elsewhere on the page. */
  corrects: boolean
  /** There is something to go on with. */
  onRestored: () => void
  /**
   * Called after the kept closing is finished and a refused one has left the queue, so the page
   * can move on without either of them.
   */
  onClosed: () => void
}

/** The last step at the merchant's: how the visit ended, and the proof of it. */
export function CierreVisita({
  incidente,
  expected,
  firmaUsuario,
  isShown,
  busy,
  onBusy,
  refused,
  corrects,
  onRestored,
  onClosed,
}: CierreVisitaProps) {
  const user = useUser()?.id
  // The key contains the incident's id, so each incident keeps a closing of its own, and a
  // half-filled form is not offered for another one.
  const closing = useKeptClosing(draftKey('cierre', incidente.id), {
    empty: emptyClosing,
    formOf: closingFormOf,
    visits: visitsBy(user, incidente),
    onRestored,
  })
  const { errors, complain, tell, fields } = useComplaints()
  const { form } = closing
  // The fields and the photos must use this and not closing.change, or old complaints would stay
  // beside values that have been edited since. An edit is a function of the current form, so a
  // photo that finishes late does not overwrite what was typed meanwhile.
  const change: typeof closing.change = edit => {
    complain({})
    closing.change(edit)
  }
  const photos = useClosingPhotos(change)
  const { isMobile } = useDeviceDetection()
  const savedSignature = useSavedSignature(firmaUsuario)
  // submit runs send with the form of the current render. A refusal ends in the complaints beside
  // the fields, and a finished sending ends in onDone.
  const { isSending, isStuck, submit, keepHere } = useClosingSending({
    send: staysHere => {
      // The result may be null in the form, but cerrarVisita returns before submit when none is
      // chosen, which is what the exclamation mark relies on.
      const chosen = { ...form, resultado: form.resultado! }
      closing.noteTry()
      return sendClosing(visitedIncident(incidente.id, merchantName(incidente)), {
        result: chosen.resultado,
        key: closing.stepKey,
        // A function, because the position is known only after locate has run. The form in it is
        // the one that was sent off, while the time is taken when the body is built.
        body: position => visitCloseForm(chosen, position, Date.now()),
        // Phones are given longer to find their position, 5000 against 3000 elsewhere.
        locate: () => positionWithin(isMobile ? 5000 : 3000),
        staysHere,
        corrected: closing.corrects ? refused : undefined,
        words: incidentWords(chosen.resultado),
        isIgnored: answer => isStillOpen(incidente.id, answer),
        isMissing: answer => lacksVisit(incidente, user, answer),
      })
    },
    onBusy,
    onRefused: complain,
    // The refused entry is removed only here, after the new closing is done. Removing it sooner
    // would lose it if the corrected one failed. The page hears of the closing last.
    onDone: async () => {
      closing.finish()
      if (refused) await remove(refused.id)
      onClosed()
    },
  })

  // The button that led here is gone; whoever goes by keyboard goes on in the form.
  useEffect(() => {
    // The body is the active element when nothing else has the focus. With any other element
    // focused the effect leaves it alone, so it does not pull somebody out of a field.
    if (!isShown || document.activeElement !== document.body) return
    fields.current?.querySelector('input')?.focus({ preventScroll: true })
  }, [isShown, fields])

  // An effect event sees the newest refused and closing without being a dependency, so the effect
  // below runs when corrects changes and not at each edit. A form that has been touched is left
  // alone, since loading the refused closing would replace what was entered.
  const correct = useEffectEvent(() => {
    if (refused && !closing.touched) void closing.correct(refused.id)
  })
  useEffect(() => {
    if (corrects) correct()
  }, [corrects])

  // The order matters: no result means nothing to check, a complaint is shown and stops the
  // sending, and old complaints are cleared only when the form passes.
  const cerrarVisita = () => {
    if (!form.resultado) return
    const complaint = closingComplaint(form)
    if (complaint) return tell(complaint)
    complain({})
    void submit()
  }

  // Photos that are still being made smaller belong to this visit.
  const { isWaiting, ask } = useOnceReady(!photos.isCompressing, cerrarVisita)

  const { isOnline } = useNetworkInfo()
  const closer = route('qpl.mi-panel.cierre-incidente', incidente.id)
  // The three helpers below each take a result and read and write only its part of the form. A
  // photo or text entered under one result is still there after switching to another and back.
  const { resultado } = form
  // Photos are marked as required except when the visit is left on hold. The error is looked up
  // under the field name that belongs to the result.
  const photoGrid = (result: VisitResult, label: string) => (
    <PhotoGrid
      label={label}
      required={result !== 'en_espera'}
      photos={form.fotos[result]}
      busy={photos.isCompressing}
      error={errors[PHOTO_FIELDS[result]]}
      onPick={files => photos.add(result, files)}
      onRemove={index => photos.remove(result, index)}
    />
  )
  const handover = (result: 'exitoso' | 'sin_exito') => ({
    value: form.entrega[result],
    // Merges only the changed fields into the handover of this result. A new name under 'exitoso'
    // keeps the signature there and leaves the handover of 'sin_exito' as it was.
    onChange: (changes: Partial<Handover>) =>
      change(now => ({
        ...now,
        entrega: { ...now.entrega, [result]: { ...now.entrega[result], ...changes } },
      })),
    expected,
    savedSignature,
    errors,
  })
  // Two separate texts, but one error key: both reasons are complained about as
  // observaciones_asignacion, and only the chosen result's field is on screen.
  const reason = (result: 'sin_exito' | 'en_espera', label: string) => (
    <Field label={label} required error={errors.observaciones_asignacion}>
      <Textarea
        value={form.motivo[result]}
        onChange={({ target }) =>
          change(now => ({ ...now, motivo: { ...now.motivo, [result]: target.value } }))
        }
      />
    </Field>
  )

  // The correction button depends on where it leads. With uploads it is a link to another page, so
  // it may appear at any time; without them it fills this form, so it is offered only while the
  // form is untouched. The submit bar needs a chosen result and disappears while the form is
  // hidden, though the fields stay mounted.
  return (
    <form
      ref={fields}
      noValidate
      // Fields scroll clear of the button that stands over the foot of the page.
      className="flex max-w-3xl flex-1 flex-col gap-5 [&_:is(input,textarea,button)]:scroll-mb-40"
      onSubmit={event => {
        // Stops the browser from sending the form itself and reloading the page. A submit during
        // another sending is ignored, not put off; only the wait for photos is made up for by ask.
        event.preventDefault()
        if (!busy && !isSending) ask()
      }}
    >
      {refused && (
        <RefusedClosing closing={refused}>
          {(hasUploads(refused) || !closing.touched) && (
            <CorrectButton incidente={incidente.id} refused={refused} onCorrect={correct} />
          )}
        </RefusedClosing>
      )}
      <ResultChoice
        value={resultado}
        options={RESULTS}
        onChange={chosen => change(now => ({ ...now, resultado: chosen }))}
      />
      {isOnline && !closing.touched && (
        <Link href={closer} className="-mt-2 self-start py-1.5 text-primary-ink text-sm hover:underline">
          Cerrar con foto por equipo
        </Link>
      )}
      {resultado === 'exitoso' && (
        <>
          <DeviceRows
            devices={form.equipos}
            error={errors.series_retiradas}
            merchant={incidente.codigo_comercio}
            onChange={edit => change(now => ({ ...now, equipos: edit(now.equipos) }))}
          />
          {photoGrid('exitoso', 'Fotos del retiro')}
          <PickupAddress
            value={form.direccion_retiro}
            expected={merchantAddress(incidente)}
            onChange={direccion_retiro => change(now => ({ ...now, direccion_retiro }))}
          />
          <HandoverFields
            nameLabel="Nombre de quien entrega"
            signatureLabel="Firma de quien entrega"
            required
            {...handover('exitoso')}
          />
        </>
      )}
      {resultado === 'sin_exito' && (
        <>
          {reason('sin_exito', 'Motivo')}
          {photoGrid('sin_exito', 'Fotos del lugar')}
          <HandoverFields
            nameLabel="Persona que te atendió"
            signatureLabel="Firma de quien te atendió"
            {...handover('sin_exito')}
          />
        </>
      )}
      {resultado === 'en_espera' && (
        <>
          <Alert>El incidente sigue abierto. Podrás volver a visitarlo.</Alert>
          {reason('en_espera', 'Motivo de la espera')}
          {photoGrid('en_espera', 'Fotos')}
        </>
      )}
      {isStuck && <KeepHere onKeep={keepHere} />}
      {isShown && resultado && (
        <StepBar>
          <SubmitButton
            busy={isSending || isWaiting}
            busyText={photos.isCompressing ? 'Preparando fotos...' : 'Cerrando...'}
            disabled={busy}
          >
            <Check aria-hidden />
            {resultado === 'en_espera' ? 'Dejar en espera' : 'Cerrar incidente'}
          </SubmitButton>
        </StepBar>
      )}
    </form>
  )
}
