/*
 * Shows one wiki article for reading, with its category, summary, tags, author and date above the
 * content. The same title and summary also feed the page header's own sharing. A menu offers one
 * entry per key of `SHARE_TARGETS` and hands the whole article and the chosen target to
 * `shareArticle`. Parts the article lacks, such as summary, category or author, are left out.
 */
import { Head, Link } from '@inertiajs/react'
import { Copy, LibraryBig, Mail, MessageCircle, Send, Share2 } from 'lucide-react'
import { SHARE_TARGETS, type ShareTarget, type WikiArticle } from '@/admin/model/wiki'
import { Tags } from '@/admin/wiki/Categoria.screen'
import { shareArticle } from '@/admin/wiki/shareArticle'
import { counted, formatDate } from '@/lib/format'
import { fullName } from '@/lib/people'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'
import { SafeHtml } from '@/ui/SafeHtml'

/**
 * Partial on purpose of the lookup below: a target with no icon here falls back to `Share2`, so a
 * target added to `SHARE_TARGETS` appears in the menu without a change to this table.
 */
const ICONS: Partial<Record<ShareTarget, React.ReactNode>> = {
  whatsapp: <MessageCircle />,
  telegram: <Send />,
  email: <Mail />,
  copiar: <Copy />,
}

/**
 * The category's link needs its slug to build the route, while the header's subtitle needs only
 * the name.
 */
export default function Articulo({ articulo }: { articulo: WikiArticle }) {
  // For the author line, the empty `apellido` stands before the spread of `creador`: it fills in
  // when the creator carries none, and a creator that has one overrides it. `contenido` is HTML
  // and goes through `SafeHtml`, not into the page as plain text.
  const { titulo, resumen, categoria, tags, contenido, creador, updated_at, vistas } = articulo
  return (
    <AppLayout
      header={
        <PageHeader
          title="Wiki"
          subtitle={categoria?.nombre}
          shareTitle={titulo}
          icon={<LibraryBig />}
          shareText={resumen}
          actions={[backAction(route('wiki.index'), 'Volver a Wiki')]}
        />
      }
    >
      <Head title={titulo} />
      <article className="card mx-auto w-full max-w-4xl p-8 max-phone:p-4">
        <header className="mb-6 flex flex-col gap-3 border-border border-b pb-5">
          {categoria?.slug && (
            <Link href={route('wiki.categoria', categoria.slug)} className="text-primary-ink text-sm">
              {categoria.nombre}
            </Link>
          )}
          <h1 className="font-semibold text-3xl leading-tight max-phone:text-2xl">{titulo}</h1>
          {resumen && <p className="text-lg text-muted-foreground">{resumen}</p>}
          <Tags tags={tags} />
          <div className="flex flex-wrap items-center justify-between gap-3">
            <p className="text-muted-foreground text-sm">
              {creador && `Por ${fullName({ apellido: '', ...creador })} · `}
              {formatDate(updated_at)} · {counted(vistas, 'vista')}
            </p>
            <Menu
              trigger={
                <Button variant="outline" size="small">
                  <Send /> Enviar por
                </Button>
              }
            >
              {(Object.keys(SHARE_TARGETS) as ShareTarget[]).map(target => (
                <MenuItem key={target} onClick={() => void shareArticle(articulo, target)}>
                  {ICONS[target] ?? <Share2 />} {SHARE_TARGETS[target]}
                </MenuItem>
              ))}
            </Menu>
          </div>
        </header>
        <SafeHtml html={contenido} videos />
      </article>
    </AppLayout>
  )
}
