/*
 * Draws one technician's month as a folding row: the heading carries counts, states and total, and
 * the body holds bonuses, receipt, payment and visits. The record isn't copied here. A change that
 * the server has confirmed goes up through `onChange` as the fields that differ, and comes back as
 * a new `billing`. When a removal or a payment is refused, `onOutdated` is called instead, so that
 * the owner can load the month anew. The visits aren't part of the record and are looked up by the
 * body itself.
 */
import { Banknote, Mail, Plus, Trash2, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { BonusForm } from '@/hr/billing/BonusForm'
import { type BillingOutcome, billingCall } from '@/hr/billing/billingCall'
import { ReceiptBadge } from '@/hr/billing/ReceiptBadge'
import { ReceiptFiles } from '@/hr/billing/ReceiptFiles'
import { ReviewDialog } from '@/hr/billing/ReviewDialog'
import { sendStatement } from '@/hr/billing/sendStatements'
import { VisitsTable } from '@/hr/billing/VisitsTable'
import {
  type BillingPeriod,
  type BillingVisitRecord,
  beyondReceipt,
  type FeeReceiptRecord,
  pesos,
  type TechnicianBillingRecord,
  totalToPay,
  unpaidSince,
} from '@/hr/model/billing'
import { counted, formatDay, today } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { FoldingSection } from '@/ui/FoldingSection'
import { Looked } from '@/ui/Looked'

type TechnicianBlockProps = {
  billing: TechnicianBillingRecord
  periodo: BillingPeriod
  /**
   * Goes down to the visits table alone; the totals in this block are worked out from the record.
   */
  flat: number
  /**
   * Takes just the fields that differ. The owner merges them at the top level, so a list such as
   * `bonos` has to be handed over whole.
   */
  onChange: (changes: Partial<TechnicianBillingRecord>) => void
  /** A colleague has changed the month meanwhile. */
  onOutdated: () => void
}

/** One technician's month: what was earned, what was handed in, and whether it is paid. */
export function TechnicianBlock({ billing, periodo, flat, onChange, onOutdated }: TechnicianBlockProps) {
  const [isOpen, setOpen] = useState(false)
  // Worked out once and passed on to `Account`, so that the heading, the warnings and the amount
  // that is marked as paid agree.
  const total = totalToPay(billing)
  const { nombre, exitosas, sin_exito, boleta, pago } = billing
  const unpaid = unpaidSince(billing, total)
  return (
    <FoldingSection
      open={isOpen}
      onOpenChange={setOpen}
      title={
        <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <span className="min-w-48">{nombre}</span>
          <Badge tone="success">{counted(exitosas, 'exitosa')}</Badge>
          {sin_exito > 0 && <Badge tone="error">{`${sin_exito} sin éxito`}</Badge>}
          {boleta && <ReceiptBadge estado={boleta.estado} long />}
          {pago && <Badge tone="info">Pagado</Badge>}
          {unpaid > 0 && <Badge tone="warning">{`Faltan ${pesos(unpaid)}`}</Badge>}
        </span>
      }
      aside={<span className="font-semibold tabular-nums">{pesos(total)}</span>}
      className="flex flex-col gap-5"
    >
      {/* Sixty closed blocks draw no table, and ask for no visits. */}
      {isOpen && <Account {...{ billing, periodo, flat, total, onChange, onOutdated }} />}
    </FoldingSection>
  )
}

/**
 * Mounted only while the block is open. Its state, such as an open bonus form or a question not
 * yet answered, is gone once the block is folded.
 */
function Account(props: TechnicianBlockProps & { total: number }) {
  const { billing, periodo, flat, total, onChange, onOutdated } = props
  const { tecnico_id, bonos, boleta, pago } = billing
  const [isAdding, setAdding] = useState(false)
  // Id of the bonus being removed, or undefined. It holds back every other removal, though only
  // the button of that one row is disabled.
  const [deleting, setDeleting] = useState<number>()
  // The receipt as it was when its button was clicked, or undefined while none is under review. A
  // later change to `boleta` reaches the dialog only when it is opened again.
  const [reviewed, setReviewed] = useState<FeeReceiptRecord>()
  // Which question the one payment dialog puts; undefined keeps it closed.
  const [asked, setAsked] = useState<'mark' | 'undo'>()
  const payment = useBusy<void>()
  const difference = differenceOf(billing, total)
  const unpaid = unpaidSince(billing, total)
  // Kept apart from `payment`, so that a mail on its way doesn't make the payment dialog look
  // busy.
  const mail = useBusy<void>()

  const removeBonus = async (id: number) => {
    // The test for a running removal comes first, so a click in the meantime does nothing and asks
    // nothing.
    if (deleting !== undefined || !window.confirm('¿Eliminar este bono?')) return
    setDeleting(id)
    const address = route('rrhh.facturacion-tecnicos.bonos.destroy', id)
    const outcome = await billingCall('DELETE', address, undefined, 'Error al eliminar')
    // Cleared whatever the outcome, before it is looked at; otherwise a failed removal would block
    // all the later ones.
    setDeleting(undefined)
    if (outcome.kind === 'refused') onOutdated()
    // The row goes only once the server has confirmed. After `failed` or `unanswered` it stays,
    // and nothing is said here because `billingCall` has already shown the message.
    if (outcome.kind === 'done') onChange({ bonos: bonos.filter(bonus => bonus.id !== id) })
  }
  // Answers both questions of the dialog. It may run only while `asked` is set, since whatever
  // isn't 'mark' is taken for undoing.
  const pay = async () => {
    const { mes, anio } = periodo
    const { exitosas, sin_exito } = billing
    const isMark = asked === 'mark'
    // Marking sends the counts and the total that the page shows, so the amount recorded is the
    // one the user confirmed. Undoing needs no more than the month.
    const outcome: BillingOutcome<object> = isMark
      ? await billingCall(
          'POST',
          route('rrhh.facturacion-tecnicos.marcar-pagado', tecnico_id),
          { mes, anio, exitosas, sin_exito, monto: total },
          'Error al procesar',
        )
      : await billingCall(
          'POST',
          route('rrhh.facturacion-tecnicos.desmarcar-pagado', tecnico_id),
          { mes, anio },
          'Error al procesar',
        )
    if (outcome.kind === 'refused') onOutdated()
    // The payment is put together from what was sent, not read from the reply. 'Tú' is a marker
    // that the text below turns into 'ti'; a reload replaces it with what the server gives. After
    // undoing, null brings back the button for marking.
    if (outcome.kind === 'done')
      onChange({
        pago: isMark ? { pagado: true, monto: total, fecha_pago: today(), marcado_por_nombre: 'Tú' } : null,
      })
    // The dialog stays open in the other two cases. After `refused` its amount follows the record
    // once that is loaded anew, and the user can decide again. After `unanswered` the same button
    // repeats the call, which `billingCall` can then recognise as a second try.
    if (outcome.kind === 'done' || outcome.kind === 'failed') setAsked(undefined)
  }
  return (
    <>
      <div className="grid gap-4 phone:grid-cols-2">
        <section aria-label="Bonos" className="flex flex-col gap-2">
          <h4 className="font-semibold">Bonos</h4>
          {bonos.length === 0 && <p className="text-muted-foreground">Sin bonos este mes</p>}
          <ul>
            {bonos.map(({ id, motivo, monto }) => (
              <li key={id} className="flex items-center gap-2">
                <span className="wrap-anywhere min-w-0 flex-1">{motivo}</span>
                <span className="tabular-nums">{pesos(monto)}</span>
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Eliminar el bono ${motivo}`}
                  disabled={deleting === id}
                  onClick={() => void removeBonus(id)}
                >
                  <Trash2 />
                </Button>
              </li>
            ))}
          </ul>
          {isAdding ? (
            <BonusForm
              tecnico={tecnico_id}
              periodo={periodo}
              onAdded={bonus => onChange({ bonos: [...bonos, bonus] })}
              onClose={() => setAdding(false)}
              onOutdated={onOutdated}
            />
          ) : (
            <Button variant="outline" className="self-start" onClick={() => setAdding(true)}>
              <Plus /> Agregar bono
            </Button>
          )}
        </section>
        <section aria-label="Boleta y pago" className="flex flex-col gap-2">
          <h4 className="font-semibold">Boleta y pago</h4>
          {boleta ? (
            <>
              <ReceiptFiles boleta={boleta} />
              <p className="text-muted-foreground text-sm">
                {boleta.numero_boleta && `N° ${boleta.numero_boleta} · `}Por {pesos(boleta.monto_boleta)}
              </p>
              {boleta.observaciones && (
                <p className="text-muted-foreground text-sm">{boleta.observaciones}</p>
              )}
              {difference && <Alert tone="warning">{difference}</Alert>}
              <Button variant="outline" className="self-start" onClick={() => setReviewed(boleta)}>
                Revisar boleta
              </Button>
            </>
          ) : (
            <p className="text-muted-foreground">No ha subido la boleta de este mes</p>
          )}
          {pago && (
            <p>
              Pagado {pesos(pago.monto)} el {formatDay(pago.fecha_pago)} por{' '}
              {pago.marcado_por_nombre === 'Tú' ? 'ti' : (pago.marcado_por_nombre ?? '-')}
            </p>
          )}
          {unpaid > 0 && (
            <Alert tone="warning">
              Después del pago llegaron visitas por {pesos(unpaid)}. Cuando las pagues, deshaz el pago y
              márcalo otra vez: quedará por {pesos(total)}.
            </Alert>
          )}
          <div className="flex flex-wrap gap-2">
            {pago ? (
              <Button variant="outline" onClick={() => setAsked('undo')}>
                <Undo2 /> Deshacer pago
              </Button>
            ) : (
              <Button variant="success" onClick={() => setAsked('mark')}>
                <Banknote /> Marcar pagado
              </Button>
            )}
            <Button
              variant="outline"
              disabled={mail.busy}
              onClick={() => void mail.run(() => sendStatement(billing, periodo))}
            >
              <Mail /> {mail.busy ? 'Enviando...' : 'Enviar por correo'}
            </Button>
          </div>
        </section>
      </div>
      <Visits key={billing.monto_visitas} tecnico={tecnico_id} periodo={periodo} flat={flat} />
      <ReviewDialog
        receipt={reviewed}
        onClose={() => setReviewed(undefined)}
        onReviewed={receipt => onChange({ boleta: receipt })}
        onOutdated={onOutdated}
      />
      <FormDialog
        open={asked !== undefined}
        onClose={() => setAsked(undefined)}
        title={asked === 'undo' ? '¿Deshacer el pago?' : 'Marcar como pagado'}
        submitText={asked === 'undo' ? 'Deshacer pago' : `Marcar ${pesos(total)} pagado`}
        busyText="Procesando..."
        busy={payment.busy}
        onSubmit={() => void payment.run(pay)}
      >
        <p>
          {asked === 'undo'
            ? 'El mes queda pendiente y sus bonos se pueden cambiar.'
            : `${billing.nombre}: ${pesos(total)} por las visitas y los bonos del mes.`}
        </p>
        {asked === 'mark' && difference && <Alert tone="warning">{difference}</Alert>}
      </FormDialog>
    </>
  )
}

/** Bonuses and corrections that came after the receipt: whoever pays has to know of them. */
function differenceOf(billing: TechnicianBillingRecord, total: number): string | undefined {
  const { boleta, pago } = billing
  const beyond = beyondReceipt(billing, total)
  // Undefined hides the warning, both beside the receipt and in the payment dialog. A month
  // without a receipt has nothing to compare, so it gives no warning either.
  if (!boleta || beyond === 0) return undefined
  // Once paid, the sentence names the amount that was paid and not `total`, which late visits may
  // have raised since.
  const what = pago ? `se pagaron ${pesos(pago.monto)}` : `el mes suma ${pesos(total)}`
  // The sign goes into the wording, so no negative amount is shown: a `beyond` of 20 reads as 20
  // 'más', and -20 as 20 'menos'.
  const more = beyond > 0 ? `${pesos(beyond)} más` : `${pesos(-beyond)} menos`
  return `La boleta es por ${pesos(boleta.monto_boleta)} y ${what}: ${more}.`
}

type VisitsProps = { tecnico: number; periodo: BillingPeriod; flat: number }

/**
 * `Account` gives this the key `monto_visitas`. When a reload brings another sum for the visits,
 * the component is mounted afresh, asks for them again and starts at the first page; a change to
 * the bonuses leaves it alone.
 */
function Visits({ tecnico, periodo: { mes, anio }, flat }: VisitsProps) {
  const visits = useLookup<{ visitas: BillingVisitRecord[] }>(
    route('rrhh.facturacion-tecnicos.visitas', { tecnico, mes, anio }),
  )
  return <Looked of={visits}>{({ visitas }) => <VisitsTable visits={visitas} flat={flat} />}</Looked>
}
