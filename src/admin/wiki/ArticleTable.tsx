/*
 * Shows the wiki's articles in a searchable, paged table with edit and delete on every row. The
 * rows arrive as a prop already cut into pages, and the search text goes to `useServerList`, so
 * nothing is filtered here. Listed articles come without their text, so an edit first fetches the
 * whole article and only then hands it to `onEdit`. A delete asks for confirmation before it sends
 * anything.
 */
import { LibraryBig } from 'lucide-react'
import { useRef } from 'react'
import type { WikiArticle, WikiCategory } from '@/admin/model/wiki'
import { PublishedState } from '@/admin/wiki/PublishedState'
import { formatDate } from '@/lib/format'
import { call } from '@/lib/http'
import type { LinkedData } from '@/lib/page'
import { write } from '@/shell/forms/write'
import { editAndDeleteColumn } from '@/shell/lists/editAndDeleteColumn'
import { LinkPager } from '@/shell/lists/LinkPager'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { SearchBox } from '@/ui/SearchBox'
import { appToast } from '@/ui/toast'

/**
 * `articulos` may be missing; the table then gets no rows and the pager is left out.
 */
type ArticleTableProps = {
  /** Without their texts. */
  articulos?: LinkedData<WikiArticle>
  /**
   * Used only to put a name to each row's `categoria_id`.
   */
  categorias: WikiCategory[]
  filters: Filters
  /** With the article's text. */
  onEdit: (article: WikiArticle) => void
}

/** The wiki's articles for those who write them, page by page. */
export function ArticleTable({ articulos, categorias, filters, onEdit }: ArticleTableProps) {
  // Holds the search text and the loading state. The search box reads and writes through it, and
  // the table takes its loading sign from it.
  const list = useServerList(route('wiki.admin'), filters)
  // Number of the latest request to open an article. It is a ref because a pending call must
  // compare itself with the current number, not with the one from its own render, and because
  // counting needs no new render.
  const asked = useRef(0)
  // Nothing is sent unless the question is answered with yes. The row is not taken out here: the
  // table shows whatever `articulos` holds.
  const removeArticle = async ({ id, titulo }: WikiArticle) => {
    const question = { title: `¿Eliminar el artículo "${titulo}"?`, variant: 'destructive' } as const
    if (!(await ask(question))) return
    const words = { success: 'Artículo eliminado', failed: 'Error al eliminar artículo' }
    await write('DELETE', route('wiki.articulos.destroy', id), {}, words)
  }
  // The last press wins. Press A and it gets 1, then B gets 2; if A's answer comes in after that,
  // 1 is no longer the current number and the article is dropped, so a slow answer can't replace
  // the article chosen later.
  const openArticle = async ({ id }: WikiArticle) => {
    const question = ++asked.current
    try {
      const record = await call<WikiArticle>('GET', route('wiki.articulos.leer', id))
      if (question === asked.current) onEdit(record)
    } catch {
      appToast.error('No se pudo abrir el artículo', 'Puede que alguien lo haya eliminado.')
    }
  }

  // Built once per render, so each row finds its category's name without a search through the
  // list.
  const categoryNames = new Map(categorias.map(({ id, nombre }) => [id, nombre]))

  const columns: Column<WikiArticle>[] = [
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
      // The `!` only satisfies the type. An article without a category, or with one that isn't in
      // `categorias`, finds no name and its cell stays empty.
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
          <PublishedState activo={activo} />
          {destacado && <Badge tone="warning">Destacado</Badge>}
        </span>
      ),
    },
    editAndDeleteColumn({
      // The title tells the shared column which article its actions are about.
      of: ({ titulo }) => titulo,
      onEdit: openArticle,
      onDelete: removeArticle,
    }),
  ]
  return (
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
        columns={columns}
        empty={<EmptyState icon={LibraryBig} title="No hay artículos" />}
      />
      {articulos && <LinkPager data={articulos} />}
    </>
  )
}
