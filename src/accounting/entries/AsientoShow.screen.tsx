/*
 * Shows one accounting entry with its data, its lines and the steps that its state permits: a
 * draft can be edited, deleted or published, a published entry can be annulled. Publishing and
 * deleting are confirmed by a question, annulling by a written reason, and each is then sent
 * through write under one shared busy flag. Steps and changes that still wait in the queue take
 * the place of the state's badge and hold actions back. The parts below the screen only draw the
 * lines.
 */
import { Head, Link } from '@inertiajs/react'
import { Ban, CircleCheck, NotebookPen, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { AccountOption } from '@/accounting/model/accounts'
import { shortDay } from '@/accounting/model/days'
import { type EntryLine, entryStates, type JournalEntryRecord } from '@/accounting/model/entries'
import { formatAmount } from '@/accounting/model/money'
import { StepWaits, useWaitingSteps } from '@/accounting/useWaitingSteps'
import { formatDateTime } from '@/lib/format'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { AppLayout } from '@/shell/AppLayout'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { SideScroll } from '@/ui/SideScroll'
import { StatusBadge } from '@/ui/StatusBadge'

type AsientoShowProps = {
  asiento: Omit<JournalEntryRecord, 'lineas'> & {
    /**
     * A line brings its whole account along here. When that is missing, the table shows a dash.
     */
    lineas: (EntryLine & { cuenta?: AccountOption | null })[]
    created_at: string
    updated_at: string
  }
  creador?: string | null
}

export default function AsientoShow({ asiento, creador }: AsientoShowProps) {
  useTenantEntityRealtime('AsientoContable', useTenantId())
  // Asks with the address of the whole list, as the list screen does, and looks for this entry's
  // id in the answer, so both screens agree on what is waiting.
  const waits = useWaitingSteps(route('contabilidad.asientos.index')).has(asiento.id)
  // Its changes wait too: what would be published isn't what stands here.
  const isEdited = useQueuedRequestsTo(route('contabilidad.asientos.update', asiento.id)).some(
    ({ failure }) => !failure?.refused,
  )
  // One flag for all the writes of this screen: while a draft is being published, Eliminar is
  // disabled too, and the other way round.
  const { busy, run } = useBusy<WriteOutcome>()
  // Says that the dialog for the reason is open, not that the request is running; that is busy.
  const [isAnnulling, setAnnulling] = useState(false)
  const publish = async () => {
    const yes = await ask({
      title: `¿Publicar el asiento ${asiento.numero}?`,
      description: 'Desde ese momento cuenta en los reportes y ya no se puede cambiar.',
      confirmText: 'Publicar',
    })
    const url = route('contabilidad.asientos.publicar', asiento.id)
    // visto is the time of the last change as it stood when the button was pressed. Should the
    // entry be refreshed while the question is open, this function still holds the older record,
    // so the server is told which version was read.
    if (yes) await run(() => write('POST', url, { visto: asiento.updated_at }, QUEUED))
  }
  const remove = async () => {
    const yes = await ask({
      title: `¿Eliminar el borrador ${asiento.numero}?`,
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (yes) await run(() => write('DELETE', route('contabilidad.asientos.destroy', asiento.id)))
  }
  // Keyed by estado. A state without a key here, such as 'anulado', finds nothing and leaves just
  // the way back, and so does any state while a step waits. A waiting change to the draft does
  // less by itself: it disables Publicar, but Editar and Eliminar stay.
  const actions: Record<string, PageHeaderAction[]> = {
    borrador: [
      {
        label: 'Eliminar',
        icon: <Trash2 />,
        onClick: () => void remove(),
        variant: 'outline',
        disabled: busy,
      },
      {
        label: 'Editar',
        icon: <Pencil />,
        href: route('contabilidad.asientos.edit', asiento.id),
        variant: 'outline',
      },
      { label: 'Publicar', icon: <CircleCheck />, onClick: () => void publish(), disabled: busy || isEdited },
    ],
    publicado: [
      {
        label: 'Anular',
        icon: <Ban />,
        onClick: () => setAnnulling(true),
        variant: 'destructive',
        disabled: busy,
      },
    ],
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Asiento ${asiento.numero}`}
          subtitle={asiento.descripcion}
          icon={<NotebookPen />}
          badge={waits || isEdited ? <StepWaits /> : <StatusBadge of={entryStates} value={asiento.estado} />}
          actions={[
            backAction(route('contabilidad.asientos.index')),
            ...((!waits && actions[asiento.estado]) || []),
          ]}
        />
      }
    >
      <Head title={`Asiento ${asiento.numero}`} />
      {asiento.estado === 'anulado' && asiento.motivo_anulacion && (
        <Alert tone="error">Anulado: {asiento.motivo_anulacion}</Alert>
      )}
      <Card title="Datos">
        <Facts
          facts={[
            ['Fecha', shortDay(asiento.fecha)],
            ['Diario', asiento.diario ? `${asiento.diario.codigo} - ${asiento.diario.nombre}` : '—'],
            ['Descripción', asiento.descripcion || '—'],
            ['Creado', [formatDateTime(asiento.created_at), creador].filter(Boolean).join(' · ')],
            ['Último cambio', formatDateTime(asiento.updated_at)],
          ]}
        />
      </Card>
      <Lines
        lines={asiento.lineas}
        debit={asiento.total_debe}
        credit={asiento.total_haber ?? asiento.total_debe}
      />
      <ReasonDialog
        open={isAnnulling}
        onClose={() => setAnnulling(false)}
        title={`Anular el asiento ${asiento.numero}`}
        description="Deja de contar en los reportes y queda a la vista con su motivo."
        label="Motivo de la anulación"
        missing="Escribe por qué se anula."
        submitText="Anular"
        busyText="Anulando..."
        busy={busy}
        onSubmit={async motivo => {
          const outcome = await run(() =>
            write('POST', route('contabilidad.asientos.anular', asiento.id), { motivo }, QUEUED),
          )
          // Tells the dialog whether the step was done. The open state isn't touched here; it goes
          // back through onClose.
          return isDone(outcome)
        }}
      />
    </AppLayout>
  )
}

/**
 * Shared by publishing and annulling, which stay on this page. It may stand below the component
 * because it is read when a handler runs, after the module has loaded.
 */
const QUEUED = { preserveScroll: true }

type LinesProps = {
  lines: AsientoShowProps['asiento']['lineas']
  debit: number | string
  credit: number | string
}

/**
 * Both totals come with the entry and aren't added up from the lines; a missing total_haber has
 * been replaced by total_debe before it gets here. A line's description is drawn twice, under the
 * account for phones and in its own column elsewhere, and CSS shows one of them. The index can be
 * the key because rows aren't edited or moved here.
 */
function Lines({ lines, debit, credit }: LinesProps) {
  return (
    <SideScroll className="card">
      <table className="w-full text-left" aria-label="Líneas del asiento">
        <thead>
          <tr className="h-10 border-border border-b text-muted-foreground">
            <th className="px-4 max-phone:px-2 font-medium">Cuenta</th>
            <th className="px-4 max-phone:px-2 font-medium max-phone:hidden">Glosa</th>
            <th className="px-4 max-phone:px-2 text-right font-medium">Debe</th>
            <th className="px-4 max-phone:px-2 text-right font-medium">Haber</th>
          </tr>
        </thead>
        <tbody>
          {lines.map((line, index) => (
            <tr key={index} className="border-border border-b align-top">
              <td className="px-4 py-2.5 max-phone:px-2">
                {line.cuenta ? <AccountName account={line.cuenta} /> : '—'}
                <More line={line} />
                {line.descripcion && (
                  <p className="wrap-anywhere phone:hidden text-muted-foreground text-xs">
                    {line.descripcion}
                  </p>
                )}
              </td>
              <td className="wrap-anywhere px-4 py-2.5 max-phone:px-2 max-phone:hidden">
                {line.descripcion}
              </td>
              <td className="px-4 py-2.5 max-phone:px-2 text-right tabular-nums">
                {line.debe ? formatAmount(line.debe) : ''}
              </td>
              <td className="px-4 py-2.5 max-phone:px-2 text-right tabular-nums">
                {line.haber ? formatAmount(line.haber) : ''}
              </td>
            </tr>
          ))}
        </tbody>
        <tfoot>
          <tr className="h-11 font-semibold">
            <td className="px-4">Total</td>
            <td className="max-phone:hidden" />
            <td className="px-4 text-right tabular-nums max-phone:px-2">{formatAmount(debit)}</td>
            <td className="px-4 text-right tabular-nums max-phone:px-2">{formatAmount(credit)}</td>
          </tr>
        </tfoot>
      </table>
    </SideScroll>
  )
}

function AccountName({ account: { id, codigo, nombre } }: { account: AccountOption }) {
  const name = (
    <>
      <span className="font-mono text-muted-foreground text-xs">{codigo}</span> {nombre}
    </>
  )
  // useUser runs before the return, so the order of hooks stays the same on each render. Without
  // the permission the name is plain text instead of a link.
  if (!can(useUser(), 'ver plan de cuentas')) return name
  return (
    <Link href={route('contabilidad.plan-cuentas.show', id)} className="hover:underline">
      {name}
    </Link>
  )
}

function More({ line: { tercero, centro_costo, vencimiento } }: { line: EntryLine }) {
  // vencimiento is tested before shortDay gets it, so a line without a due date adds no "vence".
  // With a tercero and a due date but no centro_costo, two texts are left, joined by one dot.
  const texts = [tercero, centro_costo, vencimiento && `vence ${shortDay(vencimiento)}`].filter(Boolean)
  // Without texts this gives false, for which React draws nothing.
  return texts.length > 0 && <p className="text-muted-foreground text-xs">{texts.join(' · ')}</p>
}
