/*
 * Shows one bank transfer in full: its state, amounts, both accounts, who handled it, the
 * accounting entry if there is one, and the bank's answer. Everything drawn comes from the
 * transferencia prop, with no local copy of it. The one action is cancelling, offered in a few
 * states and sent as a POST after a confirmation.
 */
import { Head } from '@inertiajs/react'
import { ArrowLeftRight, ArrowRight, Ban } from 'lucide-react'
import { EntryNumber } from '@/accounting/entries/EntryNumber'
import { withoutSecrets } from '@/accounting/model/bankSecrets'
import type { BankTransferRecord } from '@/accounting/model/banks'
import { shortDay } from '@/accounting/model/days'
import { TransferState } from '@/accounting/transfers/TransferState'
import { formatDateTime, formatNumber } from '@/lib/format'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/**
 * The cancel action appears only when estado is exactly one of these strings; in other states it
 * is left out of the header rather than disabled.
 */
const CAN_BE_CANCELLED = ['pendiente', 'preprocesada']

/**
 * The subscription is made before anything else, and its entity name has to match the one the
 * transfers list uses if both are to follow the same events.
 */
export default function BankTransferShow({ transferencia }: { transferencia: BankTransferRecord }) {
  // The bank confirms it at its own time.
  useTenantEntityRealtime('TransferenciaBancaria', useTenantId())
  // Both conexion_bancaria and asiento can be absent, so the markup tests them before reading a
  // field; without asiento its whole card is dropped.
  const { id, estado, concepto, conexion_bancaria: account, asiento } = transferencia
  // The cancelling request goes through run, and busy disables the button that starts it.
  const { busy, run } = useBusy()
  const cancel = () => {
    // The dialog blocks until it is answered, so a refusal returns before any request starts.
    if (!window.confirm('¿Estás seguro de cancelar esta transferencia?')) return
    // The estado on screen is not altered here, since it is read from the prop and changes only
    // when new props arrive. The void marks the promise as deliberately not awaited.
    void run(() => write('POST', route('contabilidad.transferencias.cancelar', id)))
  }
  // The answer is filtered before it is tested or printed, so the raw resultado_prometeo is never
  // rendered. Keep any new use of it behind this constant.
  const answer = withoutSecrets(transferencia.resultado_prometeo)
  // The null test is needed because typeof null is also 'object'. An empty object or array has 0
  // keys and gives no card, while an object with one key does; a bare string or number gives none
  // either.
  const hasAnswer = typeof answer === 'object' && answer !== null && Object.keys(answer).length > 0
  const title = `Transferencia #${id}`
  // Missing facts are passed as false, not as empty text. The last update works the same way: when
  // updated_at equals created_at the && yields false, so a date is given only if the record
  // changed. The creator differs, falling back to a dash.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={concepto}
          icon={<ArrowLeftRight />}
          actions={[
            backAction(route('contabilidad.transferencias.index')),
            ...(CAN_BE_CANCELLED.includes(estado)
              ? [
                  {
                    label: 'Cancelar',
                    icon: <Ban />,
                    onClick: cancel,
                    variant: 'destructive' as const,
                    disabled: busy,
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={title} />
      <div>
        <TransferState value={estado} className="px-3 py-1.5 text-base" />
      </div>
      <div className="grid items-start gap-4 lg:grid-cols-2">
        <Card title="Datos de la Transferencia">
          <Facts
            facts={[
              ['Monto', `$${formatNumber(transferencia.monto)} ${transferencia.moneda}`],
              ['Concepto', concepto],
              ['Destinatario', transferencia.nombre_destinatario || false],
              [
                'Request ID',
                transferencia.request_id ? (
                  <span key="request" className="font-mono">
                    {transferencia.request_id}
                  </span>
                ) : (
                  false
                ),
              ],
            ]}
          />
        </Card>
        <Card title="Cuentas" className="flex flex-wrap items-center gap-4">
          <div className="min-w-32 flex-1">
            <p className="text-muted-foreground text-xs">Cuenta Origen</p>
            <p className="wrap-anywhere font-medium">{transferencia.cuenta_origen}</p>
            {account && <p className="text-muted-foreground">{account.alias || account.proveedor_nombre}</p>}
          </div>
          <ArrowRight className="size-5 text-muted-foreground" aria-hidden />
          <div className="min-w-32 flex-1">
            <p className="text-muted-foreground text-xs">Cuenta Destino</p>
            <p className="wrap-anywhere font-medium">{transferencia.cuenta_destino}</p>
            {transferencia.institucion_destino && (
              <p className="text-muted-foreground">{transferencia.institucion_destino}</p>
            )}
          </div>
        </Card>
        <Card title="Trazabilidad">
          <Facts
            facts={[
              ['Creado por', transferencia.creado_por?.nombre ?? '—'],
              ['Aprobado por', transferencia.aprobado_por ? transferencia.aprobado_por.nombre : false],
              ['Fecha creación', formatDateTime(transferencia.created_at)],
              [
                'Última actualización',
                transferencia.updated_at !== transferencia.created_at &&
                  formatDateTime(transferencia.updated_at),
              ],
            ]}
          />
        </Card>
        {asiento && (
          <Card title="Asiento Contable">
            <Facts
              facts={[
                ['Número', <EntryNumber key="entry" entry={asiento} />],
                ['Estado', <Badge key="state">{asiento.estado}</Badge>],
                ['Fecha', shortDay(asiento.fecha)],
                ['Monto', `$${formatNumber(asiento.total_debe)}`],
              ]}
            />
          </Card>
        )}
      </div>
      {hasAnswer && (
        <Card title="Respuesta del Banco">
          <pre className="overflow-x-auto text-xs">{JSON.stringify(answer, null, 2)}</pre>
        </Card>
      )}
    </AppLayout>
  )
}
