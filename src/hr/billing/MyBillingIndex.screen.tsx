/*
 * Shows one month of a technician's billing: the total, the visits, the bonuses and the month's
 * receipt, which can be uploaded or replaced. Choosing another month visits the page again with
 * that month, and the figures come in as props. Receipt holds the upload form: it sends the file
 * with the month's total through judgedWrite, then clears the form or shows a complaint, depending
 * on the outcome. useWaitingReceipt looks through the queued requests to the same address for one
 * of the same month, so that a receipt still on the device is announced.
 */
import type { Errors } from '@inertiajs/core'
import { Head, router } from '@inertiajs/react'
import { FileUp, History, ReceiptText } from 'lucide-react'
import { MonthPicker } from '@/hr/billing/MonthPicker'
import { ReceiptFiles } from '@/hr/billing/ReceiptFiles'
import { VisitsTable } from '@/hr/billing/VisitsTable'
import {
  type BillingPeriod,
  type BillingVisitRecord,
  beyondReceipt,
  type FeeReceiptRecord,
  periodName,
  pesos,
  type TechnicianBonusRecord,
  type TechnicianPaymentRecord,
  unpaidSince,
} from '@/hr/model/billing'
import { formatDay } from '@/lib/format'
import { isForm } from '@/offline/queue/queuedRequest'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { AppLayout } from '@/shell/AppLayout'
import { FilesField } from '@/shell/files/FilesField'
import { isDone, judgedWrite, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { complaintOf, firstComplaint } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'
import { MetricCard } from '@/ui/MetricCard'
import { appToast } from '@/ui/toast'

type MyBillingIndexProps = {
  periodo: BillingPeriod
  visitas?: BillingVisitRecord[]
  bonos?: TechnicianBonusRecord[]
  boleta?: FeeReceiptRecord | null
  pago?: TechnicianPaymentRecord | null
  total?: number
  valorVisita: number
}

/** The worst one first: a file that can't be taken says more than a month. */
const worst = (errors: Errors, names: string[]) => {
  // The order of names sets the priority, not the order within errors. With names archivo, mes,
  // anio and errors for mes and archivo, archivo is picked.
  const name = names.find(one => one in errors)
  // If none of the names has an error, the first complaint of the whole set is used, so an error
  // under another field isn't lost.
  return name ? firstComplaint(errors, name) : firstComplaint(errors)
}

/** Whether a receipt of this month still waits on the device. */
function useWaitingReceipt({ mes, anio }: BillingPeriod): boolean {
  return useQueuedRequestsTo(route('rrhh.mi-facturacion.subir-boleta')).some(({ data, failure }) => {
    // A refused request no longer counts as waiting, and a body that isn't a form has no fields to
    // read here.
    if (failure?.refused || !isForm(data)) return false
    // The pairs become an object so that mes and anio can be looked up by name. Form values are
    // strings, so "5" has to become 5 before it is compared with the period.
    const sent = Object.fromEntries(data.__fd)
    return Number(sent.mes) === mes && Number(sent.anio) === anio
  })
}

export default function MyBillingIndex(props: MyBillingIndexProps) {
  // The defaults let a month without lists or total render with zero visits, no bonus card and a
  // total of 0. boleta and pago need none, since null and undefined both count as absent below.
  const { periodo, visitas = [], bonos = [], boleta, pago, total = 0, valorVisita } = props
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mi Facturación"
          subtitle={periodName(periodo)}
          icon={<ReceiptText />}
          actions={[
            {
              label: 'Mis Boletas',
              icon: <History />,
              href: route('rrhh.mi-facturacion.boletas'),
              variant: 'outline',
            },
          ]}
        />
      }
    >
      <Head title="Mi Facturación" />
      <MonthPicker
        mes={periodo.mes}
        anio={periodo.anio}
        onChange={month => router.get(route('rrhh.mi-facturacion'), month)}
      />
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-3">
        <MetricCard
          title="Tu boleta debe ser por"
          value={pesos(total)}
          description={pago ? `Pagado el ${formatDay(pago.fecha_pago)}` : 'Visitas y bonos del mes'}
        />
        <MetricCard
          title="Visitas exitosas"
          value={visitas.filter(({ resultado }) => resultado === 'exitoso').length}
          tone="success"
        />
      </div>
      <Receipt
        key={`${periodo.anio} ${periodo.mes}`}
        periodo={periodo}
        boleta={boleta}
        pago={pago}
        total={total}
      />
      {bonos.length > 0 && (
        <Card title="Bonos">
          <ul>
            {bonos.map(({ id, motivo, monto }) => (
              <li key={id} className="flex justify-between gap-3 py-1">
                {motivo} <span className="tabular-nums">{pesos(monto)}</span>
              </li>
            ))}
          </ul>
        </Card>
      )}
      <VisitsTable visits={visitas} flat={valorVisita} />
    </AppLayout>
  )
}

/**
 * total is required here, as the page has already put 0 in place of a missing one.
 */
type ReceiptProps = Pick<MyBillingIndexProps, 'periodo' | 'boleta' | 'pago'> & { total: number }

/**
 * The type is written out because a bare null would leave no room for the File that is chosen
 * later.
 */
const NO_RECEIPT: { archivo: File | null; numero: string } = { archivo: null, numero: '' }

/** The month's one receipt: handed in, or replaced. */
function Receipt({ periodo, boleta, pago, total }: ReceiptProps) {
  // The page gives this component a key of year and month, so another month mounts it anew instead
  // of reusing its state. The form's own key names the same month, such as "2026-5".
  const form = useWriteForm(NO_RECEIPT, { of: `${periodo.anio}-${periodo.mes}` })
  const { archivo: chosen, numero: number } = form.fields
  const { busy, run } = useBusy<WriteOutcome>()
  const isWaiting = useWaitingReceipt(periodo)
  // A receipt that is already there changes the wording, leaves out the receipt number and narrows
  // which errors are looked for first.
  const isReplacement = Boolean(boleta)
  // Both a payment and a receipt that wasn't rejected are needed to hide the upload. A paid month
  // with no receipt, or with a rejected one, still offers it.
  const isSettled = boleta && pago && boleta.estado !== 'rechazada'
  // Anything but 0 brings a warning. Its words compare the receipt with the payment if there is
  // one, and otherwise with the month's current total.
  const beyond = beyondReceipt({ boleta, pago }, total)
  // The receipt plays no part in this figure, so the notice about visits after the payment can
  // appear even in a month without one.
  const unpaid = unpaidSince({ pago }, total)

  const upload = async () => {
    // Checked before run is called, so a missing file brings up a message without the form turning
    // busy or a request being made.
    if (!chosen)
      return appToast.error(
        isReplacement ? 'Debes seleccionar un archivo' : 'Debes seleccionar un archivo primero',
      )
    const body = new FormData()
    body.append('archivo', chosen)
    // useWaitingReceipt reads mes and anio back from the queued form under these names. Renaming
    // them here alone would keep it from finding a waiting receipt.
    body.append('mes', String(periodo.mes))
    body.append('anio', String(periodo.anio))
    // The amount isn't typed by the technician: the total shown on the page is sent as the
    // receipt's amount.
    body.append('monto_boleta', String(total))
    // The number is optional and belongs to a first upload. If it is blank or just spaces the
    // field is left out, rather than sent empty.
    if (!isReplacement && number.trim()) body.append('numero_boleta', number.trim())
    const outcome = await run(() =>
      judgedWrite('POST', route('rrhh.mi-facturacion.subir-boleta'), body, {
        preserveScroll: true,
        filling: form.filling,
        queuedAs: { title: `Boleta de ${periodName(periodo)}`, href: route('rrhh.mi-facturacion') },
      }),
    )
    // Clearing the form hangs on isDone, while the success message below needs the outcome
    // "recorded". A queued upload gets no toast here; the warning in the card tells of it.
    if (isDone(outcome)) form.reset()
    // What waits on the phone hasn't been handed in.
    if (outcome.kind === 'recorded')
      appToast.success(isReplacement ? '¡Boleta reemplazada exitosamente!' : '¡Boleta subida exitosamente!')
    else if (outcome.kind === 'refused' && !outcome.isTold) {
      // A replacement looks for a complaint about the file first, a first upload also about the
      // month and year. Other errors still come through worst, and the fallback is for a refusal
      // that yields no complaint.
      const names = isReplacement ? ['archivo'] : ['archivo', 'mes', 'anio']
      const fallback = isReplacement ? 'Error al reemplazar la boleta' : 'Error al subir la boleta'
      appToast.error(worst(outcome.errors, names) ?? fallback)
    } else if (outcome.kind !== 'queued' && !outcome.isTold) appToast.error(complaintOf(outcome))
  }
  return (
    <Card title={`Boleta de ${periodName(periodo)}`} className="flex flex-col gap-4">
      {isWaiting && (
        <Alert tone="warning">
          Tu boleta espera en este dispositivo: todavía no llega a Recursos Humanos. Se enviará cuando vuelva
          la conexión.
        </Alert>
      )}
      {boleta && <ReceiptFiles boleta={boleta} />}
      {boleta?.observaciones && (
        <Alert tone={boleta.estado === 'rechazada' ? 'error' : 'info'}>{boleta.observaciones}</Alert>
      )}
      {boleta && beyond !== 0 && (
        <Alert tone="warning">
          {pago
            ? `Tu boleta es por ${pesos(boleta.monto_boleta)} y te pagaron ${pesos(pago.monto)}: consulta a Recursos Humanos.`
            : `Tu boleta es por ${pesos(boleta.monto_boleta)}, pero el mes suma ahora ${pesos(total)}: reemplázala por una de ese monto.`}
        </Alert>
      )}
      {unpaid > 0 && (
        <Alert tone="warning">
          Después del pago llegaron visitas tuyas por {pesos(unpaid)}: consulta a Recursos Humanos cuándo te
          las pagan.
        </Alert>
      )}
      {isSettled ? (
        <p className="text-muted-foreground">
          El mes está pagado con esta boleta. Si hay un error, pide a Recursos Humanos que deshaga el pago.
        </p>
      ) : (
        <>
          <FilesField
            label={boleta ? 'Reemplazar el archivo' : 'Archivo de la boleta'}
            accept=".pdf,.jpg,.jpeg,.png,.webp"
            maxMB={10}
            most={1}
            files={chosen ? [chosen] : []}
            disabled={busy}
            onChange={([archivo = null]) => form.change({ archivo })}
          />
          {!boleta && (
            <Field label="N° de boleta (opcional)" className="phone:max-w-60">
              <Input value={number} onChange={event => form.change({ numero: event.target.value })} />
            </Field>
          )}
          <Button className="phone:self-start" disabled={busy} aria-busy={busy} onClick={() => void upload()}>
            <FileUp /> {busy ? 'Subiendo...' : boleta ? 'Reemplazar boleta' : 'Subir boleta'}
          </Button>
        </>
      )}
    </Card>
  )
}
