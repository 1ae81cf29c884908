import { Check } from 'lucide-react'
import { useRef, useState } from 'react'
import { AddressField } from '@/accounts/places/AddressField'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { closingComplaint, type Handover } from '@/servicedesk/closing/closingForm'
import { DeviceRows } from '@/servicedesk/closing/DeviceRows'
import { HandoverFields } from '@/servicedesk/closing/HandoverFields'
import { sendClosing } from '@/servicedesk/closing/sendClosing'
import { useClosingForm } from '@/servicedesk/closing/useClosingForm'
import { useClosingPhotos } from '@/servicedesk/closing/useClosingPhotos'
import { joined } from '@/servicedesk/model/address'
import type { IncidentRecord, VisitResult } from '@/servicedesk/model/incident'
import { useOnceReady } from '@/servicedesk/useOnceReady'
import { PhotoGrid } from '@/shell/files/PhotoGrid'
import { ActionBar } from '@/shell/visits/ActionBar'
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import { newStepKey } from '@/shell/visits/sendStep'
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

type CierreVisitaProps = {
  incidente: IncidentRecord
  firmaUsuario: string | null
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
  firmaUsuario,
  busy,
  onBusy,
  refused,
  onRestored,
  onClosed,
}: CierreVisitaProps) {
  const closing = useClosingForm(incidente.id, onRestored)
  const { form, change, start } = closing
  const photos = useClosingPhotos(change)
  const { isMobile } = useDeviceDetection()
  const savedSignature = useSavedSignature(firmaUsuario)
  const [isSending, setIsSending] = useState(false)
  const key = useRef(newStepKey())

  const cerrarVisita = async () => {
    const { resultado } = form
    const complaint = closingComplaint(form)
    if (complaint) appToast.error(complaint)
    if (complaint || !resultado) return
    setIsSending(true)
    onBusy(true)
    const isDone = await sendClosing(incidente, { ...form, resultado }, { isMobile, key: key.current })
    if (isDone) {
      key.current = newStepKey()
      await closing.finish()
      onClosed()
    }
    setIsSending(false)
    onBusy(false)
  }

  // Photos that are still being made smaller belong to this visit.
  const { isWaiting, ask } = useOnceReady(!photos.isCompressing, cerrarVisita)

  const { resultado } = form
  const photoGrid = (result: VisitResult, label: string) => (
    <PhotoGrid
      label={label}
      photos={form.fotos[result]}
      busy={photos.isCompressing}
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
    savedSignature,
    signed: start.entrega[result],
  })
  const reason = (result: 'sin_exito' | 'en_espera', label: string) => (
    <Field label={label} required>
      <Textarea
        value={form.motivo[result]}
        onChange={({ target }) =>
          change(now => ({ ...now, motivo: { ...now.motivo, [result]: target.value } }))
        }
      />
    </Field>
  )
  const merchantAddress = joined([
    joined([incidente.direccion_validada, incidente.numero_validado], ' ') || incidente.dir_concat,
    incidente.comuna_validada,
  ])

  return (
    <form
      noValidate
      // Fields scroll clear of the button that stands over the foot of the page.
      className="flex max-w-3xl flex-1 flex-col gap-5 [&_:is(input,textarea,button)]:scroll-mb-40"
      onSubmit={event => {
        event.preventDefault()
        if (!busy && !isSending) ask()
      }}
    >
      {refused && !closing.touched && (
        <Alert tone="error">
          <p className="font-medium">El servidor no aceptó el cierre que enviaste.</p>
          <p>{Object.values(refused.failure?.errors ?? {}).join(' ')}</p>
          <Button variant="outline" className="mt-2" onClick={() => closing.correct(refused.id)}>
            Corregir y volver a enviar
          </Button>
        </Alert>
      )}
      <ChoiceBar
        label="Resultado de la visita"
        value={resultado}
        options={RESULTS}
        onChange={chosen => change(now => ({ ...now, resultado: chosen }))}
      />
      <div key={closing.round} className="flex flex-col gap-5">
        {resultado === 'exitoso' && (
          <>
            <DeviceRows
              devices={form.equipos}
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
              {!form.direccion_retiro && merchantAddress && (
                <button
                  type="button"
                  className="self-start py-1.5 text-primary-ink text-sm hover:underline"
                  onClick={() => change(now => ({ ...now, direccion_retiro: merchantAddress }))}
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
      </div>
      <ActionBar>
        <SubmitButton
          busy={isSending || isWaiting}
          busyText={photos.isCompressing ? 'Preparando fotos...' : 'Cerrando...'}
          disabled={busy || !resultado}
        >
          <Check aria-hidden />
          {resultado === 'en_espera' ? 'Dejar en espera' : 'Cerrar incidente'}
        </SubmitButton>
      </ActionBar>
    </form>
  )
}
