import { router } from '@inertiajs/react'
import { Check } from 'lucide-react'
import { useEffect, useState } from 'react'
import { AddressField } from '@/accounts/places/AddressField'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { remove } from '@/offline/queue/requestQueue'
import { closingComplaint, type Handover, PHOTO_FIELDS } from '@/servicedesk/closing/closingForm'
import { DeviceRows } from '@/servicedesk/closing/DeviceRows'
import { HandoverFields } from '@/servicedesk/closing/HandoverFields'
import { KeepHere } from '@/servicedesk/closing/KeepHere'
import { sendClosing } from '@/servicedesk/closing/sendClosing'
import { useClosingForm } from '@/servicedesk/closing/useClosingForm'
import { useClosingPhotos } from '@/servicedesk/closing/useClosingPhotos'
import { useComplaints } from '@/servicedesk/closing/useComplaints'
import { type IncidentRecord, merchantAddress, type VisitResult } from '@/servicedesk/model/incident'
import type { MerchantPerson } from '@/servicedesk/model/merchantPeople'
import { useOnceReady } from '@/servicedesk/useOnceReady'
import { PhotoGrid } from '@/shell/files/PhotoGrid'
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import { StepBar } from '@/shell/visits/StepBar'
import { useSavedSignature } from '@/shell/visits/useSavedSignature'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

const RESULTS: { value: VisitResult; label: string }[] = [
  { value: 'exitoso', label: 'Exitoso' },
  { value: 'sin_exito', label: 'Sin éxito' },
  { value: 'en_espera', label: 'En espera' },
]

/** After so long without an answer the technician may leave the sending to the phone. */
const PATIENCE_MS = 15_000

type CierreVisitaProps = {
  incidente: IncidentRecord
  /** Which visit this is, counted from 1. */
  visita: number
  /** Whom the technician was to ask for. */
  expected?: MerchantPerson
  firmaUsuario: string | null
  /** The form stays in the page while something else is looked at. */
  isShown: boolean
  /** Something else of this page is being sent. */
  busy: boolean
  onBusy: (busy: boolean) => void
  /** A closing of this visit that the server did not accept. */
  refused?: QueuedRequest
  /** There is something to go on with. */
  onRestored: () => void
  onClosed: () => void
}

/** The last step at the merchant's: how the visit ended, and the proof of it. */
export function CierreVisita({
  incidente,
  visita,
  expected,
  firmaUsuario,
  isShown,
  busy,
  onBusy,
  refused,
  onRestored,
  onClosed,
}: CierreVisitaProps) {
  const closing = useClosingForm(incidente.id, visita, onRestored)
  const { errors, complain, fields } = useComplaints()
  const { form } = closing
  const change: typeof closing.change = edit => {
    complain({})
    closing.change(edit)
  }
  const photos = useClosingPhotos(change)
  const { isMobile } = useDeviceDetection()
  const savedSignature = useSavedSignature(firmaUsuario)
  const [isSending, setIsSending] = useState(false)
  const [isStuck, setIsStuck] = useState(false)

  // The button that led here is gone; whoever goes by keyboard goes on in the form.
  useEffect(() => {
    if (!isShown || document.activeElement !== document.body) return
    fields.current?.querySelector('input')?.focus({ preventScroll: true })
  }, [isShown, fields])

  const cerrarVisita = async (staysHere = false) => {
    const { resultado } = form
    const complaint = closingComplaint(form)
    if (complaint) {
      appToast.error(complaint.text)
      complain({ [complaint.field]: complaint.text })
    }
    if (complaint || !resultado) return
    setIsSending(true)
    onBusy(true)
    const impatience = setTimeout(() => setIsStuck(true), PATIENCE_MS)
    const options = { isMobile, key: closing.stepKey, staysHere }
    const outcome = await sendClosing(incidente, { ...form, resultado }, options)
    clearTimeout(impatience)
    setIsStuck(outcome.kind === 'unanswered')
    if (outcome.kind === 'refused') complain(outcome.errors)
    if (outcome.kind === 'done') {
      await closing.finish()
      if (refused) await remove(refused.id)
      onClosed()
    }
    setIsSending(false)
    onBusy(false)
  }

  /** What is cut off on its way waits on the device, as whatever the technician leaves behind. */
  const keepHere = () => {
    if (isSending) router.cancelAll({ async: false, prefetch: false })
    else void cerrarVisita(true)
  }

  // Photos that are still being made smaller belong to this visit.
  const { isWaiting, ask } = useOnceReady(!photos.isCompressing, cerrarVisita)

  const { resultado } = form
  const photoGrid = (result: VisitResult, label: string) => (
    <PhotoGrid
      label={label}
      photos={form.fotos[result]}
      busy={photos.isCompressing}
      error={errors[PHOTO_FIELDS[result]]}
      onPick={files => photos.add(result, files)}
      onRemove={index => photos.remove(result, index)}
    />
  )
  const handover = (result: 'exitoso' | 'sin_exito') => ({
    value: form.entrega[result],
    onChange: (changes: Partial<Handover>) =>
      change(now => ({
        ...now,
        entrega: { ...now.entrega, [result]: { ...now.entrega[result], ...changes } },
      })),
    expected,
    savedSignature,
    errors,
  })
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
  const address = merchantAddress(incidente)

  return (
    <form
      ref={fields}
      noValidate
      // Fields scroll clear of the button that stands over the foot of the page.
      className="flex max-w-3xl flex-1 flex-col gap-5 [&_:is(input,textarea,button)]:scroll-mb-40"
      onSubmit={event => {
        event.preventDefault()
        if (!busy && !isSending) ask()
      }}
    >
      {refused && (
        <Alert tone="error">
          <p className="font-medium">El servidor no aceptó el cierre que enviaste.</p>
          <p>{Object.values(refused.failure?.errors ?? {}).join(' ')}</p>
          {!closing.touched && (
            <Button variant="outline" className="mt-2" onClick={() => closing.correct(refused.id)}>
              Corregir y volver a enviar
            </Button>
          )}
        </Alert>
      )}
      <ChoiceBar
        label="Resultado de la visita"
        value={resultado}
        options={RESULTS}
        onChange={chosen => change(now => ({ ...now, resultado: chosen }))}
      />
      {resultado === 'exitoso' && (
        <>
          <DeviceRows
            devices={form.equipos}
            error={errors.series_retiradas}
            merchant={incidente.codigo_comercio}
            onChange={edit => change(now => ({ ...now, equipos: edit(now.equipos) }))}
          />
          {photoGrid('exitoso', 'Fotos del retiro')}
          <div className="flex flex-col gap-1.5">
            <label htmlFor="direccion_retiro" className="font-medium text-muted-foreground text-sm">
              Dirección del retiro
            </label>
            <AddressField
              id="direccion_retiro"
              name="direccion_retiro"
              value={form.direccion_retiro}
              onChange={(_, direccion_retiro) => change(now => ({ ...now, direccion_retiro }))}
            />
            {!form.direccion_retiro && address && (
              <button
                type="button"
                className="self-start py-1.5 text-primary-ink text-sm hover:underline"
                onClick={() => change(now => ({ ...now, direccion_retiro: address }))}
              >
                Usar la del comercio
              </button>
            )}
          </div>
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
      {isShown && (
        <StepBar>
          <SubmitButton
            busy={isSending || isWaiting}
            busyText={photos.isCompressing ? 'Preparando fotos...' : 'Cerrando...'}
            disabled={busy || !resultado}
          >
            <Check aria-hidden />
            {resultado === 'en_espera' ? 'Dejar en espera' : 'Cerrar incidente'}
          </SubmitButton>
        </StepBar>
      )}
    </form>
  )
}
