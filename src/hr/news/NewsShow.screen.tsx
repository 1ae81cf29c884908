/*
 * Shows one news item in full: cover, badges, dates, summary, body and author, with the actions
 * the reader may use. Kind and priority are looked up first and then supply labels and colours
 * further down. The body goes through SafeHtml as markup, while title and summary are plain text
 * that React escapes. Archiving goes to moveNews and deletion to deleteRecord, which gets the
 * address, the question and a warning that names the item.
 */
import { Head } from '@inertiajs/react'
import { Archive, Pencil, Star, Trash2 } from 'lucide-react'
import { Chip } from '@/hr/ContentCard'
import { deleteRecord } from '@/hr/deleteRecord'
import { NEWS_PRIORITIES, type NewsItemRecord, newsKind } from '@/hr/model/news'
import { TINTS } from '@/hr/model/tints'
import { moveNews } from '@/hr/news/moveNews'
import { NewsKindBadge, NewsStateBadge } from '@/hr/news/NewsBadges'
import { newsIcon } from '@/hr/news/newsIcons'
import { dateAs } from '@/lib/dates'
import { formatDate, formatDay, formatNumber } from '@/lib/format'
import { fullName } from '@/lib/people'
import { storageUrl } from '@/lib/storageUrl'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { SafeHtml } from '@/ui/SafeHtml'

type NewsShowProps = { noticia: NewsItemRecord; canEdit?: boolean; canDelete?: boolean }

/**
 * The row of buttons appears if at least one right is given, and Editar stands both there and in
 * the header. Archiving is offered only while the item isn't archived; this page has no button for
 * restoring, which sits in the menu of NewsCard. The cover has an empty alt text, so screen
 * readers pass over it as decoration.
 */
export default function NewsShow({ noticia, canEdit = false, canDelete = false }: NewsShowProps) {
  // The default stands in for a missing count, so that the comparison with 0 further down works on
  // a number.
  const { id, titulo, tipo, resumen, prioridad, vistas = 0, archivada, autor, creado_por } = noticia
  const Icon = newsIcon(tipo)
  // Its label becomes the subtitle and its tint colours the summary; the badge looks the kind up
  // again by itself.
  const kind = newsKind(tipo)
  // Undefined for normal, missing and unknown priorities alike, so no badge appears; NewsCard
  // differs here and shows an unknown word as it is.
  const priority = prioridad && prioridad !== 'normal' ? NEWS_PRIORITIES[prioridad] : undefined
  const edit = route('rrhh.noticias.edit', id)
  // A pair of lead text and name, which the footer prints with the second part in bold. A given
  // autor wins; otherwise creado_por is printed unchanged, as an id, and if both are missing the
  // left side of the footer stays empty.
  const author = autor ? ['Publicado por: ', fullName(autor)] : creado_por && ['Creado por ID: ', creado_por]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Detalle de Noticia"
          subtitle={kind.label}
          icon={<Icon />}
          actions={[
            backAction(route('rrhh.noticias.index')),
            ...(canEdit ? [{ label: 'Editar', icon: <Pencil />, href: edit }] : []),
          ]}
        />
      }
    >
      <Head title={`${titulo} - RRHH`} />
      <article className="card max-w-4xl overflow-hidden">
        {noticia.imagen_destacada && (
          <img
            src={storageUrl(noticia.imagen_destacada)}
            alt=""
            className="max-h-80 w-full bg-muted object-cover"
          />
        )}
        <div className="flex flex-col gap-4 p-4 phone:p-6">
          <div className="flex flex-wrap gap-1.5">
            <NewsKindBadge tipo={tipo} />
            {noticia.categoria && <Chip>{noticia.categoria}</Chip>}
            {priority && <Badge look={TINTS[priority.tint]}>{priority.label}</Badge>}
            {noticia.destacado && (
              <Badge tone="warning" icon={<Star className="fill-current" />}>
                Destacada
              </Badge>
            )}
            <NewsStateBadge activo={noticia.activo} />
            {archivada && <Chip icon={<Archive />}>Archivada</Chip>}
          </div>
          <h1 className="wrap-anywhere font-semibold text-2xl">{titulo}</h1>
          <p className="flex flex-wrap gap-x-4 gap-y-1 text-muted-foreground">
            <span>
              {dateAs('lunes, 5 de mayo de 2025', noticia.fecha_publicacion || noticia.created_at, {
                empty: '',
              })}
            </span>
            {noticia.fecha_expiracion && (
              <span className="text-warning-ink">Expira: {formatDay(noticia.fecha_expiracion)}</span>
            )}
            {vistas > 0 && <span>{formatNumber(vistas)} vistas</span>}
          </p>
          {resumen && (
            <p className={`border-current border-l-4 px-4 py-3 text-lg italic ${TINTS[kind.tint]}`}>
              {resumen}
            </p>
          )}
          <SafeHtml html={noticia.contenido} videos />
          <footer className="flex flex-wrap justify-between gap-2 border-border border-t pt-4 text-muted-foreground text-xs">
            <span>
              {author && (
                <>
                  {author[0]}
                  <strong>{author[1]}</strong>
                </>
              )}
            </span>
            <span>Actualizado: {formatDate(noticia.updated_at)}</span>
          </footer>
        </div>
      </article>
      {(canEdit || canDelete) && (
        <div className="flex flex-wrap gap-2">
          {canEdit && (
            <ButtonLink variant="outline" href={edit}>
              <Pencil /> Editar
            </ButtonLink>
          )}
          {canEdit && !archivada && (
            <Button variant="outline" onClick={() => void moveNews(noticia, 'archivar')}>
              <Archive /> Archivar
            </Button>
          )}
          {canDelete && (
            <Button
              variant="outline"
              className="border-error text-error-ink"
              onClick={() =>
                void deleteRecord(
                  route('rrhh.noticias.destroy', id),
                  '¿Eliminar esta noticia?',
                  `Esta acción no se puede deshacer. Se eliminará permanentemente la noticia "${titulo}".`,
                )
              }
            >
              <Trash2 /> Eliminar
            </Button>
          )}
        </div>
      )}
    </AppLayout>
  )
}
