/*
 * Shows one category of the wiki as a page of cards, each card a link to its article. The articles
 * come one page at a time, and the pager below moves between pages. `Tags` is exported as well
 * because the article's own page draws its tags the same way.
 */
import { Head, Link } from '@inertiajs/react'
import { LibraryBig, Star, Tag } from 'lucide-react'
import type { WikiArticle, WikiCategory } from '@/admin/model/wiki'
import { formatDate } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { EmptyState } from '@/ui/EmptyState'

/**
 * `articulos` is one page of the list with what `LinkPager` needs to reach the others, so
 * `articulos.data` isn't necessarily the whole category.
 */
type CategoriaProps = { categoria: WikiCategory; articulos: LinkedData<WikiArticle> }

/**
 * The empty notice depends on the rows of this page alone. The cards are addressed by the
 * article's slug but keyed by its id. Since the whole card is a link, it can't hold another link
 * or a button, which is why author and tags are plain text in it.
 */
export default function Categoria({ categoria, articulos }: CategoriaProps) {
  return (
    <AppLayout
      header={
        <PageHeader
          title={categoria.nombre}
          subtitle={categoria.descripcion}
          icon={<LibraryBig />}
          actions={[backAction(route('wiki.index'), 'Volver a Wiki')]}
        />
      }
    >
      <Head title={categoria.nombre} />
      {articulos.data.length === 0 && (
        <EmptyState
          icon={LibraryBig}
          title="No hay artículos"
          description="Esta categoría aún no tiene artículos publicados."
        />
      )}
      {articulos.data.map(article => (
        <Link
          key={article.id}
          href={route('wiki.articulo', article.slug)}
          className="card flex flex-col gap-2 p-4 hover:border-primary/50"
        >
          <span className="flex items-center gap-2 font-semibold">
            {article.titulo}
            {article.destacado && <Star className="size-4 text-warning-ink" aria-label="Destacado" />}
          </span>
          {article.resumen && <span className="text-muted-foreground">{article.resumen}</span>}
          <Tags tags={article.tags} />
          <span className="flex flex-wrap gap-x-4 text-muted-foreground text-sm">
            <span>{article.vistas} vistas</span>
            <span>Actualizado {formatDate(article.updated_at)}</span>
            {article.creador && <span>Por {article.creador.nombre}</span>}
          </span>
        </Link>
      ))}
      <LinkPager data={articulos} />
    </AppLayout>
  )
}

/**
 * Callers pass whatever the article has, without checking first: null, undefined and an empty list
 * all draw nothing, so no empty row takes up a gap in the surrounding flex column. The text of a
 * tag is also its key, so the list is expected to name each tag once.
 */
export function Tags({ tags }: { tags: string[] | null | undefined }) {
  if (!tags?.length) return null
  return (
    <span className="flex flex-wrap gap-1.5">
      {tags.map(tag => (
        <span key={tag} className="flex items-center gap-1 rounded-full bg-muted px-2 py-0.5 text-xs">
          <Tag className="size-3" aria-hidden /> {tag}
        </span>
      ))}
    </span>
  )
}
