/*
 * Shows a page of invoices with its filters, and starts from a row's menu what may be done with
 * that invoice. The page the server sends goes through useLastList, which keeps a copy for opening
 * without a connection, and from there to the table and the pagination. A menu item that isn't a
 * link sets either `asked`, which Question turns into a confirmation and a write, or `opened`,
 * which brings up a form for paying or reverting. Both hold the row as it was at the click. What a
 * menu offers follows the row's own flags, not its states.
 */
import { Head, Link } from '@inertiajs/react'
import { Ban, CircleCheck, Eye, FileText, FileUp, Pencil, Plus, Trash2, Undo2, Wallet } from 'lucide-react'
import { useEffect, useState } from 'react'
import { AwaitingMe } from '@/finance/approvals/AwaitingMe'
import { ImportInvoicesDialog } from '@/finance/imports/ImportInvoicesDialog'
import { ModalConfirmacion } from '@/finance/invoices/ModalConfirmacion'
import { ModalRetenciones } from '@/finance/invoices/ModalRetenciones'
import { ModalRevertirPago } from '@/finance/invoices/ModalRevertirPago'
import { RefusedInvoices } from '@/finance/invoices/RefusedInvoices'
import { dueDay } from '@/finance/model/dueDay'
import { approvalStates, collectionStates, type Invoice, taxDocumentStates } from '@/finance/model/invoices'
import { formatMonto } from '@/finance/model/money'
import { decidedAmount, type HomeWorth } from '@/finance/model/rates'
import { dateAs } from '@/lib/dates'
import { counted, formatDay } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { readOwn, writeOwn } from '@/lib/storage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { isDone } from '@/shell/forms/judgedWrite'
import { write } from '@/shell/forms/write'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { StatusBadge } from '@/ui/StatusBadge'

/** With what its reader may do with it. */
export type InvoiceRow = Invoice & {
  /**
   * May be missing or empty; the first column then shows `contacto` in its place.
   */
  cliente?: string | null
  /** In local currency, what is still to be collected. */
  pendiente: number
  /** Paid before a note took it off. */
  a_favor?: number
  /** The currency of `pendiente` and of payments. */
  moneda_cobro: string
  /** In the company's own currency, where that is another one. */
  equivale?: HomeWorth | null
  /**
   * Brings up both Aprobar and Rechazar: refusing has no flag of its own.
   */
  canApprove: boolean
  canEdit: boolean
  /**
   * Brings up both ways to collect: Registrar pago, which opens a form, and Marcar como cobrada,
   * which asks about the whole of `pendiente` at once.
   */
  canMarkPaid: boolean
  canRevert: boolean
  canDelete: boolean
}

/**
 * `facturaciones` may be absent, and useLastList decides what is shown then. `monedas` is not used
 * by the list itself but handed on to the payment form.
 */
type InvoicesIndexProps = {
  facturaciones?: PaginatedData<InvoiceRow>
  filters: Filters
  paises: { id: number; nombre_pais: string }[]
  monedas: { codigo: string; simbolo: string }[]
  canCreate?: boolean
  /** How many wait for the reader's own approval. */
  por_aprobar?: number
  /** In which something was invoiced: "2027-01". */
  meses?: string[]
}

/**
 * Writing and reading in useLastList must share this key. Under another name, the copies already
 * stored would no longer be found.
 */
const CACHE = 'facturaciones_cache'

/**
 * Stands outside the component, so the table gets the same array at each render. The cells work
 * from the row alone and need nothing from the page's state.
 */
const COLUMNS: Column<InvoiceRow>[] = [
  {
    key: 'numero_factura',
    header: 'Factura',
    sortable: true,
    phone: 'title',
    // With `||` an empty `cliente` gives way to `contacto` too, which `??` would not do.
    cell: ({ numero_factura, cliente, contacto }) => (
      <TwoLines first={numero_factura} second={cliente || contacto} />
    ),
  },
  {
    key: 'fecha_emision',
    header: 'Emisión',
    sortable: true,
    width: '7rem',
    cell: ({ fecha_emision }) => formatDay(fecha_emision),
  },
  {
    key: 'fecha_vencimiento',
    header: 'Vence',
    sortable: true,
    width: '7rem',
    // Takes the whole row, since dueDay works from the invoice and not from a single date.
    cell: invoice => formatDay(dueDay(invoice)),
  },
  {
    key: 'total',
    header: 'Total',
    sortable: true,
    align: 'end',
    width: '10rem',
    // The total is in the invoice's own `moneda`, while `pendiente` is in `moneda_cobro`: the two
    // can't be compared or subtracted as they stand. The classes keep currency and number on one
    // line and the digits equally wide, so that amounts line up.
    cell: ({ total, moneda }) => (
      <span className="whitespace-nowrap tabular-nums">{formatMonto(total, moneda)}</span>
    ),
  },
  {
    key: 'estado_aprobacion',
    header: 'Aprobación',
    sortable: true,
    width: '9rem',
    cell: ({ estado_aprobacion }) => <StatusBadge of={approvalStates} value={estado_aprobacion} />,
  },
  {
    key: 'estado_cobro',
    header: 'Cobro',
    sortable: true,
    width: '8rem',
    phone: 'corner',
    cell: ({ estado_cobro }) => <StatusBadge of={collectionStates} value={estado_cobro} />,
  },
]

/**
 * Has no entry for `collect`, the one question that may be asked without a connection. Another
 * action added to Asked needs a text here or an exception in `ask`, or the lookup there no longer
 * compiles.
 */
const WITHOUT_CONNECTION = {
  approve: 'No puedes aprobar facturas sin conexión a internet',
  reject: 'No puedes rechazar facturas sin conexión a internet',
  delete: 'No puedes eliminar facturas sin conexión a internet',
}

/**
 * Actions that a yes, or a yes with a reason, is enough for. Question looks up its texts and its
 * route by `what`, so a new one needs an entry in QUESTIONS and in ROUTES as well.
 */
type Asked = { what: 'approve' | 'reject' | 'collect' | 'delete'; invoice: InvoiceRow }
/**
 * Actions that need a form of their own. They skip `ask`, and so its check of the connection.
 */
type Opened = { what: 'pay' | 'revert'; invoice: InvoiceRow }

/**
 * `asked`, `opened` and `isImporting` are separate states, and closing a dialog clears just its
 * own. The dialogs for `asked` and `opened` are mounted while there is something to show, with a
 * key from the invoice, so another invoice never inherits the state of the one before.
 */
export default function InvoicesIndex(props: InvoicesIndexProps) {
  const { facturaciones, filters, paises, monedas, canCreate, por_aprobar, meses = [] } = props
  const { isOnline } = useOnlineStatus()
  // A prop that has to change along with the filters belongs in `only`; `paises`, `monedas`,
  // `meses` and `canCreate` are not named there.
  const list = useServerList(route('finanzas.facturaciones.index'), filters, {
    only: ['facturaciones', 'filters', 'por_aprobar'],
    wait: 500,
    silentOffline: true,
  })
  // From here on the page reads `shown`, not `facturaciones`. It may be undefined, hence the `?.`
  // and the empty array for the table's rows.
  const shown = useLastList(facturaciones, isOnline)
  const [asked, setAsked] = useState<Asked | null>(null)
  const [opened, setOpened] = useState<Opened | null>(null)
  const [isImporting, setImporting] = useState(false)
  // Counts the filters that have a value, for the badge beside them. The text search is not among
  // the names and doesn't count: with `estado_cobro` and `fecha` chosen and a word searched for,
  // the number is 2.
  const active = ['estado_aprobacion', 'estado_cobro', 'fecha', 'pais_id', 'fe_estado'].filter(
    list.value,
  ).length

  // Reads navigator.onLine at the click rather than `isOnline` from the last render, so a
  // connection lost a moment ago is noticed. Naming `collect` in the condition also narrows the
  // type: WITHOUT_CONNECTION has no such key. After the alert nothing is asked, and the state
  // stays as it was.
  const ask = (what: Asked['what'], invoice: InvoiceRow) => {
    if (!navigator.onLine && what !== 'collect') return alert(WITHOUT_CONNECTION[what])
    setAsked({ what, invoice })
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Facturación"
          subtitle="Facturas a clientes y sus cobros"
          icon={<FileText />}
          badge={shown?.meta.total}
          actions={
            canCreate
              ? [
                  {
                    label: 'Importar',
                    icon: <FileUp />,
                    onClick: () => setImporting(true),
                    variant: 'outline',
                  },
                  { label: 'Nueva Factura', icon: <Plus />, href: route('finanzas.facturaciones.create') },
                ]
              : []
          }
        />
      }
    >
      <Head title="Facturación" />
      <RefusedInvoices />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por número, cliente o RUT..." />
        <SelectFilter
          list={list}
          name="estado_aprobacion"
          all="Toda aprobación"
          options={approvalStates.options}
        />
        <SelectFilter list={list} name="estado_cobro" all="Todo cobro" options={collectionStates.options} />
        <SelectFilter list={list} name="fe_estado" all="Todo documento" options={taxDocumentStates.options} />
        <SelectFilter
          list={list}
          name="pais_id"
          all="Todos los países"
          options={paises.map(({ id, nombre_pais }) => ({ value: id, label: nombre_pais }))}
        />
        <SelectFilter
          list={list}
          name="fecha"
          all="Todos los meses"
          options={meses.map(month => ({ value: month, label: dateAs('mayo de 2025', `${month}-01`) }))}
        />
        <AwaitingMe list={list} count={por_aprobar} />
        {active > 0 && <Badge tone="primary">{counted(active, 'filtro')}</Badge>}
      </ListFilters>
      <DataTable
        label="Facturas"
        rows={shown?.data ?? []}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={({ id }) => route('finanzas.facturaciones.show', id)}
        actions={invoice => (
          <InvoiceActions invoice={invoice} onAsk={ask} onOpen={what => setOpened({ what, invoice })} />
        )}
        empty={
          <EmptyList
            icon={FileText}
            isFiltered={list.isFiltered}
            notFound="Ninguna factura coincide"
            none="Todavía no hay facturas"
            purpose="Una factura dice qué debe tu cliente, hasta que la marcas como cobrada."
          />
        }
      />
      <Pagination data={shown} />
      {asked && (
        <Question key={`${asked.what} ${asked.invoice.id}`} asked={asked} onClose={() => setAsked(null)} />
      )}
      {opened?.what === 'pay' && (
        <ModalRetenciones
          key={opened.invoice.id}
          factura={opened.invoice}
          ruta="finanzas.facturaciones.registrar-pago"
          monedas={monedas}
          onClose={() => setOpened(null)}
        />
      )}
      {opened?.what === 'revert' && (
        <ModalRevertirPago
          key={opened.invoice.id}
          show
          facturacion={opened.invoice}
          onClose={() => setOpened(null)}
        />
      )}
      <ImportInvoicesDialog open={isImporting} onClose={() => setImporting(false)} />
    </AppLayout>
  )
}

/** The list that came last, for whoever opens the page without a connection. */
function useLastList(sent: PaginatedData<InvoiceRow> | undefined, isOnline: boolean) {
  // Stores just what the server sent while online. What is stored is the page that came last, with
  // whatever filters it was asked for, not the whole list.
  useEffect(() => {
    if (isOnline && sent) writeOwn(CACHE, sent)
  }, [isOnline, sent])
  // A page that was sent wins, even offline. Without one, being online gives undefined, so an old
  // copy is never shown where a fresh one can still come; offline, the stored copy is read.
  return sent ?? (isOnline ? undefined : readOwn<PaginatedData<InvoiceRow>>(CACHE))
}

/**
 * `onOpen` takes no invoice, because the page has already bound the row to it; `onAsk` is the
 * page's own `ask`, the same function for all rows, and needs to be told.
 */
type InvoiceActionsProps = {
  invoice: InvoiceRow
  onAsk: (what: Asked['what'], invoice: InvoiceRow) => void
  onOpen: (what: Opened['what']) => void
}

/**
 * Ver is there for everyone, the rest hangs on the row's flags. Nothing is worked out again here,
 * so a change in who may do what belongs where the flags are set.
 */
function InvoiceActions({ invoice, onAsk, onOpen }: InvoiceActionsProps) {
  return (
    <>
      <MenuItem icon={<Eye />} render={<Link href={route('finanzas.facturaciones.show', invoice.id)} />}>
        Ver
      </MenuItem>
      {invoice.canEdit && (
        <MenuItem icon={<Pencil />} render={<Link href={route('finanzas.facturaciones.edit', invoice.id)} />}>
          Editar
        </MenuItem>
      )}
      {invoice.canApprove && (
        <>
          <MenuItem icon={<CircleCheck />} onClick={() => onAsk('approve', invoice)}>
            Aprobar
          </MenuItem>
          <MenuItem icon={<Ban />} onClick={() => onAsk('reject', invoice)}>
            Rechazar
          </MenuItem>
        </>
      )}
      {invoice.canMarkPaid && (
        <>
          <MenuItem icon={<Wallet />} onClick={() => onOpen('pay')}>
            Registrar pago
          </MenuItem>
          <MenuItem icon={<CircleCheck />} onClick={() => onAsk('collect', invoice)}>
            Marcar como cobrada
          </MenuItem>
        </>
      )}
      {invoice.canRevert && (
        <MenuItem icon={<Undo2 />} onClick={() => onOpen('revert')}>
          Revertir pago
        </MenuItem>
      )}
      {invoice.canDelete && (
        <MenuItem icon={<Trash2 />} destructive onClick={() => onAsk('delete', invoice)}>
          Eliminar
        </MenuItem>
      )}
    </>
  )
}

/**
 * Texts for ModalConfirmacion by action. `text` is a function throughout, even where the invoice
 * doesn't matter, so Question can call it without telling the cases apart. `confirm` serves twice:
 * on the button and in the title of a queued write. `as const` keeps `type` to its exact words.
 */
const QUESTIONS = {
  approve: {
    title: 'Aprobar factura',
    text: (invoice: InvoiceRow) =>
      `${decidedAmount(formatMonto(invoice.total, invoice.moneda), invoice)} La factura queda aprobada y se puede emitir y cobrar.`,
    confirm: 'Aprobar',
    type: 'success',
    failed: 'Error al aprobar la factura',
  },
  reject: {
    title: 'Rechazar factura',
    text: () => 'Quien la creó leerá el motivo.',
    confirm: 'Rechazar',
    type: 'danger',
    failed: 'Error al rechazar la factura',
  },
  collect: {
    title: 'Marcar como cobrada',
    // Names what is left, in the currency of payments, not the invoice's total: of 95000 CLP with
    // 55000 already paid, the question speaks of 40000.
    text: ({ pendiente, moneda_cobro }: InvoiceRow) =>
      `Se registra un pago por todo lo que falta: ${formatMonto(pendiente, moneda_cobro)}.`,
    confirm: 'Marcar como cobrada',
    type: 'success',
    failed: 'Error al marcar como cobrada',
  },
  delete: {
    title: 'Eliminar factura',
    text: () => 'Esta acción no se puede deshacer.',
    confirm: 'Eliminar',
    type: 'danger',
    failed: 'Error al eliminar la factura',
  },
} as const

/**
 * The last part of the route's name: `collect` becomes finanzas.facturaciones.marcar-cobrado. Its
 * keys must match those of Asked.
 */
const ROUTES = { approve: 'aprobar', reject: 'rechazar', collect: 'marcar-cobrado', delete: 'destroy' }

/**
 * Joins the texts, the route and the write of one action. It keeps no state itself; what is typed
 * lives in ModalConfirmacion.
 */
function Question({ asked: { what, invoice }, onClose }: { asked: Asked; onClose: () => void }) {
  const { title, text, confirm, type, failed } = QUESTIONS[what]
  return (
    <ModalConfirmacion
      isOpen
      onClose={onClose}
      title={`${title} ${invoice.numero_factura}`}
      message={text(invoice)}
      confirmText={confirm}
      type={type}
      requireInput={what === 'reject'}
      inputPlaceholder="Motivo del rechazo"
      onConfirm={async motivo => {
        // The body differs by action, and spreading `false` adds nothing. Refusing sends the
        // reason; approving sends `visto`, the `updated_at` of the row as it was clicked, which
        // tells the server which state of the invoice the reader had in view. Collecting and
        // deleting send an empty body.
        const outcome = await write(
          what === 'delete' ? 'DELETE' : 'POST',
          route(`finanzas.facturaciones.${ROUTES[what]}`, invoice.id),
          { ...(what === 'reject' && { motivo }), ...(what === 'approve' && { visto: invoice.updated_at }) },
          {
            failed,
            preserveScroll: true,
            queuedAs: { title: `${confirm} ${invoice.numero_factura}` },
            // The connection may have gone since the question.
            neverWaits: what !== 'collect',
          },
        )
        // ModalConfirmacion takes a normal return for success and would clear the reason and
        // close. Throwing is what keeps it open after a write that isn't done.
        if (!isDone(outcome)) throw new Error(failed)
      }}
    />
  )
}
