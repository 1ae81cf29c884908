/*
 * Shows the company's news as a grid of linked cards, four at a time, which can be narrowed by
 * kind. useLeaves keeps the filter and page; the chips sit above the grid and the pager goes into
 * the card's header. Each card leads to the full item and shows its picture, marks, title and
 * summary.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { Eye, Star } from 'lucide-react'
import { Chip } from '@/hr/ContentCard'
import { NEWS_KINDS, newsTint } from '@/hr/model/news'
import type { PortalNews } from '@/hr/model/portal'
import { TINTS } from '@/hr/model/tints'
import { newsIcon } from '@/hr/news/newsIcons'
import { LeafChips, LeafPager, Nothing, PortalCard, useLeaves } from '@/hr/portal/PortalCard'
import { storageUrl } from '@/lib/storageUrl'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'

export function PortalNewsSection({ items }: { items: PortalNews[] }) {
  // 9 items make pages of 4, 4 and 1. The chips appear once at least two kinds are present.
  const leaves = useLeaves(items, ({ tipo }) => tipo, 4)
  // On phones the link to the whole list gives way to the pager unless there is no news. Users
  // without the permission get no address and hence no link. A kind missing from the table is
  // labelled with its raw key.
  return (
    <PortalCard
      title="Noticias y Comunicados"
      description="Mantente informado de las últimas novedades"
      href={can(useUser(), 'ver noticias rrhh') ? route('rrhh.noticias.index') : undefined}
      linkText="Ver todas"
      aside={<LeafPager of={leaves} />}
      isEmpty={!items.length}
      className="flex flex-col gap-3"
    >
      <LeafChips of={leaves} label={key => NEWS_KINDS[key]?.plural ?? key} />
      {items.length === 0 ? (
        <Nothing>No hay noticias por el momento</Nothing>
      ) : (
        <ul className="grid grid-cols-1 gap-3 phone:grid-cols-2">
          {leaves.shown.map(item => (
            <li key={item.id} className="min-w-0">
              <NewsLink item={item} />
            </li>
          ))}
        </ul>
      )}
    </PortalCard>
  )
}

/**
 * The whole card is one link, so it holds spans and no further controls.
 */
function NewsLink({ item }: { item: PortalNews }) {
  // The icon depends on the kind alone, while the tint is worked out from the whole item.
  const Icon = newsIcon(item.tipo)
  // The picture's alt text is empty on purpose: the title in the same link already names it, and a
  // screen reader would say it twice. Highlighted items change border and background and get a
  // star. The view count is hidden at 0.
  return (
    <Link
      href={route('rrhh.noticias.show', item.id)}
      className={clsx(
        'flex h-full flex-col overflow-hidden rounded-md border hover:bg-muted/50',
        item.destacado ? 'border-warning bg-warning-soft' : 'border-border',
      )}
    >
      {item.imagen && (
        <img
          src={storageUrl(item.imagen)}
          alt=""
          loading="lazy"
          className="h-28 w-full bg-muted object-cover"
        />
      )}
      <span className="flex flex-col gap-1.5 p-3">
        <span className="flex items-center gap-2">
          <span className={`rounded-md p-1.5 ${TINTS[newsTint(item)]}`}>
            <Icon className="size-4" aria-hidden />
          </span>
          {item.destacado && <Star className="size-4 fill-warning text-warning" aria-label="Destacada" />}
          {item.vistas > 0 && (
            <span className="flex items-center gap-1 text-muted-foreground text-xs">
              <Eye className="size-3.5" aria-label="Vistas" /> {item.vistas}
            </span>
          )}
          <span className="ml-auto">
            <Chip>{item.fecha}</Chip>
          </span>
        </span>
        <span className="wrap-anywhere line-clamp-2 font-semibold">{item.titulo}</span>
        <span className="wrap-anywhere line-clamp-2 text-muted-foreground">{item.resumen}</span>
        {item.autor && <span className="text-muted-foreground text-xs">Por: {item.autor}</span>}
      </span>
    </Link>
  )
}
