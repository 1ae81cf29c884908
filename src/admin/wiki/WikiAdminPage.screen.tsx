/*
 * Draws the wiki's administration as three tabs, one list at a time, from lists that arrive as
 * props. `kind` chooses the visible list and what the add button creates, while the single
 * `edited` value chooses the open form, so two forms never stand side by side. The add button and
 * the rows' edit actions set `edited`; closing a form clears it. Deleting asks first and then goes
 * through `write`. The lists aren't copied into state here, so a row changes or disappears once
 * new props arrive.
 */
import { Head } from '@inertiajs/react'
import { LibraryBig, Plus } from 'lucide-react'
import { useState } from 'react'
import type { ChangelogEntry, WikiArticle, WikiCategory } from '@/admin/model/wiki'
import { PublishedState } from '@/admin/wiki/PublishedState'
import { formatDay } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { editAndDeleteColumn } from '@/shell/lists/editAndDeleteColumn'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import type { Filters } from '@/shell/lists/useServerList'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { onDemand } from '@/ui/onDemand'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { TabList } from '@/ui/Tabs'

// The first list doesn't wait for the others, nor for what is opened from them.
const ArticleTable = onDemand(
  () => import('@/admin/wiki/ArticleTable').then(file => file.ArticleTable),
  () => <PlaceholderRows />,
)
const ModalArticulo = onDemand(() => import('@/admin/wiki/ModalArticulo').then(file => file.ModalArticulo))
const ModalCategoria = onDemand(() => import('@/admin/wiki/ModalCategoria').then(file => file.ModalCategoria))
const ModalChangelog = onDemand(() => import('@/admin/wiki/ModalChangelog').then(file => file.ModalChangelog))

/**
 * Any prop may be missing: the two plain lists fall back to empty arrays and `filters` to an empty
 * object, while `articulos` stays undefined and is passed on to its table like that.
 */
type WikiAdminPageProps = {
  categorias?: WikiCategory[]
  /** Without their texts. */
  articulos?: LinkedData<WikiArticle>
  filters?: Filters
  changelogs?: ChangelogEntry[]
}
/**
 * `kind` fixes the type of `record`, so testing it in the markup is enough to hand each form the
 * right record. Two nulls must be kept apart: a null `record` means a new entry, while a null
 * `edited` means that no form is open.
 */
type Edited =
  | { kind: 'categorias'; record: WikiCategory | null }
  | { kind: 'articulos'; record: WikiArticle | null }
  | { kind: 'changelogs'; record: ChangelogEntry | null }
type Kind = Edited['kind']

/**
 * Typed over every `Kind`, so a kind added to `Edited` won't compile until it has its label here.
 */
const NEW: Record<Kind, string> = {
  categorias: 'Nueva Categoría',
  articulos: 'Nuevo Artículo',
  changelogs: 'Nuevo Changelog',
}

/** Everything that the wiki's readers see, to be written and put in order. */
export default function WikiAdminPage({
  categorias = [],
  articulos,
  changelogs = [],
  filters = {},
}: WikiAdminPageProps) {
  // The values are the kinds themselves, so the chosen tab can index `NEW` and open a form without
  // translation. Categories and versions are counted from their arrays, articles from the `total`
  // that comes with them: a total of 40 reads "Artículos (40)" however many rows are at hand, and
  // 0 stands there while `articulos` is missing.
  const tabs: { value: Kind; label: string }[] = [
    { value: 'categorias', label: `Categorías (${categorias.length})` },
    { value: 'articulos', label: `Artículos (${articulos?.total ?? 0})` },
    { value: 'changelogs', label: `Changelog (${changelogs.length})` },
  ]
  const [kind, setKind] = useTabInAddress(tabs)
  const [edited, setEdited] = useState<Edited | null>(null)

  // Nothing is sent until the question is answered, and a refusal ends here with nothing changed.
  // The question names the category and warns that its articles go too.
  const removeCategory = async ({ id, nombre }: WikiCategory) => {
    const isSure = await ask({
      title: '¿Eliminar categoría?',
      description: `¿Estás seguro de eliminar la categoría "${nombre}"? Esto eliminará también todos sus artículos.`,
      variant: 'destructive',
    })
    if (!isSure) return
    const words = { success: 'Categoría eliminada', failed: 'Error al eliminar categoría' }
    await write('DELETE', route('wiki.categorias.destroy', id), {}, words)
  }
  const removeVersion = async ({ id, version }: ChangelogEntry) => {
    const question = { title: `¿Eliminar la versión ${version}?`, variant: 'destructive' } as const
    if (!(await ask(question))) return
    const words = { success: 'Changelog eliminado', failed: 'Error al eliminar changelog' }
    await write('DELETE', route('wiki.changelogs.destroy', id), {}, words)
  }
  // `PublishedState` can serve as a cell as it stands: the row is its argument, and it reads
  // nothing but `activo`.
  const categoryColumns: Column<WikiCategory>[] = [
    { key: 'orden', header: 'Orden', width: '5rem', phone: 'line', cell: ({ orden }) => orden },
    {
      key: 'nombre',
      header: 'Categoría',
      phone: 'title',
      cell: ({ icono, nombre, descripcion }) => (
        <span>
          <b>
            {icono} {nombre}
          </b>
          <span className="block text-muted-foreground text-sm">{descripcion}</span>
        </span>
      ),
    },
    {
      key: 'articulos',
      header: 'Artículos',
      align: 'end',
      width: '7rem',
      // The count comes with the category, not from the articles given to this page, so it doesn't
      // depend on their filters.
      cell: ({ articulos_count }) => articulos_count,
    },
    { key: 'estado', header: 'Estado', width: '9rem', cell: PublishedState },
    editAndDeleteColumn({
      of: ({ nombre }) => nombre,
      // Kind and record are set in one step, so a form never meets a record of another kind.
      onEdit: record => setEdited({ kind: 'categorias', record }),
      onDelete: removeCategory,
    }),
  ]
  const versionColumns: Column<ChangelogEntry>[] = [
    {
      key: 'version',
      header: 'Versión',
      phone: 'title',
      width: '8rem',
      cell: ({ version }) => <b>{version}</b>,
    },
    { key: 'titulo', header: 'Título', cell: ({ titulo }) => titulo || '—' },
    { key: 'fecha', header: 'Fecha', width: '8rem', cell: ({ fecha }) => formatDay(fecha) },
    {
      key: 'cambios',
      header: 'Cambios',
      align: 'end',
      width: '7rem',
      // A version without a list of changes counts as 0.
      cell: ({ cambios }) => cambios?.length ?? 0,
    },
    { key: 'estado', header: 'Estado', width: '9rem', cell: PublishedState },
    editAndDeleteColumn({
      of: ({ version }) => `la versión ${version}`,
      onEdit: record => setEdited({ kind: 'changelogs', record }),
      onDelete: removeVersion,
    }),
  ]
  // Shared by all three forms. Clearing `edited` unmounts the open one, so what was typed in its
  // own state doesn't carry over to the next opening. The forms are also keyed by record id, or
  // 'new', which makes a different record start a fresh form.
  const close = () => setEdited(null)
  return (
    <AppLayout
      header={
        <PageHeader
          title="Administrar Wiki"
          subtitle="Categorías, artículos y versiones"
          icon={<LibraryBig />}
          actions={[
            backAction(route('wiki.index'), 'Volver a Wiki'),
            {
              label: NEW[kind],
              icon: <Plus />,
              // On the articles tab this sets `{ kind: 'articulos', record: null }`, which opens
              // the article form empty. It compiles for whichever kind is chosen because each
              // member of `Edited` accepts a null record.
              onClick: () => setEdited({ kind, record: null }),
            },
          ]}
        />
      }
    >
      <Head title="Administrar Wiki" />
      <TabList value={kind} onChange={setKind} className="border-border border-b" items={tabs} />
      {kind === 'categorias' && (
        <DataTable
          label="Categorías"
          rows={categorias}
          rowKey={({ id }) => id}
          columns={categoryColumns}
          empty={<EmptyState icon={LibraryBig} title="No hay categorías" />}
        />
      )}
      {kind === 'articulos' && (
        <ArticleTable
          articulos={articulos}
          categorias={categorias}
          filters={filters}
          onEdit={record => setEdited({ kind: 'articulos', record })}
        />
      )}
      {kind === 'changelogs' && (
        <DataTable
          label="Versiones"
          rows={changelogs}
          rowKey={({ id }) => id}
          columns={versionColumns}
          empty={<EmptyState icon={LibraryBig} title="No hay versiones" />}
        />
      )}
      {edited?.kind === 'categorias' && (
        <ModalCategoria key={edited.record?.id ?? 'new'} categoria={edited.record} onClose={close} />
      )}
      {edited?.kind === 'articulos' && (
        <ModalArticulo
          key={edited.record?.id ?? 'new'}
          articulo={edited.record}
          categorias={categorias}
          onClose={close}
        />
      )}
      {edited?.kind === 'changelogs' && (
        <ModalChangelog key={edited.record?.id ?? 'new'} changelog={edited.record} onClose={close} />
      )}
    </AppLayout>
  )
}
