/*
 * Lists which technician serves which places, with search, a filter by technician, sorting and
 * pages. The server supplies the rows and the choices for the dialog; `useServerList` carries the
 * filters and the order, and `useDeletion` supplies the rows that the table shows. Creating and
 * editing share one `CoverageDialog`, opened through the `edited` state.
 */
import { Head } from '@inertiajs/react'
import { Pencil, Plus, Trash2, UsersRound } from 'lucide-react'
import { useState } from 'react'
import { CoverageDialog } from '@/fieldservice/coverage/CoverageDialog'
import type { CoverageChoices, TechnicianCoverageRecord } from '@/fieldservice/coverage/coverage'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'

/**
 * Besides the page of coverages and the filters, the props carry all that the dialog needs to
 * choose from.
 */
type CoberturaTecnicosIndexProps = CoverageChoices & {
  coberturas: PaginatedData<TechnicianCoverageRecord>
  filters: Filters
}

export default function CoberturaTecnicosIndex(props: CoberturaTecnicosIndexProps) {
  // What is left after the rows and filters goes to the dialog whole, so a new member of
  // `CoverageChoices` reaches it without a change here.
  const { coberturas, filters, ...choices } = props
  const { isFieldService, routePrefix, routeParams, tecnicos } = choices
  // Null means no dialog, 'new' an empty one, and a record the dialog that edits it. The dialog is
  // keyed by 'new' or by the id, so its fields start afresh for each record instead of keeping
  // those of the one before.
  const [edited, setEdited] = useState<TechnicianCoverageRecord | 'new' | null>(null)
  // The addresses are built from `routePrefix` and `routeParams`, so the same screen works under
  // more than one set of routes. `only` names the props that depend on the filters; the choices
  // for the dialog are not among them.
  const list = useServerList(route(`${routePrefix}.index`, routeParams), filters, {
    only: ['coberturas', 'filters'],
  })
  // The table draws `held.data` and not `coberturas.data`, so that it follows what the deletion
  // does to the list. The id is added to `routeParams`, because the address needs both.
  const { list: held, remove } = useDeletion(coberturas, {
    address: (id: number) => route(`${routePrefix}.destroy`, { ...routeParams, id }),
    question: ({ tecnico }: TechnicianCoverageRecord) => `¿Eliminar la cobertura de ${tecnico}?`,
  })
  // Built on each render because the service column exists only for field service. The spread of
  // an empty array leaves no gap in its place.
  const columns: Column<TechnicianCoverageRecord>[] = [
    {
      key: 'tecnico',
      header: 'Técnico',
      className: 'truncate',
      sortable: true,
      cell: ({ tecnico }) => tecnico,
    },
    ...(isFieldService
      ? [
          {
            key: 'servicio',
            header: 'Servicio',
            // No service means that the coverage holds for all of them, so the cell says so
            // instead of staying empty. The column for the commune does the same with the whole
            // region.
            cell: ({ servicio }: TechnicianCoverageRecord) => servicio ?? 'Todos los servicios',
          },
        ]
      : []),
    { key: 'region', header: 'Región', sortable: true, cell: ({ region }) => region?.nombre ?? '—' },
    { key: 'comuna', header: 'Comuna', cell: ({ comuna }) => comuna ?? 'Toda la región' },
    { key: 'prioridad', header: 'Prioridad', sortable: true, cell: ({ prioridad }) => prioridad },
    {
      key: 'activo',
      header: 'Estado',
      phone: 'corner',
      // A record without `activo` counts as active. The default steps in for undefined alone, so
      // null would show as "Inactiva".
      cell: ({ activo = true }) => (
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activa' : 'Inactiva'}</Badge>
      ),
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Cobertura de Técnicos"
          subtitle="Quién atiende qué comunas"
          icon={<UsersRound />}
          actions={[{ label: 'Nueva Cobertura', icon: <Plus />, onClick: () => setEdited('new') }]}
        />
      }
    >
      <Head title="Cobertura de Técnicos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar técnico o lugar..." />
        <SelectFilter
          list={list}
          name="user_id"
          all="Todos los técnicos"
          options={tecnicos.map(({ id, name }) => ({ value: id, label: name }))}
        />
      </ListFilters>
      <DataTable
        label="Cobertura de Técnicos"
        rows={held.data}
        rowKey={({ id }) => id}
        columns={columns}
        sort={list.sort}
        loading={list.loading}
        actions={coverage => (
          <>
            <MenuItem icon={<Pencil />} onClick={() => setEdited(coverage)}>
              Editar
            </MenuItem>
            <MenuItem icon={<Trash2 />} destructive onClick={() => void remove(coverage)}>
              Eliminar
            </MenuItem>
          </>
        )}
        empty={
          <EmptyList
            icon={UsersRound}
            isFiltered={list.isFiltered}
            notFound="No se encontraron coberturas"
            none="No hay coberturas"
            purpose="Una cobertura dice qué comunas atiende cada técnico."
          />
        }
      />
      <Pagination data={coberturas} />
      {edited && (
        <CoverageDialog
          key={edited === 'new' ? 'new' : edited.id}
          {...choices}
          cobertura={edited === 'new' ? null : edited}
          open
          onClose={() => setEdited(null)}
        />
      )}
    </AppLayout>
  )
}
