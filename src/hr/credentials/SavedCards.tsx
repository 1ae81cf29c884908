/*
 * Shows the stored credentials as a searchable, filterable and paged table with a menu of actions
 * on each row. Rows come in as props, and no copy of them is kept here. Opening and exporting go
 * straight to the parent by id, while a change of state or a deletion goes to the server first and
 * reaches the parent only once it is recorded. New rows then have to come from the parent.
 */
import { Ban, CircleCheck, CirclePause, FileText, IdCard, Pencil, Trash2 } from 'lucide-react'
import { cardStates, type IdCardRecord } from '@/hr/model/cards'
import type { PaginatedData } from '@/lib/page'
import { writeJson } from '@/shell/forms/write'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem } from '@/ui/Menu'
import { StatusBadge } from '@/ui/StatusBadge'

type SavedCardsProps = {
  credenciales: PaginatedData<IdCardRecord>
  filters: Filters
  onOpen: (id: number) => void
  onPdf: (id: number) => void
  onChanged: () => void
  /** It may lie open in the editor. */
  onRemoved: (id: number) => void
}

const COLUMNS: Column<IdCardRecord>[] = [
  {
    key: 'nombre_colaborador',
    header: 'Colaborador',
    width: '40%',
    // `||` rather than `??`, so that an empty name gets the placeholder too.
    cell: card => <TwoLines first={card.nombre_colaborador || 'Sin nombre'} second={card.cargo} />,
  },
  { key: 'numero_credencial', header: 'Número', cell: card => card.numero_credencial },
  {
    key: 'documento_numero',
    header: 'Documento',
    // A null number shows as a dash and a null type as nothing; an empty number stays empty.
    cell: card => `${card.tipo_documento ?? ''} ${card.documento_numero ?? '—'}`,
  },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    cell: card => <StatusBadge of={cardStates} value={card.estado} />,
  },
]

/**
 * States missing here are announced as "Credencial revocada" by the fallback in setState, so a
 * further state needs its own entry.
 */
const SAID: Record<string, string> = { activa: 'Credencial activada', inactiva: 'Credencial desactivada' }

export function SavedCards(props: SavedCardsProps) {
  const { credenciales, filters, onOpen, onPdf, onChanged, onRemoved } = props
  const list = useServerList(route('rrhh.generador-credenciales'), filters, {
    only: ['credenciales', 'filters'],
  })
  const setState = async (id: number, estado: string) => {
    const outcome = await writeJson(
      'PUT',
      route('rrhh.credenciales.estado', id),
      { estado },
      { success: SAID[estado] ?? 'Credencial revocada', failed: 'Error al cambiar estado' },
    )
    // The badge and the menu read the row from the props: without this call the table would go on
    // showing the old state.
    if (outcome.kind === 'recorded') onChanged()
  }
  const remove = async (id: number) => {
    const question =
      '¿Estás seguro de eliminar esta credencial completamente? Esta acción no se puede deshacer.'
    // Cancelling ends here, before any request is sent.
    if (!confirm(question)) return
    const outcome = await writeJson('DELETE', route('rrhh.credenciales.eliminar', id), undefined, {
      success: 'Credencial eliminada permanentemente',
      failed: 'Error al eliminar credencial',
    })
    // After a refusal or a failure the parent hears nothing, so the row stays listed.
    if (outcome.kind !== 'recorded') return
    // Passes the id on first, so that an editor holding this card can let go of it before the list
    // is renewed.
    onRemoved(id)
    onChanged()
  }
  // The menu offers only moves to another state: an "activa" card gets Desactivar and Revocar, an
  // "inactiva" one Activar and Revocar, a "revocada" one Activar alone.
  return (
    <>
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre, número o documento..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={cardStates.options} />
      </ListFilters>
      <DataTable
        label="Credenciales guardadas"
        rows={credenciales.data}
        rowKey={card => card.id}
        columns={COLUMNS}
        loading={list.loading}
        onOpen={card => onOpen(card.id)}
        actions={({ id, estado }) => (
          <>
            <MenuItem icon={<Pencil />} onClick={() => onOpen(id)}>
              Editar
            </MenuItem>
            <MenuItem icon={<FileText />} onClick={() => onPdf(id)}>
              Exportar PDF
            </MenuItem>
            {estado !== 'activa' && (
              <MenuItem icon={<CircleCheck />} onClick={() => void setState(id, 'activa')}>
                Activar
              </MenuItem>
            )}
            {estado === 'activa' && (
              <MenuItem icon={<CirclePause />} onClick={() => void setState(id, 'inactiva')}>
                Desactivar
              </MenuItem>
            )}
            {estado !== 'revocada' && (
              <MenuItem icon={<Ban />} destructive onClick={() => void setState(id, 'revocada')}>
                Revocar
              </MenuItem>
            )}
            <MenuItem icon={<Trash2 />} destructive onClick={() => void remove(id)}>
              Eliminar
            </MenuItem>
          </>
        )}
        empty={<EmptyState icon={IdCard} title="No hay credenciales guardadas" />}
      />
      <Pagination data={credenciales} />
    </>
  )
}
