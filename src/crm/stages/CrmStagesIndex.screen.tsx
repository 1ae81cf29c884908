/*
 * Lists the stages of the deal pipeline by filling SettingList with columns, a card for phones and
 * the texts around a deletion. The small badge and name components are shared by the table and the
 * card, so both show a stage alike. The rows on screen come from the page's props, while the same
 * rows also go to the offline collection.
 */
import type { PipelineStage } from '@/crm/model/deals'
import { localRow } from '@/crm/model/localNames'
import { SettingList } from '@/crm/settings/SettingList'
import type { SettingColumn } from '@/crm/settings/SettingRows'
import type { LinkedData } from '@/lib/page'
import { useCrmEtapasOffline } from '@/offline/hooks/collections'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { Badge } from '@/ui/Badge'

/** How a deal ends in the stage. */
const Closing = ({ es_ganado }: PipelineStage) =>
  es_ganado ? <Badge tone="success">Ganado</Badge> : <Badge tone="error">Perdido</Badge>

/**
 * Takes a whole stage, so callers spread it in, and reads only whether it is enabled.
 */
const State = ({ habilitado }: PipelineStage) => (
  <Badge tone={habilitado ? 'success' : 'neutral'}>{habilitado ? 'Activa' : 'Inactiva'}</Badge>
)

/**
 * The dot is hidden from screen readers because the colour says nothing that the name beside it
 * doesn't.
 */
const Name = ({ nombre, color }: PipelineStage) => (
  <span className="flex min-w-0 items-center gap-2">
    <span aria-hidden className="size-3 shrink-0 rounded-full" style={{ backgroundColor: color }} />
    <span className="wrap-anywhere">{nombre}</span>
  </span>
)

/**
 * Kept outside the component, so the array is the same one on every render.
 */
const COLUMNS: SettingColumn<PipelineStage>[] = [
  { header: 'Orden', cell: ({ orden }) => <span className="font-medium">{orden}</span> },
  {
    header: 'Nombre',
    // The name may break at any letter, which lets its column shrink to almost nothing. The
    // minimum width stops that.
    cell: stage => (
      <div className="min-w-32">
        <Name {...stage} />
      </div>
    ),
  },
  {
    header: 'Color',
    // Prints the value of the colour next to its swatch, so it can be read and not just seen.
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
  { header: 'Probabilidad', cell: ({ probabilidad_default }) => `${probabilidad_default}%` },
  {
    header: 'Es Cierre',
    // es_ganado is looked at only for a closing stage. An open one is shown as in progress,
    // whatever that flag holds.
    cell: stage =>
      stage.es_cierre ? (
        <Closing {...stage} />
      ) : (
        <span className="badge border border-border leading-5!">En proceso</span>
      ),
  },
  { header: 'Estado', cell: stage => <State {...stage} /> },
]

/**
 * SettingRows calls this as a plain function, card(row), and not as an element. A hook in here
 * would therefore count as one of SettingRows and run once for each row, so it must stay free of
 * hooks.
 */
const Card = (stage: PipelineStage) => (
  <div>
    <div className="flex items-start justify-between gap-2 font-medium text-base">
      <Name {...stage} />
      <State {...stage} />
    </div>
    <p className="mt-1 flex flex-wrap items-center gap-x-3 gap-y-1 text-muted-foreground">
      <span>Orden: {stage.orden}</span>
      <span>Prob: {stage.probabilidad_default}%</span>
      {stage.es_cierre && <Closing {...stage} />}
    </p>
  </div>
)

/**
 * etapas is one page of the list, so each visit hands the offline collection the rows of that page
 * and no others.
 */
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
      card={Card}
      createText="Nueva Etapa"
      emptyText="No hay etapas registradas"
      question={({ nombre }) => ({
        title: '¿Eliminar etapa?',
        description: `¿Estás seguro de que deseas eliminar la etapa "${nombre}"? Esta acción no se puede deshacer.`,
      })}
    />
  )
}
