import { Head, router, usePage } from '@inertiajs/react'
import { Banknote, Check, Eye, Filter, X } from 'lucide-react'
import { useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { formatPesos } from '@/lib/format'
import { call } from '@/lib/http'
import type { SharedPageProps } from '@/lib/page'
import { can } from '@/lib/user'
import { RejectDialog } from '@/servicedesk/expenses/RejectDialog'
import { ReportDecisions } from '@/servicedesk/expenses/ReportDecisions'
import { ReportDetail } from '@/servicedesk/expenses/ReportDetail'
import { ReportFilterFields } from '@/servicedesk/expenses/ReportFilterFields'
import { type BoardMode, reportColumns } from '@/servicedesk/expenses/reportColumns'
import { useReportDecisions } from '@/servicedesk/expenses/useReportDecisions'
import { NO_FILTERS, type ReportFilters, useReportList } from '@/servicedesk/expenses/useReportList'
import { useReportSelection, waitsFor } from '@/servicedesk/expenses/useReportSelection'
import type { ExpenseReportRecord } from '@/servicedesk/model/expenseReport'
import { AppLayout } from '@/shell/AppLayout'
import { PagerBar } from '@/shell/lists/PagerBar'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'
import { Sheet } from '@/ui/Sheet'
import { appToast } from '@/ui/toast'

type Figure = { cantidad: number; monto: number }

type ExpenseApprovalBoardProps = {
  /** The family of routes whose reports these are, and what they need. */
  routePrefix: string
  routeParams?: Record<string, string | number>
  modo?: BoardMode
  tecnicos?: { id: number; name: string }[]
  resumen?: { pendientes: Figure; por_pagar: Figure }
  filters?: Partial<ReportFilters>
  /** The report that a link points out. */
  destacada?: ExpenseReportRecord | null
}

/** Where supervisors judge and pay what technicians spent on the way. */
export default function ExpenseApprovalBoard({
  routePrefix,
  routeParams = {},
  modo = 'qpl',
  tecnicos = [],
  resumen,
  filters,
  destacada = null,
}: ExpenseApprovalBoardProps) {
  const addressOf = (operation: string, more: object = {}) =>
    route(`${routePrefix}.${operation}`, { ...routeParams, ...more })
  const reports = useReportList(addressOf('index'), { ...NO_FILTERS, ...filters })
  const rows = reports.list?.data ?? []
  const { selection, pending, unpaid, isWhole, chooseWhole } = useReportSelection(rows)
  const decisions = useReportDecisions(addressOf)
  const [shown, setShown] = useState(destacada)
  /** One report, or the chosen ones. */
  const [rejecting, setRejecting] = useState<ExpenseReportRecord | 'chosen' | null>(null)
  const [filtersOpen, setFiltersOpen] = useState(false)
  const { isMobile } = useDeviceDetection()
  const mayDecide = can(usePage<SharedPageProps>().props.auth?.user, 'aprobar rendiciones')
  const isFiltered = Object.values(reports.filters).some(value => value !== '')

  const refresh = () => {
    setShown(null)
    void reports.reload()
    router.reload({ only: ['resumen'] })
  }
  const decideOne = async (decision: Promise<boolean>) => {
    if (await decision) refresh()
  }
  const decideChosen = async (decision: Promise<boolean>) => {
    if (!(await decision)) return
    selection.clear()
    refresh()
  }

  const approveChosen = () => {
    if (pending.length === 0) return void appToast.error('No hay rendiciones pendientes seleccionadas')
    if (confirm(`¿Está seguro de aprobar ${pending.length} rendiciones?`)) {
      void decideChosen(decisions.approve(pending))
    }
  }
  const payChosen = () => {
    if (unpaid.length === 0) {
      return void appToast.error('No hay rendiciones aprobadas sin pagar seleccionadas')
    }
    if (confirm(`¿Está seguro de marcar como pagadas ${unpaid.length} rendiciones?`)) {
      void decideChosen(decisions.pay(unpaid))
    }
  }
  const rejectChosen = () => {
    if (pending.length === 0) return void appToast.error('No hay rendiciones pendientes seleccionadas')
    setRejecting('chosen')
  }
  const reject = async (reason: string) => {
    const isDone =
      rejecting === 'chosen'
        ? await decisions.rejectAll(pending, reason)
        : rejecting !== null && (await decisions.reject(rejecting.id, reason))
    if (!isDone) return false
    if (rejecting === 'chosen') selection.clear()
    refresh()
    return true
  }

  const chooseAll = async () => {
    const { pagado: _, ...query } = reports.filters
    type Ids = { pendientes: number[]; aprobadas_sin_pagar: number[] }
    try {
      const ids = await call<Ids>('GET', addressOf('ids-seleccionables'), { query })
      chooseWhole(ids.pendientes, ids.aprobadas_sin_pagar)
    } catch {
      appToast.error('Error al obtener todas las rendiciones')
    }
  }

  const decisionsFor = (report: ExpenseReportRecord, look: 'words' | 'icons') =>
    mayDecide && (
      <ReportDecisions
        waiting={waitsFor(report)}
        busy={decisions.isDeciding}
        look={look}
        onApprove={() => decideOne(decisions.approve([report.id]))}
        onReject={() => setRejecting(report)}
        onPay={() => decideOne(decisions.pay([report.id]))}
      />
    )

  const filterFields = (
    <ReportFilterFields filters={reports.filters} onChange={reports.filter} technicians={tecnicos} />
  )
  const clearFilters = isFiltered && (
    <Button variant="ghost" className="text-primary-ink" onClick={() => reports.filter(NO_FILTERS)}>
      Limpiar filtros
    </Button>
  )
  const chosen = selection.ids.length
  return (
    <AppLayout
      header={
        <PageHeader
          title="Rendiciones"
          badge={reports.list?.total}
          actions={
            isMobile
              ? [
                  {
                    label: 'Filtros',
                    icon: <Filter />,
                    onClick: () => setFiltersOpen(true),
                    variant: 'outline',
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title="Rendiciones" />
      {resumen && <Figures {...resumen} />}
      {isMobile ? (
        <Sheet
          open={filtersOpen}
          onOpenChange={setFiltersOpen}
          side="right"
          title="Filtros"
          footer={clearFilters}
        >
          <div className="flex flex-col gap-4">{filterFields}</div>
        </Sheet>
      ) : (
        <search aria-label="Filtros" className="flex flex-wrap items-end gap-4">
          {filterFields}
          {clearFilters}
        </search>
      )}
      {mayDecide && chosen > 0 && (
        <section aria-label="Selección" className="card flex flex-wrap items-center gap-2 px-4 py-2">
          <p className="mr-auto">
            <b>{chosen}</b> {chosen === 1 ? 'seleccionada' : 'seleccionadas'}
            {!isWhole && (
              <Button variant="ghost" className="text-primary-ink" onClick={chooseAll}>
                Seleccionar todas las que cumplen los filtros
              </Button>
            )}
          </p>
          <Button variant="ghost" onClick={selection.clear}>
            Quitar selección
          </Button>
          <Button variant="outline" disabled={decisions.isDeciding} onClick={payChosen}>
            <Banknote aria-hidden />
            Marcar pagadas ({unpaid.length})
          </Button>
          <Button variant="outline" disabled={decisions.isDeciding} onClick={rejectChosen}>
            <X aria-hidden />
            Rechazar ({pending.length})
          </Button>
          <Button variant="success" disabled={decisions.isDeciding} onClick={approveChosen}>
            <Check aria-hidden />
            Aprobar ({pending.length})
          </Button>
        </section>
      )}
      {reports.list ? (
        <DataTable
          label="Rendiciones"
          rows={rows}
          rowKey={report => report.id}
          loading={reports.loading}
          selection={mayDecide ? selection : undefined}
          canSelect={report => waitsFor(report) !== undefined}
          onOpen={setShown}
          columns={[
            ...reportColumns(modo),
            {
              key: 'acciones',
              header: '',
              align: 'end',
              cell: report => (
                <div className="flex justify-end gap-1.5">
                  {decisionsFor(report, isMobile ? 'words' : 'icons')}
                  <Button
                    size="icon"
                    variant="ghost"
                    aria-label="Ver rendición"
                    title="Ver"
                    onClick={() => setShown(report)}
                  >
                    <Eye aria-hidden />
                  </Button>
                </div>
              ),
            },
          ]}
          empty={
            <EmptyState title={isFiltered ? 'Ninguna rendición con estos filtros' : 'No hay rendiciones'} />
          }
        />
      ) : (
        <Loading />
      )}
      {reports.list && (reports.list.last_page ?? 1) > 1 && (
        <PagerBar from={reports.list.from} to={reports.list.to} total={reports.list.total}>
          <Button variant="ghost" disabled={reports.page <= 1} onClick={() => reports.goTo(reports.page - 1)}>
            Anterior
          </Button>
          <Button
            variant="ghost"
            disabled={reports.page >= (reports.list.last_page ?? 1)}
            onClick={() => reports.goTo(reports.page + 1)}
          >
            Siguiente
          </Button>
        </PagerBar>
      )}
      <ReportDetail
        report={shown}
        mode={modo}
        onClose={() => setShown(null)}
        actions={report => decisionsFor(report, 'words')}
      />
      <RejectDialog
        count={rejecting === 'chosen' ? pending.length : rejecting ? 1 : 0}
        busy={decisions.isDeciding}
        onClose={() => setRejecting(null)}
        onReject={reject}
      />
    </AppLayout>
  )
}

function Figures({ pendientes, por_pagar }: { pendientes: Figure; por_pagar: Figure }) {
  const figures: [string, Figure][] = [
    ['Por aprobar', pendientes],
    ['Por pagar', por_pagar],
  ]
  return (
    <dl className="grid grid-cols-2 gap-3 phone:flex">
      {figures.map(([name, { cantidad, monto }]) => (
        <div key={name} className="card px-4 py-3 phone:min-w-52">
          <dt className="text-muted-foreground">{name}</dt>
          <dd className="font-semibold text-lg tabular-nums">{formatPesos(monto)}</dd>
          <dd className="text-muted-foreground text-xs">
            {cantidad} {cantidad === 1 ? 'rendición' : 'rendiciones'}
          </dd>
        </div>
      ))}
    </dl>
  )
}
