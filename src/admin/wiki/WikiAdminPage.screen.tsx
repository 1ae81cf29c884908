import { Head, router } from '@inertiajs/react'
import { LibraryBig, Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ChangelogEntry, WikiArticle, WikiCategory } from '@/admin/model/wiki'
import { formatDate, formatDay } from '@/lib/format'
import { call } from '@/lib/http'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { LinkPager } from '@/shell/lists/LinkPager'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { onDemand } from '@/ui/onDemand'
import { SearchBox } from '@/ui/SearchBox'
import { TabList } from '@/ui/Tabs'
import { appToast } from '@/ui/toast'

// The lists don't wait for what is opened from them.
const ModalArticulo = onDemand(() => import('@/admin/wiki/ModalArticulo').then(file => file.ModalArticulo))
const ModalCategoria = onDemand(() => import('@/admin/wiki/ModalCategoria').then(file => file.ModalCategoria))
const ModalChangelog = onDemand(() => import('@/admin/wiki/ModalChangelog').then(file => file.ModalChangelog))

type WikiAdminPageProps = {
  categorias?: WikiCategory[]
  /** Without their texts. */
  articulos?: LinkedData<WikiArticle>
  filters?: Filters
  changelogs?: ChangelogEntry[]
}
type Edited =
  | { kind: 'categorias'; record: WikiCategory | null }
  | { kind: 'articulos'; record: WikiArticle | null }
  | { kind: 'changelogs'; record: ChangelogEntry | null }
type Kind = Edited['kind']

const NEW: Record<Kind, string> = {
  categorias: 'Nueva Categoría',
  articulos: 'Nuevo Artículo',
  changelogs: 'Nuevo Changelog',
}

const State = ({ activo }: { activo?: boolean }) => (
  <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Publicado' : 'Oculto'}</Badge>
)

/** Everything that the wiki's readers see, to be written and put in order. */
export default function WikiAdminPage({
  categorias = [],
  articulos,
  changelogs = [],
  filters = {},
}: WikiAdminPageProps) {
  const list = useServerList(route('wiki.admin'), filters)
  const tabs: { value: Kind; label: string }[] = [
    { value: 'categorias', label: `Categorías (${categorias.length})` },
    { value: 'articulos', label: `Artículos (${articulos?.total ?? 0})` },
    { value: 'changelogs', label: `Changelog (${changelogs.length})` },
  ]
  const [kind, setKind] = useTabInAddress(tabs)
  const [edited, setEdited] = useState<Edited | null>(null)
  const asked = useRef(0)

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
  const removeArticle = async ({ id, titulo }: WikiArticle) => {
    const question = { title: `¿Eliminar el artículo "${titulo}"?`, variant: 'destructive' } as const
    if (!(await ask(question))) return
    const words = { success: 'Artículo eliminado', failed: 'Error al eliminar artículo' }
    await write('DELETE', route('wiki.articulos.destroy', id), {}, words)
  }
  const removeVersion = async ({ id, version }: ChangelogEntry) => {
    const question = { title: `¿Eliminar la versión ${version}?`, variant: 'destructive' } as const
    if (!(await ask(question))) return
    const words = { success: 'Changelog eliminado', failed: 'Error al eliminar changelog' }
    await write('DELETE', route('wiki.changelogs.destroy', id), {}, words)
  }
  const openArticle = async ({ id }: WikiArticle) => {
    const question = ++asked.current
    try {
      const record = await call<WikiArticle>('GET', route('wiki.articulos.leer', id))
      if (question !== asked.current) return
      setEdited({ kind: 'articulos', record })
      // The text is newer than the page: what others did before isn't done behind this editor's back.
      router.reload({ only: ['articulos'] })
    } catch {
      appToast.error('No se pudo abrir el artículo', 'Puede que alguien lo haya eliminado.')
    }
  }

  const categoryNames = new Map(categorias.map(({ id, nombre }) => [id, nombre]))

  const actions = <Row,>(
    name: (row: Row) => string,
    onEdit: (row: Row) => void,
    onRemove: (row: Row) => void,
  ): Column<Row> => ({
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    align: 'end',
    width: '7rem',
    phone: 'corner',
    cell: row => (
      <span className="flex justify-end">
        <EditAndDeleteIcons of={name(row)} edit={() => onEdit(row)} onDelete={() => onRemove(row)} />
      </span>
    ),
  })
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
      cell: ({ articulos_count }) => articulos_count,
    },
    { key: 'estado', header: 'Estado', width: '9rem', cell: State },
    actions<WikiCategory>(
      ({ nombre }) => nombre,
      record => setEdited({ kind: 'categorias', record }),
      category => void removeCategory(category),
    ),
  ]
  const articleColumns: Column<WikiArticle>[] = [
    {
      key: 'titulo',
      header: 'Título',
      phone: 'title',
      cell: ({ titulo }) => <b className="wrap-anywhere">{titulo}</b>,
    },
    {
      key: 'categoria',
      header: 'Categoría',
      width: '11rem',
      cell: ({ categoria_id }) => categoryNames.get(categoria_id!),
    },
    { key: 'vistas', header: 'Vistas', align: 'end', width: '5.5rem', cell: ({ vistas }) => vistas },
    {
      key: 'cambio',
      header: 'Actualizado',
      width: '8rem',
      cell: ({ updated_at }) => formatDate(updated_at),
    },
    {
      key: 'estado',
      header: 'Estado',
      width: '14.5rem',
      cell: ({ activo, destacado }) => (
        <span className="flex flex-wrap gap-1">
          <State activo={activo} />
          {destacado && <Badge tone="warning">Destacado</Badge>}
        </span>
      ),
    },
    actions<WikiArticle>(
      ({ titulo }) => titulo,
      article => void openArticle(article),
      article => void removeArticle(article),
    ),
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
      cell: ({ cambios }) => cambios?.length ?? 0,
    },
    { key: 'estado', header: 'Estado', width: '9rem', cell: State },
    actions<ChangelogEntry>(
      ({ version }) => `la versión ${version}`,
      record => setEdited({ kind: 'changelogs', record }),
      version => void removeVersion(version),
    ),
  ]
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
        <>
          <SearchBox
            value={list.value('search')}
            onChange={text => list.type('search', text)}
            placeholder="Buscar por título..."
            label="Buscar artículo"
          />
          <DataTable
            label="Artículos"
            rows={articulos?.data ?? []}
            loading={list.loading}
            rowKey={({ id }) => id}
            columns={articleColumns}
            empty={<EmptyState icon={LibraryBig} title="No hay artículos" />}
          />
          {articulos && <LinkPager data={articulos} />}
        </>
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
