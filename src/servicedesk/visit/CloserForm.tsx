/*
 * Runs the closing of a visit from the chosen result to the sent request. Form, photos and draft
 * live in `useUploadedClosing`, and the form of each result gets its values and callbacks from
 * here. Submitting first checks everything with `closerComplaint`, then hands the body, the
 * uploads and the step key to `sendClosing`. Complaints from the check and from the server both
 * end at the fields. The draft is finished only when the sending is done.
 */
import { Check } from 'lucide-react'
import { useUser } from '@/lib/useUser'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { remove } from '@/offline/queue/requestQueue'
import { lacksVisit } from '@/servicedesk/closing/incidentClosing'
import { hasFiles } from '@/servicedesk/closing/visitCloseForm'
import { type IncidentRecord, merchantAddress, type VisitResult } from '@/servicedesk/model/incident'
import type { MerchantPerson } from '@/servicedesk/model/merchantPeople'
import { CierreEnEsperaForm } from '@/servicedesk/visit/CierreEnEsperaForm'
import { CierreExitosoForm } from '@/servicedesk/visit/CierreExitosoForm'
import { CierreSinExitoForm } from '@/servicedesk/visit/CierreSinExitoForm'
import type { CloserKind } from '@/servicedesk/visit/closerKinds'
import { addPhotos } from '@/servicedesk/visit/photos/addPhotos'
import { eliminarFotoSubida, type PhotoKind, subirFotoCierre } from '@/servicedesk/visit/subirFotoCierre'
import { uploadedCloseForm, uploadsIn } from '@/servicedesk/visit/uploadedCloseForm'
import {
  closerComplaint,
  formatearTelefonoEntrega,
  INCOMPLETE_PHONE,
  photosIn,
} from '@/servicedesk/visit/uploadedClosing'
import { useUploadedClosing } from '@/servicedesk/visit/useUploadedClosing'
import { type Handover, phoneComplaint } from '@/shell/visits/closing/handover'
import { KeepHere } from '@/shell/visits/closing/KeepHere'
import { RefusedClosing } from '@/shell/visits/closing/RefusedClosing'
import { sendClosing } from '@/shell/visits/closing/sendClosing'
import type { PastVisit } from '@/shell/visits/closing/settled'
import { useClosingSending } from '@/shell/visits/closing/useClosingSending'
import { useRefusedAgain } from '@/shell/visits/closing/useRefusedAgain'
import { useSavedSignature } from '@/shell/visits/closing/useSavedSignature'
import { ResultChoice } from '@/shell/visits/ResultChoice'
import { StepBar } from '@/shell/visits/StepBar'
import { useComplaints } from '@/shell/visits/useComplaints'
import type { VisitedRecord } from '@/shell/visits/visitedRecord'
import { Button, ButtonLink, SubmitButton } from '@/ui/Button'
import { appToast } from '@/ui/toast'

const RESULTS: { value: VisitResult; label: string }[] = [
  { value: 'exitoso', label: 'Exitoso' },
  { value: 'sin_exito', label: 'Sin éxito' },
  { value: 'en_espera', label: 'En espera' },
]

/**
 * The `tipo` that goes to the server with a photo, by the result it belongs to.
 */
const KINDS: Record<VisitResult, PhotoKind> = {
  exitoso: 'retiro',
  sin_exito: 'sin_exito',
  en_espera: 'espera',
}
/**
 * The place of a photo is either a result or the key of a device. `Object.hasOwn` sees only the
 * names written above, so an inherited one such as "toString" doesn't pass for a result.
 */
const isList = (place: string): place is VisitResult => Object.hasOwn(KINDS, place)
/**
 * "exitoso" gives "retiro", while the key of a device, being no result, gives "serie".
 */
const kindOf = (place: string): PhotoKind => (isList(place) ? KINDS[place] : 'serie')

export type CloserFormProps = {
  kind: CloserKind
  record: VisitedRecord
  /** A `draftKey`: where the device keeps what was entered. */
  place: string
  /** Those that its technician has made so far. */
  visits: PastVisit[]
  incidente: IncidentRecord
  /** Whom the technician was to ask for. */
  expected?: MerchantPerson
  firmaUsuario: string | null
  /** A closing of this visit that the server did not accept. */
  refused?: QueuedRequest
}

/** How the visit ended, and the proof of it. */
export function CloserForm({
  kind,
  record,
  place,
  visits,
  incidente,
  expected,
  firmaUsuario,
  refused,
}: CloserFormProps) {
  const user = useUser()?.id
  const closing = useUploadedClosing(
    place,
    {
      // Photos of a result follow the rules of the kind; those of a single device have none to
      // meet here.
      rules: at => (isList(at) ? kind.photos[at] : { takesAnything: true }),
      upload: (file, photo) => subirFotoCierre(file, kindOf(photo.place), photo),
      remove: eliminarFotoSubida,
    },
    { visits },
  )
  const { form, photos, shelf, touched } = closing
  // Some were made in another form, which can take up their photos.
  const isFromHere = refused && (!hasFiles(refused) || refused.uploads !== undefined)
  // Only a closing whose photos can be taken up, or that has no files, is restored here. Any other
  // gets a link to the page of its record instead.
  useRefusedAgain(isFromHere ? refused : undefined, place, closing)
  const { errors, complain, tell, fields } = useComplaints()
  const savedSignature = useSavedSignature(firmaUsuario)

  // Complaints are cleared with each edit, so that no old message stands beside a changed value.
  const change: typeof closing.change = edit => {
    complain({})
    closing.change(edit)
  }

  const { isSending, isStuck, submit, keepHere } = useClosingSending({
    send: staysHere => {
      // `cerrar` submits only once a result is chosen, which the `!` relies on.
      const chosen = { ...form, resultado: form.resultado! }
      closing.noteTry()
      return sendClosing(record, {
        result: chosen.resultado,
        key: closing.stepKey,
        // A function, because `sendClosing` supplies the position. The uploads below are worked
        // out from the same body without one, so both have to be built from the same form and
        // photos.
        body: position => uploadedCloseForm(chosen, photos, position, kind),
        uploads: uploadsIn(uploadedCloseForm(chosen, photos, undefined, kind), photos, ({ place }) => ({
          url: route('qpl.mi-panel.upload-foto-cierre'),
          also: { tipo: kindOf(place) },
        })),
        locate: kind.locate,
        staysHere,
        corrected: closing.corrects ? refused : undefined,
        words: kind.closing(chosen.resultado),
        // Only a record that is still on site leads here again.
        isIgnored: ({ component }) => component === kind.screen,
        // For a task this is false without a look at the answer.
        isMissing: answer => !kind.isTask && lacksVisit(incidente, user, answer),
      })
    },
    // The server's names are first turned into those of the fields: "series_retiradas.0.foto_path"
    // becomes "fotos_equipos", and "fotos_retiro_paths.2" becomes "fotos_retiro". Where several
    // end up alike, the last text stays.
    onRefused: news => complain(underFields(news)),
    // The refused closing stays in the queue until its correction is done, so that another failure
    // doesn't lose it.
    onDone: async () => {
      closing.finish()
      if (refused) await remove(refused.id)
    },
  })

  const cerrar = () => {
    // The submit button stands outside the part that is inert during sending, so this guard stops
    // a second closing however the busy button behaves.
    if (!form.resultado || isSending) return
    const complaint = closerComplaint(form, photos, kind.words)
    if (complaint) return tell(complaint)
    complain({})
    void submit()
  }

  const changeDevicePhoto = async (device: { key: string }, file: File | null) => {
    complain({})
    // Counted before the upload, for the message: the second row has index 1 and gets number 2,
    // even if rows are removed while the photo is on its way.
    const number = form.equipos.findIndex(({ key }) => key === device.key) + 1
    // A device has one photo at most, so the old one goes before the new one comes. Without a file
    // this is a plain removal.
    shelf.removeFrom(at => at === device.key)
    if (!file) return
    const [key] = shelf.add(device.key, [file])
    const fate = await shelf.send(key!)
    // A failure marked as expected passes without a toast; a skipped photo doesn't.
    if (fate.kind === 'skipped' || (fate.kind === 'failed' && !fate.isExpected))
      appToast.error(`Error subiendo foto del equipo #${number}`)
  }

  // Ties the photos of one result to the error of its field, for example "sin_exito" to
  // "fotos_sin_exito". The shelf holds the photos of all results and devices together, and their
  // `place` tells them apart.
  const listOf = (result: VisitResult, field: string) => {
    const list = photosIn(photos, result)
    return {
      photos: list,
      error: errors[field],
      onPick: (files: File[]) => {
        complain({})
        void addPhotos(shelf, result, files, kind.photos[result])
      },
      // The position counts within this result's list, not on the shelf, so it is turned into a
      // key first. The first photo of "sin_exito" may be the fourth on the shelf.
      onRemove: (index: number) => shelf.remove(list[index]!.key),
      onRetry: ({ key }: { key: string }) => void shelf.send(key),
    }
  }

  const handover = (result: 'exitoso' | 'sin_exito') => {
    const value = form.entrega[result]
    // Tells of an unfinished phone while it is typed, before any submit. An error already set for
    // the contact goes before it.
    const typing =
      kind.words.checksContact && result === 'exitoso' ? phoneComplaint(value, INCOMPLETE_PHONE) : undefined
    return {
      value,
      onChange: (changes: Partial<Handover>) =>
        change(now => {
          // The changes are laid over first, so that a type changed together with the contact
          // already counts in the check below.
          const next = { ...now.entrega[result], ...changes }
          // Only a changed contact is formatted, and only as a phone: "+56 9 1234 5678" becomes
          // "56 9 1234 5678". Switching the type alone leaves the text as it is.
          if (kind.words.checksContact && next.tipo === 'telefono' && changes.contacto !== undefined) {
            next.contacto = formatearTelefonoEntrega(changes.contacto)
          }
          // The other result keeps its own receiver, so changing between results loses nothing
          // that was entered.
          return { ...now, entrega: { ...now.entrega, [result]: next } }
        }),
      expected,
      savedSignature,
      errors: { ...errors, contacto_entrega: errors.contacto_entrega ?? typing },
    }
  }

  const { onPick, onRemove, ...waiting } = listOf('en_espera', 'fotos_espera')
  return (
    <form
      ref={fields}
      noValidate
      // Fields scroll clear of the button that stands over the foot of the page.
      className="flex flex-col gap-5 [&_:is(input,textarea,select,button)]:scroll-mb-40"
      onSubmit={event => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        cerrar()
      }}
    >
      {refused && (
        <RefusedClosing closing={refused}>
          {!isFromHere ? (
            <ButtonLink variant="outline" href={record.page}>
              Corregir y volver a enviar
            </ButtonLink>
          ) : (
            !touched && (
              <Button variant="outline" onClick={() => closing.correct(refused.id)}>
                Corregir y volver a enviar
              </Button>
            )
          )}
        </RefusedClosing>
      )}
      {/* What is on its way can't change any more. */}
      <div inert={isSending} className="contents">
        <ResultChoice
          value={form.resultado}
          options={RESULTS}
          onChange={resultado => change(now => ({ ...now, resultado }))}
        />
        {form.resultado === 'exitoso' && (
          <CierreExitosoForm
            form={form}
            change={change}
            merchant={{ code: incidente.codigo_comercio, address: merchantAddress(incidente) }}
            photos={listOf('exitoso', 'fotos_retiro')}
            devicePhotos={{ of: closing.photoOf, change: changeDevicePhoto }}
            handover={handover('exitoso')}
            errors={errors}
          />
        )}
        {form.resultado === 'sin_exito' && (
          <CierreSinExitoForm
            form={form}
            onChange={changes => change(now => ({ ...now, ...changes }))}
            photos={listOf('sin_exito', 'fotos_sin_exito')}
            handover={handover('sin_exito')}
            errors={errors}
          />
        )}
        {form.resultado === 'en_espera' && (
          <CierreEnEsperaForm
            motivoEspera={form.motivo.en_espera}
            setMotivoEspera={reason =>
              change(now => ({ ...now, motivo: { ...now.motivo, en_espera: reason } }))
            }
            fotosEspera={waiting.photos}
            handleAgregarFotoEspera={onPick}
            handleEliminarFotoEspera={onRemove}
            onRetry={waiting.onRetry}
            errors={errors}
          />
        )}
      </div>
      {isStuck && <KeepHere onKeep={keepHere} />}
      {form.resultado && (
        <StepBar>
          <SubmitButton busy={isSending} busyText="Cerrando...">
            <Check aria-hidden />
            {form.resultado === 'en_espera' ? 'Dejar en espera' : kind.submit}
          </SubmitButton>
        </StepBar>
      )}
    </form>
  )
}

/** The server counts photos and devices; the form has one place for what is wrong with any of them. */
const underFields = (errors: Record<string, string>) =>
  Object.fromEntries(
    Object.entries(errors).map(([name, text]) => [
      name.replace(/^series_retiradas\.\d+\.foto_path$/, 'fotos_equipos').replace(/_paths(\.\d+)?$/, ''),
      text,
    ]),
  )
