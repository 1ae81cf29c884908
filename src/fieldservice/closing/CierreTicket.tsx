/*
 * Collects the result of a visit with its proof and sends it as the ticket's closing.
 * `useKeptClosing` holds the form, and every edit passes through `change`, which also clears
 * earlier complaints. Submitting waits for photos in preparation, then validates, then sends
 * through `useClosingSending`; refusals come back as complaints beside the fields. The chosen
 * result decides which section is drawn, while values entered for the other results stay in the
 * form.
 */
import { Check } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { agregarFoto, agregarFotoEquipo, agregarFotos } from '@/fieldservice/closing/agregarFotos'
import { CampoTexto } from '@/fieldservice/closing/CampoTexto'
import { closeSubmission, closingFormOf } from '@/fieldservice/closing/closeSubmission'
import {
  type ClosingForm,
  type DeviceRow,
  emptyClosing,
  MOST_WAITING_PHOTOS,
  PROOFS,
  type Proof,
  validarCierre,
} from '@/fieldservice/closing/closingForm'
import { DeviceRows } from '@/fieldservice/closing/DeviceRows'
import { FotosMultiplesField } from '@/fieldservice/closing/FotosMultiplesField'
import { FotoUnicaField } from '@/fieldservice/closing/FotoUnicaField'
import { HandoverFields } from '@/fieldservice/closing/HandoverFields'
import { OpenComplaints } from '@/fieldservice/closing/OpenComplaints'
import { usePhotoQueue } from '@/fieldservice/closing/usePhotoQueue'
import { addressOf } from '@/fieldservice/model/place'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { lacksVisit, VISIT_RESULTS, visitsOf } from '@/fieldservice/model/visits'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { useOnceReady } from '@/lib/useOnceReady'
import { useUser } from '@/lib/useUser'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { remove } from '@/offline/queue/requestQueue'
import { failureReasons } from '@/servicedesk/model/fieldTask'
import { firstComplaint } from '@/shell/forms/write'
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import type { Handover } from '@/shell/visits/closing/handover'
import { KeepHere } from '@/shell/visits/closing/KeepHere'
import { RefusedClosing } from '@/shell/visits/closing/RefusedClosing'
import { sendClosing, type VisitResult } from '@/shell/visits/closing/sendClosing'
import { useClosingSending } from '@/shell/visits/closing/useClosingSending'
import { useKeptClosing } from '@/shell/visits/closing/useKeptClosing'
import { useRefusedAgain } from '@/shell/visits/closing/useRefusedAgain'
import { useSavedSignature } from '@/shell/visits/closing/useSavedSignature'
import { draftKey } from '@/shell/visits/keptDraft'
import { positionWithin } from '@/shell/visits/positionWithin'
import { StepBar } from '@/shell/visits/StepBar'
import { useComplaints } from '@/shell/visits/useComplaints'
import type { VisitedRecord } from '@/shell/visits/visitedRecord'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, NativeSelect } from '@/ui/Field'

/**
 * Fixes the order of the choices; `as const` keeps the values as literal types, so they fit the
 * form's `resultado`.
 */
const RESULTS = (['exitoso', 'sin_exito', 'en_espera'] as const).map(value => ({
  value,
  label: VISIT_RESULTS[value]!,
}))

type CierreTicketProps = {
  ticket: FieldServiceTicketRecord
  record: VisitedRecord
  firmaUsuario: string | null
  /** A closing of this visit that the server did not accept. */
  refused?: QueuedRequest
}

/** How the visit ended, and the proof of it. */
export function CierreTicket({ ticket, record, firmaUsuario, refused }: CierreTicketProps) {
  const user = useUser()?.id
  // The ticket's id is part of the key, so drafts of different tickets stay apart.
  const place = draftKey('cierre-terreno', ticket.id)
  // Of the ticket's visit history, the visits of the signed-in user are passed on, not those of
  // colleagues.
  const closing = useKeptClosing(place, {
    empty: emptyClosing,
    formOf: closingFormOf,
    visits: visitsOf(ticket.historial_visitas).filter(({ tecnico_datos }) => tecnico_datos?.id === user),
  })
  useRefusedAgain(refused, place, closing)
  const { form } = closing
  const { errors, complain, fields } = useComplaints()
  // Counts attempts to submit, including those that fail validation, and is handed to
  // `OpenComplaints` next to the current complaints.
  const [tries, setTries] = useState(0)
  // Photo work is filed under a name: 'espera', a proof's name or a device row's key. `busy` lists
  // the names at work, which lets each field show its own progress.
  const photos = usePhotoQueue()
  const savedSignature = useSavedSignature(firmaUsuario)
  const { isMobile } = useDeviceDetection()

  // Server complaints are dropped on any edit, since they spoke of the values before it. Edits are
  // functions of the current form, so a photo that finishes late builds on what was typed
  // meanwhile instead of overwriting it.
  const change = (edit: (form: ClosingForm) => ClosingForm) => {
    complain({})
    closing.change(edit)
  }
  // Replaces top-level fields only. Nested parts such as `pruebas` and `entrega` need their own
  // spread, or their other entries would be lost.
  const set = (changes: Partial<ClosingForm>) => change(now => ({ ...now, ...changes }))

  const { isSending, isStuck, submit, keepHere } = useClosingSending({
    send: staysHere => {
      // The assertion holds on to the check in `enviarCierre`, which calls `submit` only when
      // `validarCierre` has nothing to complain about.
      const chosen = { ...form, resultado: form.resultado! }
      closing.noteTry()
      return sendClosing(record, {
        result: chosen.resultado,
        key: closing.stepKey,
        // The body is made from a position given later, so the form needn't wait for the location
        // before sending starts.
        body: position => closeSubmission(chosen, position),
        // Mobile devices get the longer limit for finding a position, 5000 against 3000.
        locate: () => positionWithin(isMobile ? 5000 : 3000),
        staysHere,
        corrected: closing.corrects ? refused : undefined,
        words: {
          failed: 'Error al cerrar el ticket: ',
          // Falls back to a general sentence when the reply holds no complaint to quote.
          complaintAbout: news => firstComplaint(news) ?? 'El servidor no aceptó el cierre.',
        },
        // Whoever has closed the visit is led away from here.
        isIgnored: ({ component }) => component === 'fieldservice/closing/CerrarTicket',
        // Compares the ticket this form was opened on with the one in the returned page, to learn
        // whether the visit is absent there.
        isMissing: ({ props }) => lacksVisit(ticket, props.ticket as typeof ticket | undefined),
      })
    },
    onRefused: complain,
    // The refused request leaves the queue only once its replacement is done. Removing it earlier
    // would lose the first closing if the new attempt failed.
    onDone: async () => {
      closing.finish()
      if (refused) await remove(refused.id)
    },
  })

  // The try is counted before validating, so an incomplete form still raises `tries`: a first
  // press with two complaints gives 1 and sends nothing. `isSending` is checked again here because
  // this may run some time after the press, once the photos are ready.
  const enviarCierre = () => {
    setTries(count => count + 1)
    if (!isSending && validarCierre(form).length === 0) void submit()
  }
  // Photos that are still being made smaller belong to this visit.
  const { isWaiting, ask } = useOnceReady(photos.busy.length === 0, enviarCierre)

  const addWaitingPhotos = (files: File[]) =>
    photos.add('espera', async () => {
      // The room left is worked out when the files are picked: with a limit of 10 and 8 held, 2
      // are asked for. Another change may land while these are prepared, so the slice below
      // applies the limit again to the form as it is by then.
      const added = await agregarFotos(files, MOST_WAITING_PHOTOS - form.fotos_espera.length)
      if (added.length === 0) return
      change(now => ({
        ...now,
        fotos_espera: [...now.fotos_espera, ...added].slice(0, MOST_WAITING_PHOTOS),
      }))
    })

  // Passing null removes the photo; the other proofs are copied over unchanged.
  const setProof = (proof: Proof, photo: File | null) =>
    change(now => ({ ...now, pruebas: { ...now.pruebas, [proof]: photo } }))
  const addProof = (proof: Proof, file: File | undefined) =>
    photos.add(proof, async () => {
      // No result leaves the form alone, so a photo already held for this proof survives a pick
      // that yields nothing.
      const photo = await agregarFoto(file, PROOFS[proof].label.toLowerCase())
      if (photo) setProof(proof, photo)
    })

  const changeDevices = (edit: (devices: DeviceRow[]) => DeviceRow[]) =>
    change(now => ({ ...now, equipos: edit(now.equipos) }))
  // The row is found again by key, because rows may have been added or removed while the photo was
  // prepared and the index could point elsewhere by then. If the row is gone, nothing matches and
  // the photo is dropped.
  const addDevicePhoto = ({ key }: DeviceRow, index: number, file: File | undefined) =>
    photos.add(key, async () => {
      const foto = await agregarFotoEquipo(file, index)
      if (foto) changeDevices(rows => rows.map(row => (row.key === key ? { ...row, foto } : row)))
    })

  // Each result has a handover of its own, so a name or signature given under 'exitoso' doesn't
  // turn up under 'sin_exito'.
  const handover = (result: 'exitoso' | 'sin_exito') => ({
    value: form.entrega[result],
    // Merges at both levels: changing the name keeps the signature of this result and the whole
    // handover of the other.
    onChange: (changes: Partial<Handover>) =>
      change(now => ({
        ...now,
        entrega: { ...now.entrega, [result]: { ...now.entrega[result], ...changes } },
      })),
    savedSignature,
    errors,
  })
  const site = addressOf(ticket.punto_servicio)

  // Functions rather than ready elements, so just the chosen section is built. The record type
  // demands an entry for each possible result.
  const sections: Record<VisitResult, () => ReactNode> = {
    // The shortcut to the service point's address shows while the field is empty and an address is
    // known, so it can't overwrite typed text.
    exitoso: () => (
      <>
        <DeviceRows
          devices={form.equipos}
          onChange={changeDevices}
          busy={photos.busy}
          onPick={addDevicePhoto}
        />
        <div className="flex flex-col gap-1.5">
          <CampoTexto
            label="Dirección del retiro"
            value={form.direccion_retiro}
            error={errors.direccion_retiro}
            onChange={direccion_retiro => set({ direccion_retiro })}
          />
          {!form.direccion_retiro && site && (
            <button
              type="button"
              className="self-start py-1.5 text-left text-primary-ink text-sm hover:underline"
              onClick={() => set({ direccion_retiro: site })}
            >
              Usar la del punto de servicio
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
    ),
    // Observations are stored as `observaciones`, but their complaint is looked up under
    // `observaciones_asignacion`. Unlike in the successful case, the handover isn't marked as
    // required.
    sin_exito: () => (
      <>
        <Field label="Motivo" required error={errors.motivo_cierre_sin_exito}>
          <NativeSelect
            placeholder="Seleccionar..."
            options={failureReasons.options}
            value={form.motivo_cierre_sin_exito}
            onChange={({ target }) => set({ motivo_cierre_sin_exito: target.value })}
          />
        </Field>
        <CampoTexto
          label="Observaciones"
          multiline
          value={form.observaciones}
          error={errors.observaciones_asignacion}
          onChange={observaciones => set({ observaciones })}
        />
        {(Object.keys(PROOFS) as Proof[]).map(proof => (
          <FotoUnicaField
            key={proof}
            label={PROOFS[proof].label}
            description={PROOFS[proof].description}
            photo={form.pruebas[proof]}
            busy={photos.busy.includes(proof)}
            onPick={file => addProof(proof, file)}
            onRemove={() => setProof(proof, null)}
          />
        ))}
        <HandoverFields
          nameLabel="Persona que te atendió"
          signatureLabel="Firma de quien te atendió"
          {...handover('sin_exito')}
        />
      </>
    ),
    // The reason for waiting reads its complaint from the same `observaciones_asignacion` key as
    // the observations above, though it is a form field of its own. A photo is removed by
    // identity, so two files with equal names are still told apart.
    en_espera: () => (
      <>
        <CampoTexto
          label="Motivo de la espera"
          required
          multiline
          value={form.motivo_espera}
          error={errors.observaciones_asignacion}
          onChange={motivo_espera => set({ motivo_espera })}
        />
        <FotosMultiplesField
          label="Fotos"
          photos={form.fotos_espera}
          busy={photos.busy.includes('espera')}
          onPick={addWaitingPhotos}
          onRemove={photo =>
            change(now => ({ ...now, fotos_espera: now.fotos_espera.filter(held => held !== photo) }))
          }
        />
      </>
    ),
  }

  // `noValidate` keeps the browser's own messages away, leaving `validarCierre` to say what is
  // lacking. The button to correct a refused closing goes once the closing is touched, so it can't
  // replace edits already made. While sending, the fields are inert but the way to keep the
  // closing here stays outside that block and can be pressed.
  return (
    <form
      ref={fields}
      noValidate
      // Fields scroll clear of the button that stands over the foot of the page.
      className="flex max-w-3xl flex-1 flex-col gap-5 [&_:is(input,textarea,select,button)]:scroll-mb-40"
      onSubmit={event => {
        // Stops the browser's own submission. The press goes to `ask`, not straight to `submit`,
        // so that photos in preparation are waited for.
        event.preventDefault()
        if (!isSending) ask()
      }}
    >
      {refused && (
        <RefusedClosing closing={refused}>
          {!closing.touched && (
            <Button variant="outline" onClick={() => closing.correct(refused.id)}>
              Corregir y volver a enviar
            </Button>
          )}
        </RefusedClosing>
      )}
      {/* What is on its way can't change any more. */}
      <div inert={isSending} className="flex flex-col gap-5">
        <ChoiceBar
          label="Resultado de la visita"
          value={form.resultado}
          options={RESULTS}
          onChange={resultado => set({ resultado })}
        />
        {form.resultado && sections[form.resultado]()}
      </div>
      <OpenComplaints complaints={validarCierre(form)} tries={tries} />
      {isStuck && <KeepHere onKeep={keepHere} />}
      <StepBar>
        <SubmitButton
          busy={isSending || isWaiting}
          busyText={photos.busy.length ? 'Preparando fotos...' : 'Cerrando...'}
        >
          <Check aria-hidden />
          {form.resultado === 'en_espera' ? 'Dejar en espera' : 'Cerrar ticket'}
        </SubmitButton>
      </StepBar>
    </form>
  )
}
