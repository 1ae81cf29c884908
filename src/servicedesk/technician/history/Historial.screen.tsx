/*
 * Lists finished incidents and tasks, with a search and filters that the server applies. The
 * filters prop feeds useServerList, which asks for incidentes alone, and the rows arrive again as
 * props for the cards or the table. Reporting a trip puts the row's id into reported, which brings
 * up the expense dialog; once an expense is created, only incidentes is reloaded. Without a
 * connection the rows stay readable while search, filters and pager are switched off.
 */
import { Head, router } from '@inertiajs/react'
import { ArrowLeft, History, Wifi, WifiOff } from 'lucide-react'
import { useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { useIsStandalone } from '@/lib/device/useIsStandalone'
import type { LinkedData } from '@/lib/page'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { HistoryCards } from '@/servicedesk/technician/history/HistoryCards'
import { HistoryTable } from '@/servicedesk/technician/history/HistoryTable'
import type { HistoryRow } from '@/servicedesk/technician/history/historyRow'
import { useCleanAddress } from '@/servicedesk/technician/history/useCleanAddress'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { SearchFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { RegistrarRendicionModal } from '@/shell/visits/expenses/RegistrarRendicionModal'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Checkbox } from '@/ui/Checkbox'
import { EmptyState } from '@/ui/EmptyState'

const KINDS = [
  { value: 'solo_tareas', label: 'Solo Tareas' },
  { value: 'solo_incidentes', label: 'Solo Incidentes' },
  { value: 'cerrado_exitoso', label: 'Exitosos' },
  { value: 'cerrado_sin_exito', label: 'Sin Éxito' },
]

/**
 * Used when the page comes without incidentes. Its empty data leads to the empty state and its
 * total to "0 registros", so the code below needs no test for a missing list.
 */
const NOTHING: LinkedData<HistoryRow> = { data: [], from: null, to: null, total: 0, links: [] }

/**
 * Both props are optional, so the screen can be drawn before it has either rows or filters.
 */
type HistorialProps = { incidentes?: LinkedData<HistoryRow>; filters?: Filters }

/** What the technician has finished, and the trips that are still to be reported. */
export default function Historial({ incidentes = NOTHING, filters = {} }: HistorialProps) {
  useCleanAddress()
  const { isOnline } = useOnlineStatus()
  // Affects nothing but the PWA badge, which is hidden on phones like the one for the connection.
  const isStandalone = useIsStandalone()
  const { isMobile } = useDeviceDetection()
  // Picks the three filters this screen has controls for; one that is not set is undefined.
  const { search, sin_rendicion, filtro } = filters
  // Holds the values that the controls show and change. sin_rendicion is a text and not a boolean:
  // the box writes "1" when ticked and an empty text when not, and it counts as ticked only at
  // exactly "1". Naming incidentes under only limits a reload to the rows, and the other props of
  // the page stay as they are.
  const list = useServerList(
    route('qpl.mi-panel.historial'),
    { search, sin_rendicion, filtro },
    {
      only: ['incidentes'],
      wait: 500,
      silentOffline: true,
    },
  )
  /** The task whose trip is being reported. */
  const [reported, setReported] = useState<number | null>(null)
  // A missing total counts as 0. The badge reads "1 registro" for one and "registros" for every
  // other number, 0 included.
  const total = incidentes.total ?? 0

  // The capital letter matters, because JSX takes a lower-case tag for an HTML element.
  // HistoryCards and HistoryTable receive the same props, so a single place below draws whichever
  // was chosen, and a prop added for one has to suit the other as well.
  const Rows = isMobile ? HistoryCards : HistoryTable
  // The disabled fieldset switches off the form controls inside it, but links do not obey it, so
  // the pager is made inert instead, which keeps clicks and focus away. The dialog is mounted only
  // while reported holds an id, so each opening starts afresh and nothing typed for one task
  // carries over to the next. The comparison with null, rather than a test for truth, lets an id
  // of 0 count too. Closing the dialog sets reported back to null and leaves the list as it is;
  // the reload belongs to a created expense alone.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Historial"
          subtitle="Incidentes y tareas finalizados"
          icon={<History />}
          badge={
            <span className="flex items-center gap-2">
              <Badge icon={false}>
                {total} registro{total === 1 ? '' : 's'}
              </Badge>
              {isStandalone && (
                <Badge tone="info" icon={<Wifi />} className="max-phone:hidden">
                  PWA
                </Badge>
              )}
              <Badge
                tone={isOnline ? 'success' : 'neutral'}
                icon={isOnline ? <Wifi /> : <WifiOff />}
                className="max-phone:hidden"
              >
                {isOnline ? 'Online' : 'Offline'}
              </Badge>
            </span>
          }
          actions={[
            {
              label: 'Activos',
              isBack: true,
              icon: <ArrowLeft />,
              href: route('qpl.mi-panel.mis-incidentes'),
              variant: 'outline',
              disabled: !isOnline,
            },
          ]}
        />
      }
    >
      <Head title="Historial - Técnico" />
      {!isOnline && <Alert tone="warning">Modo offline. Los datos pueden no estar actualizados.</Alert>}
      <search>
        <fieldset disabled={!isOnline} className="flex flex-wrap items-center gap-x-4 gap-y-2">
          <SearchFilter list={list} placeholder="Buscar por ticket, comercio, código..." />
          <select
            aria-label="Mostrar"
            className="control w-auto max-phone:flex-1"
            value={list.value('filtro')}
            onChange={event => list.type('filtro', event.target.value)}
          >
            <option value="">Todos</option>
            {KINDS.map(({ value, label }) => (
              <option key={value} value={value}>
                {label}
              </option>
            ))}
          </select>
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
          <label className="flex min-h-control items-center gap-2">
            <Checkbox
              className="max-phone:size-5"
              checked={list.value('sin_rendicion') === '1'}
              onCheckedChange={isChecked => list.type('sin_rendicion', isChecked ? '1' : '')}
            />
            Sin rendición
          </label>
        </fieldset>
      </search>
      {incidentes.data.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={History}
            title="No hay registros finalizados"
            description="Las tareas e incidentes completados aparecerán aquí, ordenados por fecha."
          />
        </div>
      ) : (
        <Rows rows={incidentes.data} isOnline={isOnline} onReport={({ id }) => setReported(id)} />
      )}
      <div inert={!isOnline} className="inert:opacity-50">
        <LinkPager data={incidentes} />
      </div>
      {reported !== null && (
        <RegistrarRendicionModal
          open
          onClose={() => setReported(null)}
          tareaId={reported}
          numeroVisita={1}
          onRendicionCreada={() => router.reload({ only: ['incidentes'] })}
        />
      )}
    </AppLayout>
  )
}
