/*
 * Lists the call centre's campaigns by type and lets staff start or stop them. The chosen type is
 * part of the key under which the data is held, so another choice means other data. A press runs
 * one request, marks its button as under way and, if it succeeded, tells the central data, whose
 * next reading brings the campaign's new state. Nothing is switched in the table beforehand.
 */
import { CirclePlay, CircleStop, ListFilter, LoaderCircle, Megaphone } from 'lucide-react'
import { useState } from 'react'
import { readCampaigns, type TypedCampaign } from '@/callcentre/campaigns/readCampaigns'
import { CentralList, CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { useCentral } from '@/callcentre/frame/useCentral'
import { act as askFor } from '@/callcentre/frame/useSync'
import { campaignTypes } from '@/callcentre/model/channels'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { NativeSelect } from '@/ui/Field'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { Settling } from '@/ui/Settling'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * 'all' is added here in front of the real types, and readCampaigns receives it like any of them.
 */
const TYPES = [{ value: 'all', label: 'Todas' }, ...campaignTypes.options]
type Action = 'start' | 'stop'
/**
 * The type belongs in the key as well as the id, since campaigns of different types may share a
 * number. Type 'preview', id 12 and 'stop' give 'preview-12-stop'.
 */
const keyOf = ({ type, id }: TypedCampaign, action: Action) => `${type}-${id}-${action}`

export default function CentralCampaignsPage() {
  const [type, setType] = useState('all')
  const central = useCentral(`campañas ${type}`, {
    read: signal => readCampaigns(type, signal),
    failed: 'Error al obtener campañas',
  })
  const campaigns = central.data ?? []
  // Another type's campaigns never stand under the new choice while its own are awaited.
  const isFilling = central.isFilling || (central.loading && !central.isOwn)
  // Holds the key of the one action being carried out. While it is set the buttons of all rows are
  // disabled, so a second action can't overwrite it.
  const [underWay, setUnderWay] = useState<string>()

  // The type sent is the campaign's own, not the one chosen above the table, which may be 'all'.
  const act = async (campaign: TypedCampaign, action: Action) => {
    setUnderWay(keyOf(campaign, action))
    const place = { type: campaign.type, campaignId: campaign.id }
    const url =
      action === 'start'
        ? route('admin.central.campanas.start', place)
        : route('admin.central.campanas.stop', place)
    // When the request didn't succeed the list is left alone, and the button can be pressed again.
    if (await askFor(url)) central.saved()
    setUnderWay(undefined)
  }
  // A campaign without a name is called by its number: id 12 becomes "Campaña #12".
  const columns: Column<TypedCampaign>[] = [
    { key: 'name', header: 'Nombre', cell: ({ id, name }) => name || `Campaña #${id}` },
    { key: 'type', header: 'Tipo', cell: ({ type }) => <StatusBadge of={campaignTypes} value={type} /> },
    {
      key: 'active',
      header: 'Estado',
      cell: ({ active }) => (
        <Badge tone={active ? 'primary' : 'neutral'}>{active ? 'Activa' : 'Inactiva'}</Badge>
      ),
      phone: 'corner',
    },
    {
      key: 'actions',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      cell: campaign => {
        // The button offers the opposite of the present state. An active campaign 12 has a key
        // ending in '12-stop'; once the list says that it is inactive the key ends in '12-start',
        // and with it Settling is mounted afresh.
        const action = campaign.active ? 'stop' : 'start'
        const key = keyOf(campaign, action)
        // The spinner turns just in the row that was pressed; the others keep their icons while
        // disabled.
        const Icon = underWay === key ? LoaderCircle : campaign.active ? CircleStop : CirclePlay
        return (
          // A double press would stop the campaign that it has just started.
          <Settling key={key}>
            <Button
              size="small"
              variant={campaign.active ? 'destructive' : 'outline'}
              // Until the list has come again, the button still says what the campaign was.
              disabled={underWay !== undefined || central.loading}
              onClick={() => void act(campaign, action)}
            >
              <Icon className={underWay === key ? 'animate-spin' : undefined} />
              {campaign.active ? 'Detener' : 'Iniciar'}
            </Button>
          </Settling>
        )
      },
    },
  ]
  // CentralList gets the isFilling worked out above in place of central's own, so a change of type
  // shows the placeholder rows. It also has the words for an empty list, which is why the table's
  // own are null.
  return (
    <CentralPage
      title="Campañas"
      subtitle="Gestión de campañas IVR, Preview, Progressive y Predictive"
      icon={<Megaphone />}
      badge={campaigns.length > 0 && <Badge>{counted(campaigns.length, 'campaña')}</Badge>}
      actions={[refreshAction(central.reload, { busy: central.loading })]}
      error={central.error}
    >
      <div className="flex items-center gap-2">
        <ListFilter className="size-4 text-muted-foreground" aria-hidden />
        <NativeSelect
          aria-label="Tipo de campaña"
          className="w-[180px]!"
          options={TYPES}
          value={type}
          onChange={event => setType(event.target.value)}
        />
      </div>
      <CentralList
        of={{ isKnown: central.isKnown, isFilling }}
        count={campaigns.length}
        icon={Megaphone}
        empty={
          type === 'all' ? 'No hay campañas configuradas.' : `No hay campañas de tipo ${type} configuradas.`
        }
        placeholder={
          <div className="card">
            <PlaceholderRows rows={3} />
          </div>
        }
      >
        <DataTable
          label="Campañas"
          rows={campaigns}
          rowKey={({ type, id }) => `${type}-${id}`}
          columns={columns}
          empty={null}
        />
      </CentralList>
    </CentralPage>
  )
}
