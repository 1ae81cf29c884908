/*
 * Shows one page of campaigns with filters, paging and a menu per row. The rows arrive as page
 * props from the server. The filters, the table's loading state and the wording of the empty state
 * share one `list` object, so they agree on what is being asked for. The right to write is worked
 * out once by the page and handed down to the row menu, where it is combined with what the
 * campaign itself permits.
 */
import { Head, Link } from '@inertiajs/react'
import { Copy, Eye, Megaphone, Pause, Pencil, Play, Plus, Square, Trash2 } from 'lucide-react'
import { formatDate } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { CampaignStatusBadge, ChannelMark } from '@/messaging/campaigns/CampaignStatusBadge'
import { changeCampaign } from '@/messaging/campaigns/changeCampaign'
import { type Campaign, campaignActions, campaignStates } from '@/messaging/model/campaigns'
import { writeNow } from '@/messaging/writeNow'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { ButtonLink } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem } from '@/ui/Menu'

/**
 * A campaign with extras that may be absent from a row. The count columns turn an undefined count
 * into 0, and `created_at` goes to `formatDate` even when it is undefined.
 */
type Row = Campaign & { destinatarios_count?: number; envios_count?: number; created_at?: string }

/**
 * Kept outside the component, so every render passes the same array. The cells depend on nothing
 * but their row; whatever needs the user's rights belongs in the `actions` of the table.
 */
const COLUMNS: Column<Row>[] = [
  {
    key: 'nombre',
    header: 'Campaña',
    width: '28%',
    phone: 'title',
    // The name links to the same page as "Ver" in the row menu, so a reader without write
    // permission can open a campaign both ways.
    cell: ({ id, nombre, descripcion }) => (
      <TwoLines
        first={
          <Link href={route('crm.herramientas.campanas.show', id)} className="hover:underline">
            {nombre}
          </Link>
        }
        second={descripcion}
      />
    ),
  },
  { key: 'tipo', header: 'Canales', cell: ({ tipo }) => <ChannelMark tipo={tipo} /> },
  {
    key: 'estado',
    header: 'Estado',
    width: '9rem',
    phone: 'corner',
    cell: ({ estado }) => <CampaignStatusBadge estado={estado} />,
  },
  { key: 'pasos', header: 'Pasos', width: '4.5rem', cell: ({ pasos }) => pasos.length },
  {
    key: 'destinatarios',
    header: 'Destinatarios',
    width: '8rem',
    // The default covers undefined only: a row without the count shows 0, while a null would pass
    // through unchanged.
    cell: ({ destinatarios_count = 0 }) => destinatarios_count,
  },
  { key: 'envios', header: 'Envíos', width: '5rem', cell: ({ envios_count = 0 }) => envios_count },
  { key: 'created_at', header: 'Creada', width: '7.5rem', cell: ({ created_at }) => formatDate(created_at) },
]
/**
 * Choices for the `tipo` filter. The values are the strings that a campaign's `tipo` holds, and
 * "mixta" is the kind whose steps each pick their own channel.
 */
const KINDS = [
  { value: 'email', label: 'Email' },
  { value: 'whatsapp', label: 'WhatsApp' },
  { value: 'mixta', label: 'Mixta' },
]

/**
 * `campanas` carries both the rows, under `data`, and what the pager needs, so the table gets
 * `campanas.data` while `LinkPager` gets the whole object.
 */
type CampaignListPageProps = { campanas: LinkedData<Row>; filtros?: Filters }

export default function CampaignListPage({ campanas, filtros = {} }: CampaignListPageProps) {
  // Starts from the filters that the server sent back, so the controls show what the rows were
  // selected by. Without `filtros` it starts from an empty object.
  const list = useServerList(route('crm.herramientas.campanas.index'), filtros)
  // One answer for three places: the header button, the button of the empty list, and the row
  // menu.
  const mayWrite = can(useUser(), 'gestionar campanas crm')
  const create = route('crm.herramientas.campanas.create')
  // Called for its effect alone, as nothing is returned to the page. Being a hook, it has to run
  // on every render, before any conditional return that may be added.
  useTenantEntityRealtime('Campana', useTenantId())
  return (
    <AppLayout
      header={
        <PageHeader
          title="Campañas"
          subtitle="Emails y mensajes de WhatsApp en varios pasos"
          icon={<Megaphone />}
          actions={mayWrite ? [{ label: 'Nueva Campaña', icon: <Plus />, href: create }] : []}
        />
      }
    >
      <Head title="Campañas" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar campañas..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={campaignStates.options} />
        <SelectFilter list={list} name="tipo" all="Todos los canales" options={KINDS} />
      </ListFilters>
      <DataTable
        label="Campañas"
        rows={campanas.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        actions={campaign => <CampaignMenu campaign={campaign} mayWrite={mayWrite} />}
        empty={
          <EmptyState
            icon={Megaphone}
            title={list.isFiltered ? 'Ninguna campaña coincide' : 'Todavía no hay campañas'}
            description="Una campaña escribe a muchas personas, paso a paso."
            action={mayWrite && !list.isFiltered && <ButtonLink href={create}>Crear la primera</ButtonLink>}
          />
        }
      />
      <LinkPager data={campanas} />
    </AppLayout>
  )
}

/**
 * Builds the menu from two sources: `campaignActions` says what this campaign permits, and
 * `mayWrite` says whether the user gets any of it. "Ver" needs neither. "Duplicar" checks
 * `mayWrite` directly, so it is offered whatever state the campaign is in.
 */
function CampaignMenu({ campaign, mayWrite }: { campaign: Row; mayWrite: boolean }) {
  const { id, estado } = campaign
  // An empty list makes each `includes` below false, so one check here hides edit, start, pause,
  // stop and delete together. A paused campaign is resumed through the same "iniciar" action as a
  // first start; `estado` merely changes the label to "Reanudar".
  const offers = mayWrite ? campaignActions(campaign) : []
  return (
    <>
      <MenuItem icon={<Eye />} render={<Link href={route('crm.herramientas.campanas.show', id)} />}>
        Ver
      </MenuItem>
      {offers.includes('editar') && (
        <MenuItem icon={<Pencil />} render={<Link href={route('crm.herramientas.campanas.edit', id)} />}>
          Editar
        </MenuItem>
      )}
      {offers.includes('iniciar') && (
        <MenuItem icon={<Play />} onClick={() => void changeCampaign(campaign, 'iniciar')}>
          {estado === 'pausada' ? 'Reanudar' : 'Iniciar'}
        </MenuItem>
      )}
      {offers.includes('pausar') && (
        <MenuItem icon={<Pause />} onClick={() => void changeCampaign(campaign, 'pausar')}>
          Pausar
        </MenuItem>
      )}
      {offers.includes('detener') && (
        <MenuItem icon={<Square />} destructive onClick={() => void changeCampaign(campaign, 'detener')}>
          Detener
        </MenuItem>
      )}
      {mayWrite && (
        <MenuItem
          icon={<Copy />}
          onClick={() => void writeNow('POST', route('crm.herramientas.campanas.duplicar', id))}
        >
          Duplicar
        </MenuItem>
      )}
      {offers.includes('eliminar') && (
        <MenuItem icon={<Trash2 />} destructive onClick={() => void changeCampaign(campaign, 'eliminar')}>
          Eliminar
        </MenuItem>
      )}
    </>
  )
}
