/*
 * Lets a user settle bank movements against the books: generate an entry for one, tie it to an
 * existing entry, or ignore it, singly or several at once. The server sends the movements of one
 * page, with suggestions and candidates keyed by movement id. A row's actions either set `opened`,
 * which mounts one of the two dialogs, or call ignore, which the bar for chosen rows uses too.
 * Only a pending movement without a waiting step can be ticked. After an ignore is recorded, the
 * props that depend on the movements are loaded again.
 */
import { Head, router } from '@inertiajs/react'
import { Ban, Scale, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { movementColumns } from '@/accounting/banks/movementColumns'
import type { AccountOption } from '@/accounting/model/accounts'
import { type BankConnectionRecord, type BankMovementRecord, movementStates } from '@/accounting/model/banks'
import type { AccountingJournalRecord } from '@/accounting/model/journals'
import type { EntryCandidate, ReconciliationSuggestion } from '@/accounting/model/reconciliation'
import { GenerateEntryDialog } from '@/accounting/reconciliation/GenerateEntryDialog'
import { LinkEntryDialog } from '@/accounting/reconciliation/LinkEntryDialog'
import { MovementActions, type Opened } from '@/accounting/reconciliation/MovementActions'
import { StepWaits, useWaitingSteps } from '@/accounting/useWaitingSteps'
import type { Rated } from '@/finance/model/confirmRate'
import type { PaginatedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useSelection } from '@/lib/useSelection'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { ChosenRows } from '@/shell/lists/ChosenRows'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { LeftOutRows } from '@/shell/lists/LeftOutRows'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type BulkReply, useLeftOut } from '@/shell/lists/useLeftOut'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

export type ReconciliationProps = {
  movimientos: PaginatedData<BankMovementRecord>
  /** By the movement's id. */
  sugerencias: Record<number, ReconciliationSuggestion>
  /**
   * Keyed by the movement's id too. A movement without an entry here gets an empty list in the
   * dialog for linking.
   */
  candidatos: Record<number, EntryCandidate[]>
  conexiones: Pick<BankConnectionRecord, 'id' | 'alias' | 'proveedor_nombre'>[]
  diarios: AccountingJournalRecord[]
  cuentas: AccountOption[]
  /** With what each was worth last. */
  monedas?: Rated[]
  /** What keeps movements from being booked. */
  aviso?: string | null
  filters: Filters
}

/**
 * The props that change with the filters or with a settled movement. Both the filters and the
 * reload after an ignore use this list, so a new prop that depends on the movements belongs in it.
 * Accounts, journals and currencies are left out because they stay the same meanwhile.
 */
const SHOWN = ['movimientos', 'sugerencias', 'candidatos', 'filters']

export default function Conciliacion(props: ReconciliationProps) {
  // Several people work through the same movements.
  useTenantEntityRealtime('MovimientoBancario', useTenantId())
  const { movimientos, sugerencias, candidatos, conexiones, diarios, cuentas, monedas, aviso, filters } =
    props
  const list = useServerList(route('contabilidad.bancos.conciliacion'), filters, { only: SHOWN })
  // Without this permission the way back to the banks is not offered; the rest of the page does
  // not depend on it.
  const maySeeBanks = can(useUser(), 'ver bancos contables')
  const selection = useSelection()
  const { busy, run } = useBusy()
  // Holds the movement along with the kind of dialog, so at most one dialog is open. The
  // movement's id is the dialog's key: another movement mounts a new dialog instead of taking over
  // what was typed for the last.
  const [opened, setOpened] = useState<Opened | null>(null)
  // Works together with the selection: settle, called after an ignore, tells whether the ticks may
  // be cleared, and rows holds what is then listed above the table.
  const leftOut = useLeftOut('movimientos bancarios', selection)
  const waiting = useWaitingSteps(route('contabilidad.bancos.conciliacion'))
  // One test for both the tick boxes and the chosen rows, so the count in the bar matches what is
  // sent. With 4, 5 and 6 ticked and 5 reconciled by somebody else, a refresh leaves 4 and 6
  // chosen.
  const isOpen = (movement: BankMovementRecord) => isPending(movement) && !waiting.has(movement.id)
  // What a colleague has settled meanwhile is no longer chosen.
  const chosen = movimientos.data.filter(movement => isOpen(movement) && selection.has(movement.id))

  // Stays the same function, so that a tick draws one row and not all of them.
  const [ignore] = useState(() => async (ids: number[]) => {
    // This function is made at the first render and keeps what it saw then. The ids therefore come
    // in as an argument; reading `chosen` in here would give the rows of that first render.
    const url = route('contabilidad.bancos.conciliacion.ignorar')
    const outcome = await writeJson<BulkReply>('POST', url, { ids })
    // Ticks are removed only if settle agrees, and only for the ids that were sent, so rows ticked
    // in the meantime stay chosen.
    if (leftOut.settle(ids, outcome)) selection.setAll(ids, false)
    // Only a recorded outcome fetches the movements anew. After any other one the rows stay as
    // they are, for nothing is known to have changed on the server.
    if (outcome.kind === 'recorded') router.reload({ only: SHOWN })
  })

  // Built at every render, because the last two columns read the current suggestions and waiting
  // steps. The columns before them come from movementColumns.
  const columns: Column<BankMovementRecord>[] = [
    ...movementColumns,
    {
      key: 'sugerencia',
      header: 'Sugerencia',
      width: '7rem',
      // Most lookups may miss: without a suggestion the result is undefined, and the cell stays
      // empty.
      cell: ({ id }) => sugerencias[id] && <Suggestion of={sugerencias[id]} />,
    },
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      width: '8.5rem',
      phone: 'foot',
      align: 'end',
      // A movement whose step is still waiting shows that instead of its actions, so no second
      // step can be started for it from this row.
      cell: movement =>
        waiting.has(movement.id) ? (
          <StepWaits />
        ) : (
          <MovementActions movement={movement} onOpen={setOpened} onIgnore={ignore} />
        ),
    },
  ]

  return (
    <AppLayout
      header={
        <PageHeader
          title="Conciliación Bancaria"
          subtitle="Movimientos del banco con sus asientos"
          icon={<Scale />}
          badge={movimientos.meta.total}
          actions={maySeeBanks ? [backAction(route('contabilidad.bancos.index'), 'Bancos')] : []}
        />
      }
    >
      <Head title="Conciliación Bancaria" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar movimiento..." />
        <SelectFilter
          list={list}
          name="conexion_id"
          all="Todas las cuentas"
          options={conexiones.map(({ id, alias, proveedor_nombre }) => ({
            value: id,
            label: alias || proveedor_nombre,
          }))}
        />
        <SelectFilter
          list={list}
          name="estado_conciliacion"
          all="Todos los estados"
          options={movementStates.options}
        />
        <DaysFilter list={list} names={['fecha_desde', 'fecha_hasta']} label="Fecha" />
      </ListFilters>
      {aviso && <Alert tone="warning">{aviso}</Alert>}
      {leftOut.rows.length > 0 && (
        <div className="card p-4 pb-2">
          <LeftOutRows rows={leftOut.rows} onClose={leftOut.forget} />
        </div>
      )}
      <DataTable
        label="Movimientos"
        rows={movimientos.data}
        rowKey={({ id }) => id}
        columns={columns}
        selection={selection}
        canSelect={isOpen}
        loading={list.loading}
        empty={
          <EmptyState
            icon={Scale}
            title={list.isFiltered ? 'Ningún movimiento coincide' : 'No hay movimientos por conciliar'}
          />
        }
      />
      <Pagination data={movimientos} />
      <ChosenRows
        count={chosen.length}
        words={['movimiento seleccionado', 'movimientos seleccionados']}
        onClear={selection.clear}
      >
        <Button
          variant="outline"
          disabled={busy}
          onClick={() => run(() => ignore(chosen.map(({ id }) => id)))}
        >
          <Ban /> Ignorar
        </Button>
      </ChosenRows>
      {opened?.kind === 'generate' && (
        <GenerateEntryDialog
          key={opened.movement.id}
          movement={opened.movement}
          journals={diarios}
          accounts={cuentas}
          currencies={monedas}
          onClose={() => setOpened(null)}
        />
      )}
      {opened?.kind === 'link' && (
        <LinkEntryDialog
          key={opened.movement.id}
          movement={opened.movement}
          candidates={candidatos[opened.movement.id] ?? []}
          onClose={() => setOpened(null)}
        />
      )}
    </AppLayout>
  )
}

/**
 * Any state other than this exact word counts as settled, also one that the type does not list.
 */
const isPending = ({ estado_conciliacion }: BankMovementRecord) => estado_conciliacion === 'pendiente'

/**
 * The confidence is a fraction of 1 and is shown in whole percent: 0.874 becomes 87%. The number
 * of the suggested entry stands below it.
 */
const Suggestion = ({ of: { confianza, asiento_numero } }: { of: ReconciliationSuggestion }) => (
  <span className="inline-flex flex-col items-start gap-0.5">
    <Badge tone="warning" icon={<Sparkles />}>
      {Math.round(confianza * 100)}%
    </Badge>
    <span className="font-mono text-muted-foreground text-xs">{asiento_numero}</span>
  </span>
)
