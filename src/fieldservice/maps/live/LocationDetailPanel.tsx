/*
 * Shows the details of one map record. A person gets accuracy, speed and the time of the last
 * position; anything else is treated as a ticket, with a header in the colour of its state and
 * three tabs. Data flows down from the record, and the one piece of state kept here is the open
 * tab of the ticket view. Many optional facts are handed to Facts as false when they are empty.
 */
import { type ReactNode, useState } from 'react'
import { priorityColour, stateOf } from '@/fieldservice/maps/colours'
import { GpsSyncBadge } from '@/fieldservice/maps/live/GpsSyncBadge'
import {
  identityOf,
  type MapLocationRecord,
  type MapPerson,
  type MapState,
} from '@/fieldservice/maps/mapRecord'
import { useAvatarService, userPhotoUrl } from '@/fieldservice/maps/userPhotoUrl'
import { dateAs } from '@/lib/dates'
import { fullName } from '@/lib/people'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { Facts } from '@/ui/Facts'
import { fillOf } from '@/ui/ink'
import { TabList } from '@/ui/Tabs'

type LocationDetailPanelProps = {
  location?: MapLocationRecord
  estadosConfig: MapState[]
  onClose: () => void
}

export function LocationDetailPanel({ location, estadosConfig, onClose }: LocationDetailPanelProps) {
  if (!location) return null
  // The key on the ticket view makes another ticket start on its first tab, while a refresh of the
  // same ticket keeps the tab that was open.
  return location.tipo_ubicacion === 'usuario' ? (
    <UserDetails location={location} onClose={onClose} />
  ) : (
    <TicketDetails
      key={identityOf(location)}
      location={location}
      estadosConfig={estadosConfig}
      onClose={onClose}
    />
  )
}

/** In the company's time, wherever the map is looked at. */ export const mapTime = (
  value: string | null | undefined,
): string => dateAs('05-05-2025, 14:30', value, { empty: 'N/A', timeZone: 'America/Santiago' })

type Details = { location: MapLocationRecord; onClose: () => void }

function UserDetails({ location, onClose }: Details) {
  // `||` lets a precision of 0 fall through: 0 with an accuracy of 12 gives "12m", and neither
  // gives "?m". Speed turns from m/s into km/h, so 10 becomes 36.
  const { user, precision, accuracy, speed, tracked_at, created_at, sync_status } = location
  // Not a plain truth test, since a speed of 0 is a reading too and shows as 0 km/h.
  const hasSpeed = speed !== null && speed !== undefined
  return (
    <>
      <header className="flex items-start gap-3 border-border border-b p-4">
        <Person person={user} />
        <CloseButton onClose={onClose} />
      </header>
      <Facts
        className="p-4"
        facts={[
          ['📍 Precisión', `${precision || accuracy || '?'}m`],
          ['🚗 Velocidad', hasSpeed && `${Math.round(speed * 3.6)} km/h`],
          ['🕐 Última ubicación', mapTime(tracked_at ?? created_at)],
          ['Estado GPS', <GpsSyncBadge key="estado" status={sync_status} />],
        ]}
      />
    </>
  )
}

/**
 * The values must match the comparisons in TicketDetails; a tab without one would open empty.
 */
const TABS = [
  { value: 'ticket', label: '🎫 Ticket' },
  { value: 'tecnico', label: '👤 Técnico' },
  { value: 'ubicacion', label: '📍 Ubicación' },
]

function TicketDetails({ location, estadosConfig, onClose }: Details & { estadosConfig: MapState[] }) {
  const [tab, setTab] = useState('ticket')
  // The pill hangs on prioridad: prioridad_texto is preferred as its label, but without prioridad
  // that text isn't shown.
  const { prioridad, prioridad_texto } = location
  // One lookup feeds both the header and the state pill in the first tab, so they agree in name
  // and colour.
  const { label, colour } = stateOf(location, estadosConfig)
  return (
    <>
      <header
        className="flex items-center gap-2 px-4 py-2.5"
        style={{ backgroundColor: colour.light, color: colour.text }}
      >
        <span aria-hidden className="size-2.5 rounded-full" style={{ backgroundColor: colour.bg }} />
        <h3 className="font-semibold">{label}</h3>
        {prioridad && <Pill colour={priorityColour(prioridad).bg}>{prioridad_texto || prioridad}</Pill>}
        <CloseButton onClose={onClose} />
      </header>
      <TabList value={tab} onChange={setTab} items={TABS} className="border-border border-b px-4" />
      <div className="p-4">
        {tab === 'ticket' && (
          <TicketFacts location={location} state={<Pill colour={colour.bg}>{label}</Pill>} />
        )}
        {tab === 'tecnico' && <Crew location={location} />}
        {tab === 'ubicacion' && <Place location={location} />}
      </div>
    </>
  )
}

function TicketFacts({ location, state }: { location: MapLocationRecord; state: ReactNode }) {
  const { fecha_agendada, fecha_toma, fecha_llegada_sitio, fecha_inicio_trabajo, fecha_resolucion } = location
  // Drawn apart from the facts as running text: its line breaks are kept, and long words may break
  // anywhere.
  const { diagnostico } = location
  // An empty date gives false here, while mapTime alone would give "N/A"; of the dates below, just
  // the creation date goes that way.
  const time = (value: string | null | undefined) => (value ? mapTime(value) : false)
  return (
    <>
      <Facts
        facts={[
          ['Nº Ticket', location.numero_ticket || 'N/A'],
          ['Título', location.titulo || false],
          ['Estado', state],
          ['Servicio', location.servicio || false],
          ['Tipo', location.tipo_ticket || false],
          ['Equipo', location.equipo_marca_modelo || false],
          ['Serie', location.equipo_serie || false],
          ['Creado', mapTime(location.fecha_creacion)],
          ['Agendado', time(fecha_agendada)],
          ['Tomado', time(fecha_toma)],
          ['Llegada', time(fecha_llegada_sitio)],
          ['Inicio trabajo', time(fecha_inicio_trabajo)],
          ['Resuelto', time(fecha_resolucion)],
        ]}
      />
      {diagnostico && (
        <div className="mt-3">
          <h4 className="font-medium">Diagnóstico:</h4>
          <p className="wrap-anywhere whitespace-pre-line">{diagnostico}</p>
        </div>
      )}
    </>
  )
}

function Crew({ location: { tecnico_asignado, coordinador } }: { location: MapLocationRecord }) {
  // The id decides, not the object: a technician without one counts as none, and then the
  // coordinator isn't shown either.
  if (!tecnico_asignado?.id) return <p className="text-muted-foreground">Sin técnico asignado</p>
  return (
    <>
      <div className="flex items-start gap-3">
        <Person person={tecnico_asignado} />
      </div>
      {coordinador && (
        <p className="mt-3">
          <span className="text-muted-foreground">Coordinador:</span> {fullName(coordinador)}
        </p>
      )}
    </>
  )
}

function Place({ location: { punto_servicio, cliente } }: { location: MapLocationRecord }) {
  // The service point wins over the client: when a record has both, the client's phone and email
  // don't appear.
  if (punto_servicio) {
    const { nombre, codigo_referencia, direccion, comuna } = punto_servicio
    return (
      <Facts
        facts={[
          ['Punto', nombre],
          ['Código', codigo_referencia || false],
          ['Dirección', direccion || false],
          ['Comuna', comuna || false],
        ]}
      />
    )
  }
  if (!cliente) return <p className="text-muted-foreground">Sin ubicación asociada</p>
  const { nombre, telefono, email, direccion } = cliente
  return (
    <Facts
      facts={[
        ['Cliente', nombre],
        ['Teléfono', telefono || false],
        ['Email', email || false],
        ['Dirección', direccion || false],
      ]}
    />
  )
}

/**
 * Gives a fragment, so the caller has to put it in a flex row; avatar and text become that row's
 * items.
 */
function Person({ person }: { person?: MapPerson | null }) {
  const avatarService = useAvatarService()
  const name = fullName(person)
  return (
    <>
      <Avatar name={name} src={userPhotoUrl(person, avatarService)} className="size-10" />
      <div className="min-w-0">
        <h3 className="truncate font-semibold">{name}</h3>
        <p className="truncate text-muted-foreground">{person?.email}</p>
      </div>
    </>
  )
}

/**
 * The text is white whatever colour comes in; the background goes through fillOf instead of being
 * used raw.
 */
const Pill = ({ colour, children }: { colour: string; children: ReactNode }) => (
  <span
    className="rounded-full px-2 py-0.5 font-medium text-white text-xs"
    style={{ backgroundColor: fillOf(colour) }}
  >
    {children}
  </span>
)

/**
 * The left auto margin pushes it to the far end of the flex header it stands in.
 */
const CloseButton = ({ onClose }: { onClose: () => void }) => (
  <Button variant="ghost" size="icon" aria-label="Cerrar" className="-mr-2 ml-auto" onClick={onClose}>
    ✕
  </Button>
)
