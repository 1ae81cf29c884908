/*
 * Shows the useful links as cards grouped by category, with a filter and, for those allowed,
 * buttons to create, edit and delete. Two hooks work side by side: `useServerList` holds the
 * chosen category, while `useDeletion` takes the links that came and gives back the `list` that is
 * drawn. A card knows nothing of deletion; it calls `onDelete`, which hands its link to `remove`.
 * The permissions come as props and only decide which buttons are shown.
 */
import { Head } from '@inertiajs/react'
import { ExternalLink, Eye, Link as LinkIcon, Plus } from 'lucide-react'
import { Chip, ContentCard, ContentGrid, WritingButtons } from '@/hr/ContentCard'
import { byCategory, type UsefulLinkRecord } from '@/hr/model/links'
import { webAddress } from '@/lib/webAddress'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SelectFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { ButtonLink, buttonClass } from '@/ui/Button'

type LinkListProps = {
  links: { data: UsefulLinkRecord[] }
  categorias?: string[]
  filtros?: { categoria?: string | null }
  canCreate?: boolean
  canEdit?: boolean
  canDelete?: boolean
}

export default function LinkList(props: LinkListProps) {
  const { links, categorias = [], filtros } = props
  // A permission that isn't sent counts as refused, so its button stays hidden.
  const { canCreate = false, canEdit = false, canDelete = false } = props
  // Only the category is a filter here, and it may be undefined or null when none is chosen.
  const filtering = useServerList(route('rrhh.links.index'), { categoria: filtros?.categoria })
  // Everything below has to read `list`, not `links`: the empty state and the groups follow what
  // the deletion hook returns. Reading the prop instead would bypass whatever the hook does to the
  // rows.
  const { list, remove } = useDeletion(links, {
    address: id => route('rrhh.links.destroy', id),
    question: () => '¿Eliminar link?',
    // The title is quoted in the description, so that whoever confirms can see which link is
    // meant.
    description: ({ titulo }: UsefulLinkRecord) => `Se eliminará "${titulo}".`,
    queuedAs: ({ titulo }: UsefulLinkRecord) => ({ title: `Eliminar el link ${titulo}` }),
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Links Útiles"
          subtitle="Recursos y herramientas útiles"
          icon={<LinkIcon />}
          actions={
            canCreate ? [{ label: 'Nuevo Link', icon: <Plus />, href: route('rrhh.links.create') }] : []
          }
        />
      }
    >
      <Head title="Links Útiles - RRHH" />
      <ListFilters list={filtering}>
        <SelectFilter
          list={filtering}
          name="categoria"
          all="Todas las categorías"
          options={categorias.map(value => ({ value, label: value }))}
        />
      </ListFilters>
      {list.data.length === 0 && (
        <div className="card">
          <EmptyList
            isFiltered={filtering.isFiltered}
            icon={LinkIcon}
            none="No hay links disponibles"
            purpose="Los sistemas y recursos que tu gente usa todos los días, a un toque."
          />
        </div>
      )}
      {byCategory(list.data).map(([name, group]) => (
        <section key={name} className="flex flex-col gap-3">
          <h3 className="flex items-center gap-2 uppercase">
            <Chip>{name}</Chip>
            <span className="text-muted-foreground">({group.length})</span>
          </h3>
          <ContentGrid>
            {group.map(link => (
              <LinkCard
                key={link.id}
                link={link}
                canEdit={canEdit}
                canDelete={canDelete}
                onDelete={() => void remove(link)}
              />
            ))}
          </ContentGrid>
        </section>
      ))}
    </AppLayout>
  )
}

type LinkCardProps = { link: UsefulLinkRecord; canEdit: boolean; canDelete: boolean; onDelete: () => void }

/**
 * One link as a card. The button for the details is there in every case, the one for opening needs
 * a usable address, and those for editing and deleting depend on the two permissions.
 */
function LinkCard({ link, canEdit, canDelete, onDelete }: LinkCardProps) {
  const { id, titulo, descripcion, url } = link
  // The stored `url` never goes into an `href` directly, only what `webAddress` returns for it.
  // When that is null, the card's title gets no `href` and the open button is left out, but the
  // card itself still shows.
  const target = webAddress(url)
  // Gives the plain anchor the same variant and size as the `ButtonLink` next to it.
  const button = buttonClass({ variant: 'ghost', size: 'icon' })
  return (
    <ContentCard
      title={titulo}
      href={target ?? undefined}
      footer={
        <>
          {target && (
            <a
              href={target}
              target="_blank"
              rel="noopener"
              aria-label={`Abrir ${titulo}`}
              title="Abrir"
              className={button}
            >
              <ExternalLink />
            </a>
          )}
          <ButtonLink
            variant="ghost"
            size="icon"
            href={route('rrhh.links.show', id)}
            aria-label={`Ver detalles de ${titulo}`}
            title="Ver detalles"
          >
            <Eye />
          </ButtonLink>
          <WritingButtons
            of={titulo}
            canEdit={canEdit}
            canDelete={canDelete}
            editHref={route('rrhh.links.edit', id)}
            onDelete={onDelete}
          />
        </>
      }
    >
      {descripcion && <p className="wrap-anywhere line-clamp-2 text-muted-foreground">{descripcion}</p>}
    </ContentCard>
  )
}
