/*
 * Lists the benefit agreements as cards, with a search, a category filter and pages. The
 * agreements arrive as one page of data; useDeletion takes that page and gives back the list to
 * draw along with `remove`, while the pagination reads the original page. The rights come as flags
 * from the props and decide which buttons appear: the one for creating in the header, those for
 * editing and deleting on each card. AgreementCard only displays: it gets its record, two of the
 * flags and a callback already bound to that record.
 */
import { Head } from '@inertiajs/react'
import { BadgePercent, ExternalLink, Gift, Plus } from 'lucide-react'
import { Chip, ContentCard, ContentGrid, WritingButtons } from '@/hr/ContentCard'
import { type BenefitAgreementRecord, hasExpired } from '@/hr/model/agreements'
import { formatPercent, today } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { webAddress } from '@/lib/webAddress'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { ButtonLink, buttonClass } from '@/ui/Button'

/**
 * Each right is optional and counts as refused when it is left out.
 */
type Rights = { canCreate?: boolean; canEdit?: boolean; canDelete?: boolean }
/**
 * Rows come inside a page object, so they are under `data`; the filters in use come back beside
 * them, and each may be null.
 */
type AgreementListProps = Rights & {
  convenios: PaginatedData<BenefitAgreementRecord>
  categorias?: string[]
  filtros?: { buscar?: string | null; categoria?: string | null }
}

export default function AgreementList(props: AgreementListProps) {
  const { convenios, categorias = [], filtros } = props
  // Defaults to false, so a flag that doesn't arrive hides its button instead of showing it.
  const { canCreate = false, canEdit = false, canDelete = false } = props
  // The same search term has two names: it arrives as `buscar` in the props and is called `search`
  // among the filters. The keys given here are the ones the controls go by, which is why the
  // select below is named `categoria`.
  const filtering = useServerList(
    route('rrhh.convenios.index'),
    { search: filtros?.buscar, categoria: filtros?.categoria },
    { wait: 0 },
  )
  // The cards and the check for an empty page use this `list` and not `convenios`, so they show
  // what the deletion hook returns.
  const { list, remove } = useDeletion(convenios, {
    address: id => route('rrhh.convenios.destroy', id),
    question: () => '¿Eliminar convenio?',
    // Asks with the title of the agreement, so that whoever confirms can tell which card was
    // pressed.
    description: ({ titulo }: BenefitAgreementRecord) => `Se eliminará "${titulo}".`,
    queuedAs: ({ titulo }: BenefitAgreementRecord) => ({ title: `Eliminar el convenio ${titulo}` }),
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Convenios y Beneficios"
          subtitle="Aprovecha los beneficios corporativos"
          icon={<Gift />}
          actions={
            canCreate
              ? [{ label: 'Nuevo Convenio', icon: <Plus />, href: route('rrhh.convenios.create') }]
              : []
          }
        />
      }
    >
      <Head title="Convenios - RRHH" />
      <ListFilters list={filtering}>
        <SearchFilter list={filtering} placeholder="Buscar..." />
        <SelectFilter
          list={filtering}
          name="categoria"
          all="Todas"
          options={categorias.map(value => ({ value, label: value }))}
        />
      </ListFilters>
      {list.data.length === 0 ? (
        <div className="card">
          <EmptyList
            isFiltered={filtering.isFiltered}
            icon={Gift}
            none="No hay convenios disponibles"
            purpose="Aquí tu gente encuentra los descuentos y beneficios que tiene por trabajar contigo."
          />
        </div>
      ) : (
        <ContentGrid>
          {list.data.map(agreement => (
            <AgreementCard
              key={agreement.id}
              agreement={agreement}
              canEdit={canEdit}
              canDelete={canDelete}
              onDelete={() => void remove(agreement)}
            />
          ))}
        </ContentGrid>
      )}
      <Pagination data={convenios} />
    </AppLayout>
  )
}

/**
 * `onDelete` takes no argument, since the list has already tied it to the agreement.
 */
type AgreementCardProps = {
  agreement: BenefitAgreementRecord
  canEdit: boolean
  canDelete: boolean
  onDelete: () => void
}

/**
 * The discount badge is chosen with a ternary because `0 && ...` would print a bare 0 on the card;
 * so neither 0 nor a missing discount shows a badge. The text line prefers the benefit and falls
 * back to the description, also when the benefit is an empty string. Whether the agreement has
 * expired is worked out anew on each render, against today's date.
 */
function AgreementCard({ agreement, canEdit, canDelete, onDelete }: AgreementCardProps) {
  const { id, titulo, descuento_porcentaje, codigo_descuento } = agreement
  // A falsy result leaves out the link to the outside. The card as a whole still opens the
  // agreement's own page.
  const site = webAddress(agreement.url_convenio)
  return (
    <ContentCard
      cover={agreement.imagen_url}
      title={titulo}
      href={route('rrhh.convenios.show', id)}
      badges={
        <>
          <Chip>
            <span className="inline-block first-letter:uppercase">{agreement.categoria}</span>
          </Chip>
          {descuento_porcentaje ? (
            <Badge tone="success" icon={<BadgePercent />}>
              {formatPercent(descuento_porcentaje)} dcto
            </Badge>
          ) : null}
          {hasExpired(agreement, today()) && <Badge tone="error">Vencido</Badge>}
        </>
      }
      footer={
        <>
          <ButtonLink size="small" variant="outline" href={route('rrhh.convenios.show', id)}>
            Ver
          </ButtonLink>
          {site && (
            <a
              href={site}
              target="_blank"
              rel="noopener noreferrer"
              aria-label={`Abrir el sitio de ${agreement.empresa_convenio}`}
              title="Abrir el sitio"
              className={buttonClass({ variant: 'ghost', size: 'icon' })}
            >
              <ExternalLink />
            </a>
          )}
          <WritingButtons
            of={titulo}
            canEdit={canEdit}
            canDelete={canDelete}
            editHref={route('rrhh.convenios.edit', id)}
            onDelete={onDelete}
          />
        </>
      }
    >
      <p className="truncate">🏢 {agreement.empresa_convenio}</p>
      <p className="wrap-anywhere line-clamp-2 text-muted-foreground">
        {agreement.beneficio || agreement.descripcion}
      </p>
      {codigo_descuento && (
        <p className="flex flex-wrap items-baseline gap-2 rounded-md bg-muted px-3 py-2">
          Código: <span className="break-all font-bold font-mono">{codigo_descuento}</span>
        </p>
      )}
    </ContentCard>
  )
}
