import type { PipelineStage } from '@/crm/model/deals'
import { localRow } from '@/crm/model/localNames'
import { SettingList } from '@/crm/settings/SettingList'
import type { LinkedData } from '@/lib/page'
import { useCrmEtapasOffline } from '@/offline/hooks/collections'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { Badge } from '@/ui/Badge'
import type { Column } from '@/ui/DataTable'

/** How a deal ends in the stage. */
const Closing = ({ es_ganado }: PipelineStage) =>
  es_ganado ? <Badge tone="success">Ganado</Badge> : <Badge tone="error">Perdido</Badge>

const COLUMNS: Column<PipelineStage>[] = [
  {
    key: 'orden',
    header: 'Orden',
    width: '5rem',
    phone: 'line',
    cell: ({ orden }) => <span className="font-medium">{orden}</span>,
  },
  {
    key: 'nombre',
    header: 'Nombre',
    phone: 'title',
    cell: stage => (
      <span className="flex items-center gap-2">
        <span aria-hidden className="size-3 shrink-0 rounded-full" style={{ backgroundColor: stage.color }} />
        <span className="truncate">{stage.nombre}</span>
        {stage.es_cierre && (
          <span className="phone:hidden">
            <Closing {...stage} />
          </span>
        )}
      </span>
    ),
  },
  {
    key: 'color',
    header: 'Color',
    width: '9rem',
    phone: 'none',
    cell: ({ color }) => (
      <span className="flex items-center gap-2 font-mono text-muted-foreground">
        <span
          aria-hidden
          className="size-5 shrink-0 rounded-sm border border-border"
          style={{ backgroundColor: color }}
        />
        {color}
      </span>
    ),
  },
  {
    key: 'probabilidad_default',
    header: 'Probabilidad',
    width: '8rem',
    cell: ({ probabilidad_default }) => `${probabilidad_default}%`,
  },
  {
    key: 'es_cierre',
    header: 'Es Cierre',
    width: '8rem',
    phone: 'none',
    cell: stage => (stage.es_cierre ? <Closing {...stage} /> : <Badge icon={null}>En proceso</Badge>),
  },
  {
    key: 'habilitado',
    header: 'Estado',
    width: '7rem',
    phone: 'corner',
    cell: ({ habilitado }) => (
      <Badge tone={habilitado ? 'success' : 'neutral'}>{habilitado ? 'Activa' : 'Inactiva'}</Badge>
    ),
  },
]

export default function CrmStagesIndex({ etapas }: { etapas: LinkedData<PipelineStage> }) {
  const { isOnline } = useOnlineStatus()
  // For the time without a connection. What stands here is always what the server sent.
  useCrmEtapasOffline(etapas.data.map(localRow('crm_etapas')), { autoSync: isOnline })
  return (
    <SettingList
      title="Etapas del Negocio"
      subtitle="Gestiona las etapas del pipeline de ventas"
      routes="crm.etapas"
      isOnline={isOnline}
      rows={etapas}
      columns={COLUMNS}
      createText="Nueva Etapa"
      emptyText="No hay etapas registradas"
      question={({ nombre }) => ({
        title: '¿Eliminar etapa?',
        description: `¿Estás seguro de que deseas eliminar la etapa "${nombre}"? Esta acción no se puede deshacer.`,
      })}
    />
  )
}
