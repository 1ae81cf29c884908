/*
 * Collects the cost of a trip in a dialog and files it as an expense report. The form and its step
 * key live in one state object, which is kept as a draft under a place named after the visit.
 * Edits pass through one function that also marks the report as changed, while a distance is
 * measured from the two trip ends. Submitting waits for that measuring and for photo compression,
 * then checks the form and sends it. Only a successful filing resets the form and drops the draft.
 */
import { usePage } from '@inertiajs/react'
import clsx from 'clsx'
import { useState } from 'react'
import { formatNumber, formatPesos } from '@/lib/format'
import type { SharedPageProps } from '@/lib/page'
import { useOnceReady } from '@/lib/useOnceReady'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { PhotoGrid } from '@/shell/files/PhotoGrid'
import { FormDialog } from '@/shell/forms/FormDialog'
import { type TripDistance, useTripDistance } from '@/shell/places/tripDistance'
import {
  type ExpenseForm,
  type ExpenseOwner,
  emptyExpense,
  endsFor,
  expenseBody,
  expenseComplaint,
  type TripEnd,
} from '@/shell/visits/expenses/expenseForm'
import {
  type ExpenseReportRecord,
  TRANSPORTS,
  TRIP_KIND_DESCRIPTIONS,
  type Transport,
  tripKinds,
  USUAL_KILOMETRE,
} from '@/shell/visits/expenses/expenseReport'
import { fileExpense } from '@/shell/visits/expenses/fileExpense'
import { prepareExpensePhotos } from '@/shell/visits/expenses/prepareExpensePhotos'
import { TripEndField } from '@/shell/visits/expenses/TripEndField'
import { draftKey, dropDraft } from '@/shell/visits/keptDraft'
import { newStepKey } from '@/shell/visits/sendStep'
import { useKeptDraft } from '@/shell/visits/useKeptDraft'
import { AmountInput } from '@/ui/AmountInput'
import { Field, Input, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

type RegistrarRendicionModalProps = ExpenseOwner & {
  open: boolean
  onClose: () => void
  numeroVisita: number
  /**
   * Called last, once the form is reset and onClose has run.
   */
  onRendicionCreada?: (report: ExpenseReportRecord) => void
  /** The visited merchant's place, where the trip led as a rule. */
  merchant?: TripEnd
}

/** Files what a trip to one visit cost. What was entered waits for the next opening, but never for another visit. */
export function RegistrarRendicionModal(props: RegistrarRendicionModalProps) {
  const { incidenteId, tareaId, ticketProveedorId, fieldServiceTicketId, numeroVisita } = props
  // Absent ids leave an empty place between the slashes, which keeps equal numbers of different
  // owners apart: incidente 7 on visit 2 gives "7////2", tarea 7 gives "/7///2".
  const visit = [incidenteId, tareaId, ticketProveedorId, fieldServiceTicketId, numeroVisita].join('/')
  // A new key makes React drop the dialog's state and mount it afresh. Without it, the former
  // visit's form would stay in state while the draft's place already names the new visit.
  return <ExpenseDialog key={visit} visit={visit} {...props} />
}

/**
 * `owner` gathers every prop that isn't named here and goes into expenseBody, so a prop added for
 * the dialog itself has to be named as well.
 */
function ExpenseDialog({
  open,
  onClose,
  numeroVisita,
  onRendicionCreada,
  merchant,
  visit,
  ...owner
}: RegistrarRendicionModalProps & { visit: string }) {
  const place = draftKey('rendicion', visit)
  // Form and key are made together: repeated tries of one report carry the same key, and the next
  // report gets its own. It is handed over uncalled to useState and setReport, which call it
  // themselves.
  const newReport = () => ({ form: emptyExpense(merchant), key: newStepKey() })
  const [report, setReport] = useState(newReport)
  const [isChanged, setIsChanged] = useState(false)
  const { form } = report
  // Closing the dialog withdraws this claim, though the entries stay in state.
  useUnsavedInput(open && isChanged)
  // The phone may close the page while its camera takes the evidence.
  useKeptDraft(place, report, isChanged, found => {
    // The key comes back with the form, so a report that was sent before the page went away is
    // sent again under the same key.
    setReport(found)
    setIsChanged(true)
  })
  const [isSending, setIsSending] = useState(false)
  const [isCompressing, setIsCompressing] = useState(false)
  const { distance, isMeasuring } = useTripDistance(form.start.location, form.end.location, form.usesHighway)
  // Takes a function of the current form because a caller may finish late: photos that took a
  // while to compress are added to the form as it stands by then, without undoing what was typed
  // meanwhile.
  const edit = (changes: (form: ExpenseForm) => Partial<ExpenseForm>) => {
    setReport(({ form, key }) => ({ form: { ...form, ...changes(form) }, key }))
    setIsChanged(true)
  }
  // For new values that are already known. A change of the trip's kind calls `edit` itself, since
  // its ends are worked out from the current form.
  const change = (changes: Partial<ExpenseForm>) => edit(() => changes)

  const file = async () => {
    const complaint = expenseComplaint(form)
    if (complaint) {
      appToast.error(complaint)
      return
    }
    setIsSending(true)
    const filed = await fileExpense(expenseBody(form, owner, numeroVisita, distance), report.key)
    setIsSending(false)
    // Form, key and draft stay as they are after a failure, so another press tries the same report
    // again.
    if (!filed) return
    setReport(newReport)
    // Left true, this would make the empty form count as unsaved input at the next opening.
    setIsChanged(false)
    dropDraft(place)
    onClose()
    onRendicionCreada?.(filed)
  }
  // expenseBody takes the distance and the photos as they stand, so a press while either is still
  // in the making is held back instead of sending the report without them.
  const { isWaiting, ask } = useOnceReady(!isMeasuring && !isCompressing, file)

  const addPhotos = async (files: File[]) => {
    setIsCompressing(true)
    // The number of photos already in the form goes along. If none come back, the form isn't
    // touched and doesn't become a changed one.
    const photos = await prepareExpensePhotos(files, form.photos.length)
    if (photos.length > 0) edit(now => ({ photos: [...now.photos, ...photos] }))
    setIsCompressing(false)
  }

  // Covers the wait before sending too, so the dialog is busy from the press on. Compressing
  // without a press marks only the photo grid as busy.
  const busy = isSending || isWaiting
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Rendición de Viaje"
      description={`Visita ${numeroVisita}`}
      submitText="Registrar"
      busyText="Enviando..."
      busy={busy}
      onSubmit={ask}
    >
      <Choices
        label="Tipo de viaje"
        className="grid-cols-2"
        value={form.kind}
        options={tripKinds.options.map(({ value, label }) => ({
          value,
          label,
          hint: TRIP_KIND_DESCRIPTIONS[value],
        }))}
        onChange={kind => edit(now => ({ kind, ...endsFor(kind, now, merchant) }))}
      />
      {form.kind === 'otro' && (
        <Field label="¿Qué viaje fue?" required>
          <Input value={form.description} onChange={event => change({ description: event.target.value })} />
        </Field>
      )}
      <Choices
        label="Transporte"
        className="grid-cols-3 phone:grid-cols-4"
        value={form.transport}
        options={(Object.keys(TRANSPORTS) as Transport[]).map(value => ({
          value,
          label: `${TRANSPORTS[value].emoji} ${TRANSPORTS[value].label}`,
        }))}
        onChange={transport => change({ transport })}
      />
      {TRANSPORTS[form.transport].usaKm ? (
        <>
          <TripEndField
            label="Inicio"
            which="de inicio"
            value={form.start}
            onChange={start => change({ start })}
          />
          <TripEndField label="Fin" which="de fin" value={form.end} onChange={end => change({ end })} />
          <SwitchField
            label="Usé autopista"
            checked={form.usesHighway}
            onCheckedChange={usesHighway => change({ usesHighway })}
          />
          <SwitchField
            label="Pagué peaje"
            checked={form.hasToll}
            onCheckedChange={hasToll => change({ hasToll })}
          />
          {form.hasToll && (
            <Amount label="Monto del peaje" value={form.toll} onChange={toll => change({ toll })} />
          )}
          <Distance
            distance={distance}
            isMeasuring={isMeasuring}
            toll={form.hasToll ? Number(form.toll) : 0}
          />
        </>
      ) : (
        <Amount label="Monto del viaje" value={form.fare} onChange={fare => change({ fare })} />
      )}
      <Field label="Observaciones">
        <Textarea rows={2} value={form.remarks} onChange={event => change({ remarks: event.target.value })} />
      </Field>
      <PhotoGrid
        label="Evidencias"
        photos={form.photos}
        busy={isCompressing}
        onPick={addPhotos}
        onRemove={index => change({ photos: form.photos.toSpliced(index, 1) })}
      />
    </FormDialog>
  )
}

type ChoicesProps<Value extends string> = {
  label: string
  value: Value
  options: { value: Value; label: string; hint?: string }[]
  onChange: (value: Value) => void
  className: string
}

/**
 * Radio buttons that look like cards. The inputs are hidden from sight only, so keyboard and
 * screen readers still reach them, and the surrounding label shows their checked and focused
 * state. `label` is also the radio group's name, so two groups in one form need different labels.
 */
function Choices<Value extends string>({ label, value, options, onChange, className }: ChoicesProps<Value>) {
  return (
    <fieldset>
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">{label}</legend>
      <div className={clsx('grid gap-2', className)}>
        {options.map(option => (
          <label
            key={option.value}
            className="flex min-h-11 cursor-pointer flex-col justify-center rounded-md border border-input px-3 py-1.5 has-checked:border-primary has-checked:bg-primary-soft has-focus-visible:outline-2 has-focus-visible:outline-primary"
          >
            <input
              type="radio"
              name={label}
              className="sr-only"
              checked={option.value === value}
              onChange={() => onChange(option.value)}
            />
            <span className="font-medium">{option.label}</span>
            {option.hint && <span className="text-muted-foreground text-xs">{option.hint}</span>}
          </label>
        ))}
      </div>
    </fieldset>
  )
}

/**
 * The amount stays a string while it is edited; the formatted hint appears once there is something
 * to format.
 */
function Amount({
  label,
  value,
  onChange,
}: {
  label: string
  value: string
  onChange: (pesos: string) => void
}) {
  return (
    <Field label={label} required hint={value && formatPesos(value)}>
      <AmountInput value={value} onValueChange={onChange} />
    </Field>
  )
}

type DistanceProps = { distance: TripDistance | null; isMeasuring: boolean; toll: number }

function Distance({ distance, isMeasuring, toll }: DistanceProps) {
  const { valorKilometro } = usePage<SharedPageProps>().props
  if (isMeasuring) return <p className="text-muted-foreground">Calculando la distancia…</p>
  // Without a measured distance there is no estimate, not even for a toll that was entered.
  if (!distance) return null
  const { kilometres, minutes, source } = distance
  // Only the part for the distance is rounded, then the toll is added: 12.3 km at 333 pesos make
  // 4095.9, so 4096, and with a toll of 1000 the estimate is 5096. A rate of 0 counts as given;
  // the usual one steps in just for null or undefined.
  const value = Math.round(kilometres * (valorKilometro ?? USUAL_KILOMETRE)) + toll
  return (
    <p role="status" className="rounded-md bg-muted px-3 py-2">
      <b>{formatNumber(kilometres)} km</b>
      {minutes !== null && ` · ${minutes} min`} · {source === 'haversine' ? 'en línea recta' : source}
      <span className="block text-muted-foreground">Valor estimado: {formatPesos(value)}</span>
    </p>
  )
}
