/*
 * Draws one news item as a card, with badges, a menu of actions, a short excerpt and a footer with
 * date and views. The card's link and the first menu entry share one address, the detail page.
 * Editing and archiving depend on canEdit, while deletion depends on whether onDelete was passed;
 * the card itself asks no question and deletes nothing. Archiving goes straight to moveNews, with
 * the verb chosen by the item's present state.
 */
import { Link } from '@inertiajs/react'
import { Archive, ArchiveRestore, EllipsisVertical, Eye, Pencil, Star, Trash2 } from 'lucide-react'
import { Chip, ContentCard } from '@/hr/ContentCard'
import { plainExcerpt } from '@/hr/model/excerpt'
import { NEWS_PRIORITIES, type NewsItemRecord } from '@/hr/model/news'
import { moveNews } from '@/hr/news/moveNews'
import { NewsKindBadge, NewsStateBadge } from '@/hr/news/NewsBadges'
import { formatDate, formatNumber } from '@/lib/format'
import { Button } from '@/ui/Button'
import { Menu, MenuItem, MenuSeparator } from '@/ui/Menu'

type NewsCardProps = {
  item: NewsItemRecord
  /**
   * Opens editing and archiving together; with this false and no onDelete the menu holds just the
   * detail entry and no separator.
   */
  canEdit: boolean
  /** Missing for those who may not. */
  onDelete?: () => void
}

/**
 * A priority that NEWS_PRIORITIES doesn't know is shown by its raw word, and normal shows no chip
 * at all. The date falls back to created_at when fecha_publicacion is an empty text, not just when
 * it is null.
 */
export function NewsCard({ item, canEdit, onDelete }: NewsCardProps) {
  // The default covers a missing count, not null; with 0 the counter in the footer is left out.
  const { id, titulo, prioridad, vistas = 0, archivada } = item
  const address = route('rrhh.noticias.show', id)
  return (
    <ContentCard
      cover={item.imagen_destacada}
      faded={archivada}
      title={titulo}
      href={address}
      badges={
        <>
          <NewsKindBadge tipo={item.tipo} />
          {item.destacado && <Star className="size-4 fill-warning text-warning" aria-label="Destacada" />}
          {item.categoria && <Chip>{item.categoria}</Chip>}
          {prioridad && prioridad !== 'normal' && (
            <Chip>{NEWS_PRIORITIES[prioridad]?.label ?? prioridad}</Chip>
          )}
        </>
      }
      corner={
        <span className="-mt-1 -mr-2 flex shrink-0 items-center gap-1">
          <NewsStateBadge activo={item.activo} />
          <Menu
            trigger={
              <Button variant="ghost" size="icon" aria-label={`Acciones de ${titulo}`}>
                <EllipsisVertical />
              </Button>
            }
          >
            <MenuItem icon={<Eye />} render={<Link href={address} />}>
              Ver detalle
            </MenuItem>
            {canEdit && (
              <MenuItem icon={<Pencil />} render={<Link href={route('rrhh.noticias.edit', id)} />}>
                Editar
              </MenuItem>
            )}
            {(canEdit || onDelete) && <MenuSeparator />}
            {canEdit && (
              <MenuItem
                icon={archivada ? <ArchiveRestore /> : <Archive />}
                onClick={() => void moveNews(item, archivada ? 'restaurar' : 'archivar')}
              >
                {archivada ? 'Restaurar' : 'Archivar'}
              </MenuItem>
            )}
            {onDelete && (
              <MenuItem icon={<Trash2 />} destructive onClick={onDelete}>
                Eliminar
              </MenuItem>
            )}
          </Menu>
        </span>
      }
      footer={
        <span className="flex w-full items-center justify-between text-muted-foreground text-xs">
          {formatDate(item.fecha_publicacion || item.created_at)}
          {vistas > 0 && (
            <span className="flex items-center gap-1">
              <Eye className="size-3.5" aria-label="Vistas" /> {formatNumber(vistas)}
            </span>
          )}
        </span>
      }
    >
      <p className="wrap-anywhere line-clamp-2 text-muted-foreground">{plainExcerpt(item)}</p>
    </ContentCard>
  )
}
