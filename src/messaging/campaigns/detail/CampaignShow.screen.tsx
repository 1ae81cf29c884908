import { Head } from '@inertiajs/react'
import { Activity, Megaphone, Pause, Pencil, Play, Send, Square, UserPlus, Users } from 'lucide-react'
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { CampaignStatusBadge, ChannelMark } from '@/messaging/campaigns/CampaignStatusBadge'
import { changeCampaign } from '@/messaging/campaigns/changeCampaign'
import { AddRecipientsDialog } from '@/messaging/campaigns/detail/AddRecipientsDialog'
import { CampaignFigures, type CampaignNumbers } from '@/messaging/campaigns/detail/CampaignFigures'
import { CampaignEventIcon, campaignEventText } from '@/messaging/campaigns/detail/campaignEvents'
import { LeftOut } from '@/messaging/campaigns/detail/LeftOut'
import { StepPreview } from '@/messaging/campaigns/steps/StepPreview'
import {
  type Campaign,
  type CampaignEvent,
  type CampaignRecipient,
  type CampaignSend,
  campaignActions,
  recipientStates,
  type StepChannel,
  sendStates,
} from '@/messaging/model/campaigns'
import { isConnected, writeNow } from '@/messaging/writeNow'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, type ServerList, useServerList } from '@/shell/lists/useServerList'
import { backAction, PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import type { WhatsAppTemplate } from '@/shell/templates/templates'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'
import { TabList } from '@/ui/Tabs'

type Stamped = { created_at: string; destinatario: string }
type SendRow = CampaignSend & Stamped
type EventRow = CampaignEvent & Stamped & { canal?: StepChannel | null }

const TABS = [
  // With icons they wouldn't fit a phone.
  { value: 'destinatarios', label: 'Destinatarios' },
  { value: 'envios', label: 'Envíos' },
  { value: 'actividad', label: 'Actividad' },
  { value: 'pasos', label: 'Pasos' },
  { value: 'cifras', label: 'Cifras' },
]

type RecipientChange = (one: CampaignRecipient, word: 'quitar' | 'incluir') => Promise<void>

type CampaignShowPageProps = {
  campana: Campaign
  /** Of the open tab, where it is a list. */
  filas: LinkedData<unknown> | null
  /** Those that its steps send. */
  plantillas?: WhatsAppTemplate[]
  cifras: CampaignNumbers
  filtros?: Filters
}

export default function CampaignShowPage(props: CampaignShowPageProps) {
  const { campana, filas, cifras, plantillas = [], filtros = {} } = props
  const mayWrite = can(useUser(), 'gestionar campanas crm')
  const [isAdding, setAdding] = useState(false)
  const isPhone = useMediaQuery('(width < 48rem)')
  const list = useServerList(route('crm.herramientas.campanas.show', campana.id), filtros, {
    looks: ['seccion'],
  })
  useTenantEntityRealtime('Campana', useTenantId())
  const isOver = ['completada', 'cancelada'].includes(campana.estado)
  const changeRecipient: RecipientChange = async (one, word) => {
    const words = {
      title: `¿Quitar a ${fullName(one)}?`,
      description: 'No recibirá más mensajes de esta campaña.',
      confirmText: 'Quitar',
      variant: 'destructive',
    } as const
    if (!isConnected() || (word === 'quitar' && !(await ask(words)))) return
    await writeNow('POST', route(`crm.herramientas.campanas.destinatarios.${word}`, [campana.id, one.id]))
  }
  // The rows are those that the server sent last, whichever tab was pressed since.
  const section = String(filtros.seccion || 'destinatarios')
  return (
    <AppLayout
      header={
        <PageHeader
          title={campana.nombre}
          icon={<Megaphone />}
          badge={<CampaignStatusBadge estado={campana.estado} />}
          actions={[
            backAction(route('crm.herramientas.campanas.index')),
            ...(mayWrite ? actionsOf(campana, () => setAdding(true)) : []),
          ]}
        />
      }
    >
      <Head title={campana.nombre} />
      {campana.estado === 'programada' && (
        <p className="text-muted-foreground">Comienza el {formatDateTime(campana.fecha_inicio)}</p>
      )}
      <LeftOut
        omitidos={campana.omitidos ?? []}
        onClose={
          mayWrite
            ? () => void writeNow('POST', route('crm.herramientas.campanas.omitidos.cerrar', campana.id))
            : undefined
        }
      />
      {/* Beside the campaign's own buttons they would leave its name no room. */}
      <TabList
        value={list.value('seccion') || 'destinatarios'}
        onChange={seccion => list.choose({ seccion, estado: '', search: '' })}
        items={TABS}
        stretch={isPhone}
      />
      {section === 'pasos' ? (
        <Steps campana={campana} plantillas={plantillas} />
      ) : section === 'cifras' || !filas ? (
        <CampaignFigures cifras={cifras} />
      ) : (
        <>
          <ListFilters list={list}>
            <SearchFilter list={list} placeholder="Buscar destinatario..." />
            {section !== 'actividad' && (
              <SelectFilter
                list={list}
                name="estado"
                all="Todos los estados"
                options={(section === 'envios' ? sendStates : recipientStates).options}
              />
            )}
          </ListFilters>
          {section === 'destinatarios' && (
            <Recipients
              rows={filas.data as CampaignRecipient[]}
              list={list}
              onChange={mayWrite && !isOver ? changeRecipient : undefined}
            />
          )}
          {section === 'envios' && <Sends rows={filas.data as SendRow[]} list={list} />}
          {section === 'actividad' && <Feed rows={filas.data as EventRow[]} />}
          <LinkPager data={filas} />
        </>
      )}
      <AddRecipientsDialog open={isAdding} onClose={() => setAdding(false)} campana={campana} />
    </AppLayout>
  )
}

function actionsOf(campaign: Campaign, add: () => void): PageHeaderAction[] {
  const offers = campaignActions(campaign)
  const isPaused = campaign.estado === 'pausada'
  const all: (PageHeaderAction | false)[] = [
    offers.includes('editar') && {
      label: 'Editar',
      icon: <Pencil />,
      href: route('crm.herramientas.campanas.edit', campaign.id),
      variant: 'outline',
    },
    (!offers.includes('eliminar') || campaign.estado === 'borrador') && {
      label: 'Agregar destinatarios',
      icon: <UserPlus />,
      onClick: add,
      variant: 'outline',
    },
    offers.includes('detener') && {
      label: 'Detener',
      icon: <Square />,
      variant: 'destructive',
      onClick: () => void changeCampaign(campaign, 'detener'),
    },
    offers.includes('pausar') && {
      label: 'Pausar',
      icon: <Pause />,
      onClick: () => void changeCampaign(campaign, 'pausar'),
    },
    offers.includes('iniciar') && {
      label: isPaused ? 'Reanudar' : 'Iniciar',
      icon: <Play />,
      onClick: () => void changeCampaign(campaign, 'iniciar'),
    },
  ]
  return all.filter(action => action !== false)
}

const RECIPIENT_COLUMNS: Column<CampaignRecipient>[] = [
  {
    key: 'nombre',
    header: 'Destinatario',
    phone: 'title',
    cell: one => (
      <TwoLines
        first={fullName(one)}
        second={one.motivo ? <span className="text-warning-ink">{one.motivo}</span> : one.empresa}
      />
    ),
  },
  { key: 'email', header: 'Email', cell: ({ email }) => email || '-' },
  { key: 'telefono', header: 'Teléfono', cell: ({ telefono }) => telefono || '-' },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={recipientStates} value={estado} />,
  },
]

/** Somebody added by mistake, and back again. */
const changeOf = (change: RecipientChange): Column<CampaignRecipient> => ({
  key: 'acciones',
  header: 'Acciones',
  hasButtons: true,
  align: 'end',
  cell: one => {
    const isOut = one.estado === 'excluido'
    if (!isOut && !['pendiente', 'en_progreso'].includes(one.estado)) return null
    return (
      <Button
        variant="ghost"
        size="small"
        aria-label={`${isOut ? 'Incluir' : 'Quitar'} a ${fullName(one)}`}
        onClick={() => void change(one, isOut ? 'incluir' : 'quitar')}
      >
        {isOut ? 'Incluir' : 'Quitar'}
      </Button>
    )
  },
})

type RecipientsProps = {
  rows: CampaignRecipient[]
  list: ServerList
  onChange?: RecipientChange
}

const Recipients = ({ rows, list, onChange }: RecipientsProps) => (
  <DataTable
    label="Destinatarios"
    rows={rows}
    rowKey={({ id }) => id}
    columns={onChange ? [...RECIPIENT_COLUMNS, changeOf(onChange)] : RECIPIENT_COLUMNS}
    loading={list.loading}
    empty={
      <EmptyState
        icon={Users}
        title={list.isFiltered ? 'Nadie coincide' : 'Sin destinatarios'}
        description={
          list.isFiltered ? undefined : 'Agrega contactos de comercios, o empresas y contactos del CRM.'
        }
      />
    }
  />
)

const Steps = ({ campana, plantillas }: { campana: Campaign; plantillas: WhatsAppTemplate[] }) => (
  <>
    {(campana.descripcion || campana.fecha_inicio) && (
      <div className="card p-4">
        <Facts
          facts={[
            ['Descripción', campana.descripcion || false],
            ['Fecha de inicio', campana.fecha_inicio ? formatDateTime(campana.fecha_inicio) : false],
          ]}
        />
      </div>
    )}
    {campana.pasos.map(paso => (
      <StepPreview key={paso.id ?? paso.numero_paso} paso={paso} plantillas={plantillas} />
    ))}
  </>
)

const SEND_COLUMNS: Column<SendRow>[] = [
  {
    key: 'destinatario',
    header: 'Destinatario',
    phone: 'title',
    cell: ({ destinatario, error }) => (
      <TwoLines first={destinatario} second={error && <span className="text-error-ink">{error}</span>} />
    ),
  },
  { key: 'paso', header: 'Paso', cell: ({ numero_paso }) => `Paso ${numero_paso}` },
  { key: 'canal', header: 'Canal', cell: ({ canal }) => <ChannelMark tipo={canal} /> },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={sendStates} value={estado} />,
  },
  { key: 'created_at', header: 'Fecha', cell: ({ created_at }) => formatDateTime(created_at) },
]

const Sends = ({ rows, list }: { rows: SendRow[]; list: ServerList }) => (
  <DataTable
    label="Envíos"
    rows={rows}
    rowKey={({ id }) => id}
    columns={SEND_COLUMNS}
    loading={list.loading}
    empty={
      <EmptyState
        icon={Send}
        title={list.isFiltered ? 'Ningún envío coincide' : 'Sin envíos'}
        description={list.isFiltered ? undefined : 'Aparecen aquí cuando la campaña comienza.'}
      />
    }
  />
)

const Feed = ({ rows }: { rows: EventRow[] }) =>
  rows.length ? (
    <ul className="card divide-y divide-border">
      {rows.map(({ id, tipo, canal, destinatario, created_at }) => (
        <li key={id} className="flex items-center gap-3 px-4 py-2.5">
          <CampaignEventIcon tipo={tipo} />
          <span className="wrap-anywhere min-w-0 flex-1">
            <b className="font-medium">{destinatario}</b> {campaignEventText(tipo, canal)}
          </span>
          <time className="shrink-0 text-muted-foreground text-xs">{formatDateTime(created_at)}</time>
        </li>
      ))}
    </ul>
  ) : (
    <div className="card">
      <EmptyState
        icon={Activity}
        title="Sin actividad"
        description="Aquí verás qué hace cada destinatario."
      />
    </div>
  )
