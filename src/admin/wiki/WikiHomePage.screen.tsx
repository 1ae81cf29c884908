/*
 * Draws the wiki's entrance, which has two faces: the search results when `resultados` is given,
 * otherwise the categories followed by the featured and the recently updated articles. Submitting
 * the search box asks the server for the same page with `busqueda`, and the answer comes back as
 * new props, so nothing is filtered here. Articles are drawn through `ArticleCard` in both faces,
 * and `Part` gives the sections of the second one their heading and grid. The only state is the
 * text in the search box.
 */
import { Head, Link, router } from '@inertiajs/react'
import { ChevronRight, Clock, Eye, LibraryBig, ScrollText, Search, Settings, Star } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { WikiArticle, WikiCategory } from '@/admin/model/wiki'
import { counted, formatDate } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Input } from '@/ui/Field'

type WikiHomePageProps = {
  categorias?: WikiCategory[]
  /**
   * An empty list leaves out its whole section, heading included; the same goes for `recientes`.
   * The heading of the categories stays even without any.
   */
  destacados?: WikiArticle[]
  recientes?: WikiArticle[]
  /**
   * Its presence, not its length, decides what is drawn: `{ data: [] }` still shows the results
   * heading with no cards below it, while null or undefined brings back the sections.
   */
  resultados?: { data: WikiArticle[] } | null
  /**
   * The search that the server answered. The results heading quotes this and not the box, so it
   * doesn't change while someone types the next search.
   */
  busqueda?: string | null
  /**
   * Only decides whether the link to the administration is drawn.
   */
  esSuperAdmin?: boolean
}

/**
 * For the cards inside `Part`: one column at first, two from the `phone` breakpoint, three from
 * `lg`. Search results don't use it and stand in a single column.
 */
const GRID = 'grid grid-cols-1 gap-3 phone:grid-cols-2 lg:grid-cols-3'

/** What the staff knows, to be searched and read. */
export default function WikiHomePage(props: WikiHomePageProps) {
  // Defaults replace undefined but not null. `resultados` and `busqueda` get none, because null is
  // a regular value for them and is dealt with where they are used.
  const { categorias = [], destacados = [], recientes = [], resultados, busqueda, esSuperAdmin } = props
  // `busqueda` only fills the box when the component mounts. A search keeps the component's state,
  // so afterwards the box holds what was typed, even if the prop changes.
  const [text, setText] = useState(busqueda ?? '')
  // Built once because it stands in both versions of the header: alone, or after the
  // administration link.
  const changelog: PageHeaderAction = {
    label: 'Changelog',
    icon: <ScrollText />,
    href: route('wiki.changelog'),
    variant: 'secondary',
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Wiki"
          subtitle="Base de conocimiento de la aplicación KVR Technology"
          icon={<LibraryBig />}
          actions={
            esSuperAdmin
              ? [{ label: 'Admin Panel', icon: <Settings />, href: route('wiki.admin') }, changelog]
              : [changelog]
          }
        />
      }
    >
      <Head title="Wiki" />
      <search>
        <form
          className="relative max-w-2xl"
          onSubmit={event => {
            // Without this the browser would submit the form itself and load the whole page anew.
            event.preventDefault()
            // Typing "impresora" and pressing Enter asks for the index with `busqueda=impresora`,
            // which leaves the search in the address. The text goes out as typed, even when it is
            // empty. `preserveState` keeps this component mounted, and with it the text in the
            // box; `preserveScroll` keeps the page from jumping to the top.
            router.get(route('wiki.index'), { busqueda: text }, { preserveState: true, preserveScroll: true })
          }}
        >
          <Search
            className="absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <Input
            type="search"
            aria-label="Buscar en la wiki"
            className="pl-9"
            placeholder="Buscar en la wiki..."
            enterKeyHint="search"
            value={text}
            onChange={event => setText(event.target.value)}
          />
        </form>
      </search>
      {resultados ? (
        <section className="flex flex-col gap-3">
          <h2 className="font-semibold text-lg">Resultados de búsqueda para "{busqueda}"</h2>
          {resultados.data.map(article => (
            <ArticleCard key={article.id} article={article}>
              <span className="flex items-center gap-3">
                <span className="min-w-0 flex-1">
                  <span className="block font-semibold">{article.titulo}</span>
                  {article.resumen && <span className="block text-muted-foreground">{article.resumen}</span>}
                  <span className="text-muted-foreground text-sm">
                    {article.categoria?.nombre} · {article.vistas} vistas
                  </span>
                </span>
                <ChevronRight className="size-4 text-muted-foreground" aria-hidden />
              </span>
            </ArticleCard>
          ))}
        </section>
      ) : (
        <>
          <Part title="Categorías">
            {categorias.map(({ id, slug, icono, nombre, descripcion, articulos_count }) => (
              <Link
                key={id}
                href={route('wiki.categoria', slug)}
                className="card flex flex-col gap-1.5 p-4 hover:border-primary/50"
              >
                <span className="flex items-start justify-between gap-3">
                  <span className="flex items-center gap-2 text-xl leading-none" aria-hidden>
                    <LibraryBig className="size-5 text-muted-foreground" /> {icono}
                  </span>
                  <Badge icon={null}>{counted(articulos_count ?? 0, 'artículo')}</Badge>
                </span>
                <span className="font-semibold">{nombre}</span>
                <span className="text-muted-foreground">{descripcion}</span>
              </Link>
            ))}
          </Part>
          {destacados.length > 0 && (
            <Part
              title="Artículos Destacados"
              icon={<Star className="size-5 text-warning-ink" aria-hidden />}
            >
              {destacados.map(article => (
                <ArticleCard key={article.id} article={article}>
                  <span className="flex flex-wrap gap-1.5">
                    <Badge tone="warning" icon={null}>
                      Destacado
                    </Badge>
                    <Badge icon={null}>{article.categoria?.nombre}</Badge>
                  </span>
                  <Summary article={article} />
                  <span className="mt-auto flex justify-between gap-3 text-muted-foreground text-sm">
                    <span className="flex items-center gap-1.5">
                      <Eye className="size-3.5" aria-label="Vistas" /> {article.vistas}
                    </span>
                    {article.creador && <span>Por {article.creador.nombre}</span>}
                  </span>
                </ArticleCard>
              ))}
            </Part>
          )}
          {recientes.length > 0 && (
            <Part
              title="Actualizados Recientemente"
              icon={<Clock className="size-5 text-success-ink" aria-hidden />}
            >
              {recientes.map(article => (
                <ArticleCard key={article.id} article={article}>
                  <span>
                    <Badge icon={null}>{article.categoria?.nombre}</Badge>
                  </span>
                  <Summary article={article} />
                  <span className="mt-auto flex items-center gap-1.5 text-muted-foreground text-sm">
                    <Clock className="size-3.5" aria-hidden /> {formatDate(article.updated_at)}
                  </span>
                </ArticleCard>
              ))}
            </Part>
          )}
        </>
      )}
    </AppLayout>
  )
}

/**
 * Title and summary as the featured and recent cards show them. The summary is cut after two
 * lines, so one long text doesn't stretch its row of the grid; search results write theirs out in
 * full instead.
 */
const Summary = ({ article: { titulo, resumen } }: { article: WikiArticle }) => (
  <span>
    <span className="block font-semibold">{titulo}</span>
    <span className="line-clamp-2 text-muted-foreground">{resumen}</span>
  </span>
)

/**
 * The whole card is one link, addressed by the article's slug and not its id. Whatever is passed
 * as `children` ends up inside that link, so it should hold no links or buttons of its own.
 */
const ArticleCard = ({ article, children }: { article: WikiArticle; children: ReactNode }) => (
  <Link
    href={route('wiki.articulo', article.slug)}
    className="card flex flex-col gap-2 p-4 hover:border-primary/50"
  >
    {children}
  </Link>
)

/**
 * The label gives the section a name for screen readers, which makes it a landmark they can jump
 * to.
 */
const Part = ({ title, icon, children }: { title: string; icon?: ReactNode; children: ReactNode }) => (
  <section aria-label={title} className="flex flex-col gap-3">
    <h2 className="flex items-center gap-2 font-semibold text-lg">
      {icon} {title}
    </h2>
    <div className={GRID}>{children}</div>
  </section>
)
