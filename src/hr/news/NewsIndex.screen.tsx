/*
 * Lists news as cards, with filters, paging, deletion and, for those who may edit, a second tab
 * for archived items. Both lists arrive as props, so changing the tab only picks the other one.
 * Filters are kept as a draft in NewsFilters until the form is sent or cleared; then useServerList
 * gets them for the index route. useDeletion wraps the chosen list and supplies both the rows to
 * draw and the function behind each card's delete entry.
 */
import { Head } from '@inertiajs/react'
import { Newspaper, Plus, Search, X } from 'lucide-react'
import { useState } from 'react'
import { ContentGrid } from '@/hr/ContentCard'
import { NEWS_KINDS, NEWS_PRIORITIES, type NewsItemRecord } from '@/hr/model/news'
import { NewsCard } from '@/hr/news/NewsCard'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { useDeletion } from '@/shell/lists/useDeletion'
import { useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Button, ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { NativeSelect } from '@/ui/Field'

type Filtros = { buscar?: string | null; tipo?: string | null; prioridad?: string | null }
type News = LinkedData<NewsItemRecord>

/**
 * Both lists are required, also for readers without canEdit, who see just the first. The rights
 * are optional and count as false when missing, so a forgotten one hides an action instead of
 * offering it.
 */
type NewsIndexProps = {
  noticias: News
  noticiasArchivadas: News
  filtros?: Filtros
  canCreate?: boolean
  canEdit?: boolean
  canDelete?: boolean
}

const optionsOf = (words: Record<string, { label: string }>) =>
  Object.entries(words).map(([value, { label }]) => ({ value, label }))

/**
 * Gives the inputs plain texts: missing and null filters become an empty text, and a call without
 * an argument yields the empty form that clear needs.
 */
const fieldsOf = ({ buscar, tipo, prioridad }: Filtros = {}) => ({
  buscar: buscar ?? '',
  tipo: tipo ?? '',
  prioridad: prioridad ?? '',
})

export default function NewsIndex({
  noticias,
  noticiasArchivadas,
  filtros,
  canCreate = false,
  canEdit = false,
  canDelete = false,
}: NewsIndexProps) {
  const [tab, setTab] = useState('noticias')
  // The right is checked here too, so a tab state of archivadas still shows the current news if
  // canEdit is false.
  const isArchive = tab === 'archivadas' && canEdit
  // Cards and the test for emptiness use the returned list; the tab counts and the pager read the
  // props instead.
  const { list, remove } = useDeletion(isArchive ? noticiasArchivadas : noticias, {
    address: id => route('rrhh.noticias.destroy', id),
    question: () => '¿Eliminar noticia?',
    description: ({ titulo }: NewsItemRecord) =>
      `Esta acción no se puede deshacer. Se eliminará permanentemente la noticia "${titulo}".`,
    queuedAs: ({ titulo }: NewsItemRecord) => ({ title: `Eliminar la noticia ${titulo}` }),
  })
  // Looks at the filters that came with the page, not at what is being typed, so the empty state
  // can name them as the reason and offer creation only when none is set.
  const isFiltered = Object.values(fieldsOf(filtros)).some(Boolean)
  const create = route('rrhh.noticias.create')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Noticias y Comunicados"
          subtitle="Mantente informado de las novedades"
          icon={<Newspaper />}
          actions={canCreate ? [{ label: 'Nueva Noticia', icon: <Plus />, href: create }] : []}
          tabs={{
            value: isArchive ? 'archivadas' : 'noticias',
            onChange: setTab,
            items: [
              { value: 'noticias', label: <Counted text="Noticias" list={noticias} /> },
              ...(canEdit
                ? [{ value: 'archivadas', label: <Counted text="Archivadas" list={noticiasArchivadas} /> }]
                : []),
            ],
          }}
        />
      }
    >
      <Head title="Noticias - RRHH" />
      <NewsFilters filtros={filtros} onClear={() => setTab('noticias')} />
      {list.data.length > 0 ? (
        <ContentGrid>
          {list.data.map(item => (
            <NewsCard
              key={item.id}
              item={item}
              canEdit={canEdit}
              onDelete={canDelete ? () => void remove(item) : undefined}
            />
          ))}
        </ContentGrid>
      ) : (
        <div className="card">
          {isArchive ? (
            <EmptyState
              icon={Newspaper}
              title="No hay noticias archivadas"
              description="Las noticias que ya no se muestran aparecerán aquí"
            />
          ) : (
            <EmptyState
              icon={Newspaper}
              title="No hay noticias"
              description={
                isFiltered
                  ? 'No se encontraron noticias con los filtros aplicados'
                  : 'Aún no hay noticias publicadas'
              }
              action={
                canCreate && !isFiltered && <ButtonLink href={create}>Crear primera noticia</ButtonLink>
              }
            />
          )}
        </div>
      )}
      <LinkPager data={isArchive ? noticiasArchivadas : noticias} />
    </AppLayout>
  )
}

/**
 * Shows the total over all pages: with 57 items and 20 on this page it reads 57. If total is
 * missing or 0 the rows of the page are counted, and an empty page shows no number.
 */
function Counted({ text, list }: { text: string; list: News }) {
  return (
    <>
      {text}
      {list.data.length > 0 && (
        <span className="ml-1.5 rounded-full bg-muted px-1.5 py-0.5 text-muted-foreground text-xs tabular-nums">
          {list.total || list.data.length}
        </span>
      )}
    </>
  )
}

/** They count once they are sent, not while somebody chooses. */
function NewsFilters({ filtros, onClear }: { filtros?: Filtros; onClear: () => void }) {
  const list = useServerList(route('rrhh.noticias.index'), fieldsOf(filtros))
  // Read once when the form is mounted; filters that arrive later don't overwrite what somebody
  // has typed.
  const [fields, setFields] = useState(() => fieldsOf(filtros))
  // Builds on the fields of this render, so changes that belong together go into one call; a
  // second call would drop the first.
  const change = (changes: Partial<typeof fields>) => setFields({ ...fields, ...changes })
  const clear = () => {
    // The same empty object is set and sent, because fields still holds the old values until the
    // next render.
    const empty = fieldsOf()
    setFields(empty)
    list.choose(empty)
    onClear()
  }
  return (
    <search>
      <form
        className="flex flex-wrap gap-2 max-phone:grid max-phone:grid-cols-2"
        onSubmit={event => {
          // Without this the browser would send the form itself and load a new page.
          event.preventDefault()
          list.choose(fields)
        }}
      >
        <input
          inputMode="search"
          aria-label="Buscar noticias..."
          placeholder="Buscar noticias..."
          value={fields.buscar}
          onChange={event => change({ buscar: event.target.value })}
          className="control max-phone:col-span-2 phone:max-w-80"
        />
        <NativeSelect
          aria-label="Tipo"
          className="phone:w-auto"
          value={fields.tipo}
          onChange={event => change({ tipo: event.target.value })}
          placeholder="Todos los tipos"
          options={optionsOf(NEWS_KINDS)}
        />
        <NativeSelect
          aria-label="Prioridad"
          className="phone:w-auto"
          value={fields.prioridad}
          onChange={event => change({ prioridad: event.target.value })}
          placeholder="Todas"
          options={optionsOf(NEWS_PRIORITIES)}
        />
        <span className="flex gap-2 max-phone:col-span-2">
          <Button type="submit" variant="outline" className="max-phone:flex-1">
            <Search /> Buscar
          </Button>
          {Object.values(fields).some(Boolean) && (
            <Button
              variant="ghost"
              size="icon"
              aria-label="Limpiar filtros"
              title="Limpiar filtros"
              onClick={clear}
            >
              <X />
            </Button>
          )}
        </span>
      </form>
    </search>
  )
}
