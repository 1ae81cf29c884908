/*
 * Brings together the list, filters, selection, detail and decisions of the expense report board.
 * Hooks own the list, the selection and the requests, while the screen keeps what is open: the
 * report in detail, the rejection in progress and the filter sheet. Decisions on one report and on
 * many run through the same settle function, which waits for the outcome, updates the selection
 * and reloads what has changed. Rejections take a detour, because the dialog has to collect a
 * reason before anything is sent. Without the right to decide, the same board shows neither
 * selection nor decision buttons.
 */
import { Head, router } from '@inertiajs/react'
import { Eye, Filter } from 'lucide-react'
import { useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { counted } from '@/lib/format'
import { call } from '@/lib/http'
import type { Selection } from '@/lib/useSelection'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { BulkDecisions } from '@/servicedesk/expenses/BulkDecisions'
import { ReportDecisions } from '@/servicedesk/expenses/ReportDecisions'
import { ReportDetail } from '@/servicedesk/expenses/ReportDetail'
import { ReportFigures, type ReportSummary } from '@/servicedesk/expenses/ReportFigures'
import { ReportFilterFields } from '@/servicedesk/expenses/ReportFilterFields'
import { type BoardMode, reportColumns } from '@/servicedesk/expenses/reportColumns'
import { type Decision, useReportDecisions } from '@/servicedesk/expenses/useReportDecisions'
import { NO_FILTERS, type ReportFilters, useReportList } from '@/servicedesk/expenses/useReportList'
import { useReportSelection, waitsFor } from '@/servicedesk/expenses/useReportSelection'
import { AppLayout } from '@/shell/AppLayout'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { EmptyList } from '@/shell/lists/EmptyList'
import { PagerBar } from '@/shell/lists/PagerBar'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import { PageHeader } from '@/shell/PageHeader'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { Button } from '@/ui/Button'
import { DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'
import { Sheet } from '@/ui/Sheet'
import { appToast } from '@/ui/toast'

type ExpenseApprovalBoardProps = {
  /** The family of routes whose reports these are, and what they need. */
  routePrefix: string
  /**
   * Put into each address that the board builds, so a route with parameters of its own works for
   * all operations alike.
   */
  routeParams?: Record<string, string | number>
  modo?: BoardMode
  tecnicos?: { id: number; name: string }[]
  resumen?: ReportSummary
  filters?: Partial<ReportFilters>
  /** The report that a link points out. */
  destacada?: ExpenseReportRecord | null
  /** Others only look. */
  puedeDecidir?: boolean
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
  puedeDecidir = true,
}: ExpenseApprovalBoardProps) {
  useNeverWaits()
  // Joins prefix and operation into a route name, so "index" under the prefix "gastos" becomes
  // "gastos.index". Values in more win over routeParams of the same name.
  const addressOf = (operation: string, more: object = {}) =>
    route(`${routePrefix}.${operation}`, { ...routeParams, ...more })
  // The filters from the page may be partial, so they are laid over NO_FILTERS to give each filter
  // a value.
  const reports = useReportList(addressOf('index'), { ...NO_FILTERS, ...filters })
  // Empty while the list has not loaded, so the selection hook can run on each render before there
  // is any data.
  const rows = reports.list?.data ?? []
  // The rows are those of the current page. To choose beyond it, chooseWhole has to be given the
  // ids of both groups, as chooseAll does with the server's answer.
  const { selection, pending, unpaid, isWhole, chooseWhole } = useReportSelection(rows)
  const decisions = useReportDecisions(addressOf)
  // destacada is only the starting value: the linked report is open on the first render, and a
  // later change of the prop does not open another one.
  const [shown, setShown] = useState(destacada)
  // The name contains the mode, as in "rendiciones qpl", which keeps the modes apart.
  const leftOut = useLeftOut(`rendiciones ${modo}`, selection)
  /** One report, or the chosen ones. */
  const [rejecting, setRejecting] = useState<ExpenseReportRecord | 'chosen' | null>(null)
  const [filtersOpen, setFiltersOpen] = useState(false)
  const { isMobile } = useDeviceDetection()
  // An empty string means that a filter is not set. The answer decides whether the clear button
  // appears and which text an empty list shows.
  const isFiltered = Object.values(reports.filters).some(value => value !== '')

  // The list and the summary come from different sources, so both have to be asked again. The
  // detail closes first, as it holds a copy of the report from before the decision.
  const refresh = () => {
    setShown(null)
    void reports.reload()
    // A partial Inertia reload that fetches the summary figures alone and leaves the other page
    // props as they are.
    router.reload({ only: ['resumen'] })
  }
  /** True when the server agreed. Others may have judged some of them meanwhile: those show as they now are. */
  const settle = async (ids: Selection['ids'], decision: Promise<Decision>): Promise<boolean> => {
    // The request is already under way here, because callers pass the promise that the decision
    // call returned.
    const outcome = await decision
    // ids are the reports to take out of the selection, which can be more than were sent. With 3
    // pending and 2 unpaid reports chosen, approving sends 3 ids, but all 5 are passed in here.
    if (leftOut.settle(ids.map(Number), outcome)) selection.setAll(ids, false)
    // A refusal reloads as well, since the board may be showing an outdated state. Other outcomes
    // leave the list and the open detail in place, so the decision can be tried again.
    if (outcome.kind === 'recorded' || outcome.kind === 'refused') refresh()
    return outcome.kind === 'recorded'
  }

  // Serves both kinds of rejection with one dialog. For "chosen" the pending ids are read on
  // submitting, so approved reports in the selection are not sent; otherwise only the one report
  // is. The result tells the dialog whether the rejection was recorded.
  const reject = async (reason: string) => {
    if (!rejecting) return false
    return rejecting === 'chosen'
      ? settle(selection.ids, decisions.rejectAll(pending, reason))
      : settle([rejecting.id], decisions.reject(rejecting.id, reason))
  }

  const chooseAll = async () => {
    // Takes pagado out of the query and keeps the other filters. The answer makes that distinction
    // itself, with pending and approved but unpaid ids in separate lists.
    const { pagado: _, ...query } = reports.filters
    type Ids = { pendientes: number[]; aprobadas_sin_pagar: number[] }
    try {
      const ids = await call<Ids>('GET', addressOf('ids-seleccionables'), { query })
      chooseWhole(ids.pendientes, ids.aprobadas_sin_pagar)
    } catch {
      // The selection is replaced only after a successful answer, so a failure here leaves the
      // current choice untouched.
      appToast.error('Error al obtener todas las rendiciones')
    }
  }

  // Used by both the table rows and the detail, so a report offers the same decisions in either
  // place. Without puedeDecidir it returns false, which React renders as nothing. Rejecting only
  // notes the report and thereby opens the reason dialog.
  const decisionsFor = (report: ExpenseReportRecord, look: 'words' | 'icons') =>
    puedeDecidir && (
      <ReportDecisions
        waiting={waitsFor(report)}
        busy={decisions.isDeciding}
        look={look}
        onApprove={() => settle([report.id], decisions.approve([report.id]))}
        onReject={() => setRejecting(report)}
        onPay={() => settle([report.id], decisions.pay([report.id]))}
      />
    )

  // Built once and placed in the sheet on a phone or in the search bar elsewhere, so both layouts
  // change the same filters.
  const filterFields = (
    <ReportFilterFields filters={reports.filters} onChange={reports.filter} technicians={tecnicos} />
  )
  // False while no filter is set, which leaves its place in the sheet's footer or the search bar
  // empty.
  const clearFilters = isFiltered && (
    <Button variant="ghost" className="text-primary-ink" onClick={() => reports.filter(NO_FILTERS)}>
      Limpiar filtros
    </Button>
  )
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
      {resumen && <ReportFigures {...resumen} />}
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
      {reports.list ? (
        <DataTable
          label="Rendiciones"
          rows={rows}
          rowKey={report => report.id}
          loading={reports.loading}
          selection={puedeDecidir ? selection : undefined}
          canSelect={report => waitsFor(report) !== undefined}
          onOpen={setShown}
          columns={[
            ...reportColumns(modo),
            {
              key: 'acciones',
              header: '',
              hasButtons: true,
              align: 'end',
              // On a phone the buttons carry words, elsewhere icons alone. The eye button is
              // outside decisionsFor, so people who may only look can still open a report.
              cell: report => (
                <div className="flex justify-end gap-1.5 max-xl:gap-1">
                  {decisionsFor(report, isMobile ? 'words' : 'icons')}
                  <Button
                    size="icon"
                    variant="ghost"
                    aria-label={`Ver rendición de ${report.usuario?.name ?? '-'}`}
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
            <EmptyList
              isFiltered={isFiltered}
              notFound="Ninguna rendición con estos filtros"
              none="No hay rendiciones"
              purpose="Aparecen aquí los gastos que los técnicos rinden por sus visitas."
            />
          }
        />
      ) : reports.loading ? (
        <Loading />
      ) : (
        <EmptyState
          title="No pudimos cargar las rendiciones"
          action={
            <Button variant="outline" onClick={reports.reload}>
              Reintentar
            </Button>
          }
        />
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
      {puedeDecidir && (
        <BulkDecisions
          pending={pending}
          unpaid={unpaid}
          busy={decisions.isDeciding}
          onChooseAll={isWhole ? undefined : chooseAll}
          onClear={selection.clear}
          leftOut={leftOut}
          onApprove={() => settle(selection.ids, decisions.approve(pending))}
          onReject={() => setRejecting('chosen')}
          onPay={() => settle(selection.ids, decisions.pay(unpaid))}
        />
      )}
      <ReportDetail
        report={shown}
        mode={modo}
        onClose={() => setShown(null)}
        actions={report => decisionsFor(report, 'words')}
      />
      <ReasonDialog
        open={rejecting !== null}
        onClose={() => setRejecting(null)}
        title={
          rejecting === 'chosen'
            ? `Rechazar ${counted(pending.length, 'rendición', 'rendiciones')}`
            : 'Rechazar rendición'
        }
        description="El técnico recibirá el motivo."
        label="Motivo del rechazo"
        of={rejecting === 'chosen' ? rejecting : rejecting?.id}
        missing="Debe indicar el motivo del rechazo"
        submitText="Rechazar"
        busyText="Rechazando..."
        busy={decisions.isDeciding}
        onSubmit={reject}
      />
    </AppLayout>
  )
}
