/*
 * Shows one fiscal period with its entries and offers the steps that its state allows. STEPS holds
 * each step as data: the state it starts from, the route it posts to and the words of its
 * question. The header turns the fitting ones into buttons; a click passes the step to take, which
 * asks first and then writes. While a step for this period is still waiting, no further one is
 * offered.
 */
import { Head } from '@inertiajs/react'
import { CalendarRange, Lock, LockOpen, ShieldBan } from 'lucide-react'
import type { ReactNode } from 'react'
import { EntriesTable } from '@/accounting/entries/EntriesTable'
import { shortDay } from '@/accounting/model/days'
import { type FiscalPeriodRecord, periodStates } from '@/accounting/model/periods'
import { StepWaits, useWaitingSteps } from '@/accounting/useWaitingSteps'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { useGrowingRows } from '@/shell/lists/useGrowingRows'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

type Step = {
  label: string
  /**
   * Compared with periodo.estado as it stands, so it must be spelled as the server spells the
   * state.
   */
  from: string
  /**
   * The name of a route, not an address; it is resolved together with the period's id when the
   * step is taken.
   */
  route: string
  icon: ReactNode
  title: string
  text: string
  confirm: string
  /**
   * Present or left out, never false. It turns both the button and the question destructive.
   */
  isFinal?: true
}

/**
 * The buttons appear in this order. An open period offers Cerrar; a closed one offers Reabrir and
 * Bloquear; from "bloqueado" no step starts, so only the way back remains.
 */
const STEPS: Step[] = [
  {
    label: 'Cerrar',
    from: 'abierto',
    route: 'contabilidad.periodos.cerrar',
    icon: <Lock />,
    title: '¿Cerrar período?',
    text: 'No se podrán crear ni modificar asientos en este período. Podrá reabrirse después.',
    confirm: 'Cerrar Período',
  },
  {
    label: 'Reabrir',
    from: 'cerrado',
    route: 'contabilidad.periodos.reabrir',
    icon: <LockOpen />,
    title: '¿Reabrir período?',
    text: 'Se permitirán nuevamente movimientos en este período.',
    confirm: 'Reabrir Período',
  },
  {
    label: 'Bloquear',
    from: 'cerrado',
    route: 'contabilidad.periodos.bloquear',
    icon: <ShieldBan />,
    title: '¿Bloquear período?',
    text: 'El período quedará permanentemente bloqueado. Solo un administrador podrá reabrirlo.',
    confirm: 'Bloquear Período',
    isFinal: true,
  },
]

/**
 * A state without an entry gives undefined here, and its badge is drawn without an icon.
 */
const ICONS: Record<string, ReactNode> = {
  abierto: <LockOpen />,
  cerrado: <Lock />,
  bloqueado: <ShieldBan />,
}

export default function FiscalPeriodShow({ periodo }: { periodo: FiscalPeriodRecord }) {
  // Looked up under the route of the list, not of this page. The same answer sets the badge in the
  // header and takes the step buttons away.
  const waits = useWaitingSteps(route('contabilidad.periodos.index')).has(periodo.id)
  const { busy, run } = useBusy()
  // The step's route is renamed to name, because otherwise it would hide the global route function
  // that is called below.
  const take = async ({ title, text, confirm, isFinal, route: name }: Step) => {
    const variant = isFinal ? 'destructive' : 'default'
    // Without a yes nothing is written. The question stands outside run, which wraps the write
    // alone.
    if (!(await ask({ title, description: text, confirmText: confirm, variant }))) return
    await run(() =>
      write('POST', route(name, periodo.id), {}, { queuedAs: { title: `${confirm}: ${periodo.nombre}` } }),
    )
  }
  const { term } = periodStates
  // The server may leave the entries out. That counts as none, and the whole section is dropped.
  // The heading counts all entries, while the table gets just the rows shown so far.
  const entries = periodo.asientos ?? []
  const { shown, end } = useGrowingRows(entries)
  return (
    <AppLayout
      header={
        <PageHeader
          title={periodo.nombre}
          subtitle={`Período fiscal ${periodo.anio}`}
          icon={<CalendarRange />}
          badge={waits && <StepWaits />}
          actions={[
            backAction(route('contabilidad.periodos.index')),
            ...STEPS.filter(({ from }) => from === periodo.estado && !waits).map(step => ({
              label: step.label,
              icon: step.icon,
              variant: step.isFinal ? ('destructive' as const) : ('default' as const),
              disabled: busy,
              // take is asynchronous; void says that its promise is deliberately not awaited here.
              onClick: () => void take(step),
            })),
          ]}
        />
      }
    >
      <Head title={`Período ${periodo.nombre}`} />
      <Card title="Información del Período">
        <Facts
          facts={[
            ['Nombre', periodo.nombre],
            ['Código', periodo.codigo || '—'],
            ['Año Fiscal', periodo.anio],
            ['Fecha Inicio', shortDay(periodo.fecha_inicio)],
            ['Fecha Fin', shortDay(periodo.fecha_fin)],
            [
              'Estado:',
              <Badge key="state" tone={term(periodo.estado).tone} icon={ICONS[periodo.estado]}>
                {term(periodo.estado).label}
              </Badge>,
            ],
          ]}
        />
      </Card>
      {entries.length > 0 && (
        <section className="flex flex-col gap-2">
          <h3 className="font-semibold">Asientos en este Período ({entries.length})</h3>
          <EntriesTable entries={shown} />
          {end}
        </section>
      )}
    </AppLayout>
  )
}
