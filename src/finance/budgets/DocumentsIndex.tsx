/*
 * Lists budgets or proformas with filters, and offers to view, edit, duplicate or delete each row.
 * `useServerList` takes the filters and the names of the props to fetch, and `useDeletion` takes
 * the documents and returns the list that is drawn. That list then goes through a deferred value,
 * so a long table does not hold up the first paint. `kind` supplies routes, words and states, and
 * `WAYS` adds how a new document of that kind comes about.
 */
import { Head, Link } from '@inertiajs/react'
import { Briefcase, Copy, Eye, FileText, Pencil, Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useDeferredValue } from 'react'
import { type CommercialDocument, type DocumentKind, isConverted } from '@/finance/budgets/documentKinds'
import { budgetApprovals } from '@/finance/model/budgets'
import { formatMontoDocumento } from '@/finance/model/money'
import { formatDay } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Button, ButtonLink } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The screen passes the same list twice over: its content as `documents` and its name as `prop`.
 */
type DocumentsIndexProps = {
  kind: DocumentKind
  /** The name of the list among the props. */
  prop: string
  /**
   * May be missing, in which case the list starts empty; whether the "No hay" text then appears
   * also depends on `list.loading`.
   */
  documents?: CommercialDocument[]
  filters: Filters
  subtitle: string
}

/** Budgets are born from a deal, proformas on their own. */
const WAYS: Record<string, { label: string; icon: ReactNode; route: string; empty: string; go: string }> = {
  presupuesto: {
    label: 'Crear desde Negocio',
    icon: <Briefcase />,
    route: 'crm.deals.index',
    empty: 'Los presupuestos se crean desde un negocio/deal en el módulo CRM.',
    go: 'Ir a Negocios',
  },
  proforma: {
    label: 'Nueva Proforma',
    icon: <Plus />,
    route: 'finanzas.proformas.create',
    empty: 'Una proforma aprobada se convierte en factura.',
    go: 'Nueva Proforma',
  },
}

/**
 * The parts that differ between kinds come from `kind`, `prop`, `subtitle` and `WAYS`, so a
 * further kind needs an entry in `WAYS` besides its own screen.
 */
export function DocumentsIndex({ kind, prop, documents = [], filters, subtitle }: DocumentsIndexProps) {
  // Unlike the index address below, these routes need the id of a row: `at('edit', 7)` is the edit
  // route of document 7.
  const at = (name: string, id: number) => route(`${kind.routes}.${name}`, id)
  // `only` names the document list and the filters, so the two stay in step when the filters
  // change. `prop` must therefore be exactly the name under which the page receives its documents.
  const list = useServerList(route(`${kind.routes}.index`), filters, { only: [prop, 'filters'], wait: 400 })
  // Shared by all rows: while one document is being duplicated, the copy buttons of the others are
  // disabled too, which keeps a second click from making another copy.
  const { busy, run } = useBusy()
  // Without this permission the list can be read and filtered, but the header action and the edit,
  // duplicate and delete buttons are gone.
  const mayWrite = can(useUser(), 'gestionar presupuestos')
  // From here on the page reads `shown` instead of `documents`, so the table and the empty message
  // both follow the list as the deletion hook returns it.
  const { list: shown, remove } = useDeletion(
    { data: documents },
    {
      address: id => at('destroy', id),
      question: () => `¿Eliminar ${kind.name}?`,
      description: (_: CommercialDocument) =>
        `Esta acción no se puede deshacer. ${kind.name === 'proforma' ? 'La proforma será eliminada' : 'El presupuesto será eliminado'} permanentemente.`,
      // Names the document by its number, so that several deletions can be told apart.
      queuedAs: ({ numero }: CommercialDocument) => ({ title: `Eliminar ${numero}` }),
    },
  )
  // All documents come at once: those below the window are drawn when it has been painted.
  const rows = useDeferredValue(shown.data, shown.data.slice(0, 50))
  // The `!` rests on a rule the types do not check: each `kind.name` must be a key of `WAYS`. With
  // another name `way` would be undefined and reading a field of it would throw.
  const way = WAYS[kind.name]!
  // Simply adds an s, so the title has to be a word that forms its plural that way, as "Proforma"
  // does.
  const plural = `${kind.title}s`
  // Built anew on each render, because the cells close over `busy` and `mayWrite`; kept from an
  // earlier render, they would show buttons in an outdated state.
  const columns: Column<CommercialDocument>[] = [
    {
      key: 'numero',
      header: 'Número',
      phone: 'title',
      width: '6rem',
      cell: ({ id, numero }) => (
        <Link href={at('show', id)} className="font-mono text-primary-ink hover:underline">
          {numero}
        </Link>
      ),
    },
    {
      key: 'titulo',
      header: 'Título',
      // Long titles are cut at a fixed width, and the `title` attribute keeps the full text within
      // reach.
      cell: ({ titulo }) => (
        <span className="block max-w-[200px] truncate" title={titulo}>
          {titulo}
        </span>
      ),
    },
    { key: 'empresa', header: 'Empresa', cell: ({ crm_empresa }) => crm_empresa?.nombre_empresa ?? '-' },
    {
      key: 'fecha',
      header: 'Fecha',
      width: '7rem',
      cell: ({ fecha_emision }) => formatDay(fecha_emision, '-'),
    },
    {
      key: 'total',
      header: 'Total',
      align: 'end',
      width: '7.25rem',
      // Each row is formatted in its own currency, as one list can hold documents in several.
      cell: ({ total, moneda }) => (
        <span className="whitespace-nowrap tabular-nums">{formatMontoDocumento(total, moneda)}</span>
      ),
    },
    {
      key: 'estado',
      header: 'Estado',
      width: '7.75rem',
      phone: 'corner',
      // The states belong to the kind, whereas the approval column uses one set for budgets and
      // proformas alike.
      cell: ({ estado }) => <StatusBadge of={kind.states} value={estado} />,
    },
    {
      key: 'aprobacion',
      header: 'Aprobación',
      width: '7.75rem',
      cell: ({ estado_aprobacion }) => <StatusBadge of={budgetApprovals} value={estado_aprobacion} />,
    },
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      width: '10rem',
      // Viewing is open to everyone who sees the list. Editing and deleting need the permission
      // and a document that is not converted; duplicating needs the permission only, since it
      // leaves the original as it is.
      cell: document => (
        <span className="flex justify-end">
          <ButtonLink
            variant="ghost"
            size="icon"
            title="Ver"
            aria-label={`Ver ${document.numero}`}
            href={at('show', document.id)}
          >
            <Eye />
          </ButtonLink>
          {mayWrite && !isConverted(document) && (
            <ButtonLink
              variant="ghost"
              size="icon"
              title="Editar"
              aria-label={`Editar ${document.numero}`}
              href={at('edit', document.id)}
            >
              <Pencil />
            </ButtonLink>
          )}
          {mayWrite && (
            <Button
              variant="ghost"
              size="icon"
              title="Duplicar"
              aria-label={`Duplicar ${document.numero}`}
              disabled={busy}
              onClick={() => void run(() => write('POST', at('duplicar', document.id)))}
            >
              <Copy />
            </Button>
          )}
          {mayWrite && !isConverted(document) && (
            <Button
              variant="ghost"
              size="icon"
              title="Eliminar"
              aria-label={`Eliminar ${document.numero}`}
              className="text-error-ink"
              onClick={() => remove(document)}
            >
              <Trash2 />
            </Button>
          )}
        </span>
      ),
    },
  ]
  // Emptiness is judged by `shown.data` and not by the deferred `rows`, which can lag behind it.
  // While loading, the table stays, so "No hay" does not flash up before the answer is there. With
  // filters set, the text blames the filters and the create button is left out. The table gets
  // `empty={null}` because the empty case is drawn here.
  return (
    <AppLayout
      header={
        <PageHeader
          title={plural}
          subtitle={subtitle}
          icon={<FileText />}
          actions={mayWrite ? [{ label: way.label, icon: way.icon, href: route(way.route) }] : []}
        />
      }
    >
      <Head title={plural} />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por número, título o empresa..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={kind.states.options} />
        <SelectFilter list={list} name="estado_aprobacion" all="Todas" options={budgetApprovals.options} />
      </ListFilters>
      {shown.data.length === 0 && !list.loading ? (
        <div className="card flex flex-col items-center gap-3 py-12 text-center">
          <FileText className="size-12 text-muted-foreground" aria-hidden />
          <p className="font-semibold">No hay {kind.name}s</p>
          <p className="text-muted-foreground">
            {list.isFiltered ? `No se encontraron ${kind.name}s con los filtros aplicados.` : way.empty}
          </p>
          {mayWrite && !list.isFiltered && (
            <ButtonLink href={route(way.route)}>
              {way.icon} {way.go}
            </ButtonLink>
          )}
        </div>
      ) : (
        <DataTable
          label={plural}
          rows={rows}
          rowKey={({ id }) => id}
          columns={columns}
          loading={list.loading}
          empty={null}
        />
      )}
    </AppLayout>
  )
}
