import { Head, router } from '@inertiajs/react'
import { CalendarDays, Plus, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppointmentDetailSheet } from '@/messaging/calendar/AppointmentDetailSheet'
import { type Agent, AppointmentDialog } from '@/messaging/calendar/AppointmentDialog'
import { AppointmentStatsCards } from '@/messaging/calendar/AppointmentStatsCards'
import { AvailabilityRuleDialog } from '@/messaging/calendar/AvailabilityRuleDialog'
import { ProfessionalCards, RuleCards } from '@/messaging/calendar/CalendarSettings'
import { type LinkableUser, ProfessionalDialog } from '@/messaging/calendar/ProfessionalDialog'
import {
  type Appointment,
  type AppointmentState,
  type AppointmentStats,
  type AvailabilityRule,
  appointmentStates,
  clientOf,
  clockTime,
  colorOfProfessional,
  minutesOf,
  PROFESSIONAL_COLORS,
  type Professional,
  professionalName,
  shortTime,
  stateOf,
  takesPlace,
} from '@/messaging/model/appointments'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SelectFilter } from '@/shell/lists/ListFilters'
import { CALENDAR_PLACE, useCalendarPlace } from '@/shell/lists/useCalendarPlace'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Calendar } from '@/ui/Calendar'

const TABS = [
  // With icons they wouldn't fit a phone.
  { value: 'calendario', label: 'Calendario' },
  { value: 'profesionales', label: 'Profesionales' },
  { value: 'configuracion', label: 'Configuración' },
]

type AppointmentCalendarPageProps = {
  citas?: Appointment[]
  estadisticas?: AppointmentStats | null
  profesionales?: Professional[]
  agentes?: Agent[]
  disponibilidades?: AvailabilityRule[]
  usuarios?: LinkableUser[]
  filtros?: Filters
}

/** What a dialog is about; nothing for a new record. */
type Opened<Record> = { record: Record | null; open: boolean }
const CLOSED = { record: null, open: false }

export default function AppointmentCalendarPage(props: AppointmentCalendarPageProps) {
  const { citas = [], estadisticas, profesionales = [], agentes = [], disponibilidades = [] } = props
  const { usuarios = [], filtros = {} } = props
  const mayWrite = can(useUser(), 'gestionar calendario whatsapp')
  const [tab, setTab] = useTabInAddress(TABS)
  const place = useCalendarPlace()
  const [dialog, setDialog] = useState<Opened<Partial<Appointment>> & { modo: 'crear' | 'editar' }>({
    ...CLOSED,
    modo: 'crear',
  })
  const [looked, setLooked] = useState<{ cita: Appointment | null; open: boolean }>({
    cita: null,
    open: false,
  })
  const [professional, setProfessional] = useState<Opened<Professional>>(CLOSED)
  const [rule, setRule] = useState<Opened<AvailabilityRule>>(CLOSED)
  const list = useServerList(route('whatsapp.calendario.index'), filtros, {
    only: ['citas', 'estadisticas', 'filtros'],
    looks: ['desde', 'hasta', ...CALENDAR_PLACE],
  })
  useTenantEntityRealtime('Cita', useTenantId())

  // An appointment that a filter has taken off the list stays open as it was.
  const shown = citas.find(({ id }) => id === looked.cita?.id) ?? looked.cita
  /** With the professional whose appointments are on show: any other's wouldn't appear there. */
  const add = (record: Partial<Appointment> = {}) => {
    const id_profesional = profesionales.find(({ id }) => String(id) === list.value('profesional'))?.id
    setDialog({ modo: 'crear', open: true, record: { ...record, id_profesional } })
  }
  const addAt = (start: string) => {
    const [fecha = '', from] = start.split('T')
    const until = from && clockTime(Math.min(minutesOf(from) + 60, 23 * 60 + 30))
    add({ fecha, hora_inicio: from, hora_fin: until })
  }
  const main: Record<string, PageHeaderAction> = {
    calendario: {
      label: 'Nueva Cita',
      icon: <Plus />,
      onClick: () => add(),
    },
    profesionales: {
      label: 'Nuevo Profesional',
      icon: <Plus />,
      onClick: () => setProfessional({ record: null, open: true }),
    },
    configuracion: {
      label: 'Nueva Regla',
      icon: <Plus />,
      onClick: () => setRule({ record: null, open: true }),
    },
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Calendario de Citas"
          subtitle="Reservas de tus clientes por WhatsApp"
          icon={<CalendarDays />}
          tabs={{ value: tab, onChange: setTab, items: TABS }}
          actions={[
            { label: 'Actualizar', icon: <RefreshCw />, variant: 'outline', onClick: () => router.reload() },
            ...(mayWrite ? [main[tab]!] : []),
          ]}
        />
      }
    >
      <Head title="Calendario de Citas" />
      {tab === 'calendario' && (
        <>
          <AppointmentStatsCards estadisticas={estadisticas} loading={list.loading} />
          <ListFilters list={list}>
            {/* Without a search above them, two choices share a row of a phone. */}
            <div className="contents">
              <SelectFilter
                list={list}
                name="profesional"
                all="Todos los profesionales"
                options={profesionales.map(one => ({ value: one.id, label: professionalName(one) }))}
              />
              <SelectFilter
                list={list}
                name="estado"
                all="Todos los estados"
                options={appointmentStates.options}
              />
            </div>
          </ListFilters>
          <Calendar
            {...place}
            label="Citas"
            events={citas.map(eventOf)}
            hours={hoursOf(citas)}
            wholeDays={false}
            onRange={({ from, to }) => {
              // It names its first range too, which is on the page already.
              if (from !== list.value('desde') || to !== list.value('hasta'))
                list.choose({ desde: from, hasta: to })
            }}
            onOpen={({ id }) => setLooked({ cita: citas.find(one => one.id === id) ?? null, open: true })}
            onAdd={mayWrite ? addAt : undefined}
          />
        </>
      )}
      {tab === 'profesionales' && (
        <ProfessionalCards
          profesionales={profesionales}
          onEdit={mayWrite ? record => setProfessional({ record, open: true }) : undefined}
        />
      )}
      {tab === 'configuracion' && (
        <RuleCards
          disponibilidades={disponibilidades}
          onEdit={mayWrite ? record => setRule({ record, open: true }) : undefined}
        />
      )}
      <AppointmentDetailSheet
        open={looked.open}
        cita={shown}
        onClose={() => setLooked({ ...looked, open: false })}
        onSave={cita => {
          setLooked(now => ({ ...now, cita }))
          router.reload({ only: ['citas', 'estadisticas'] })
        }}
        onEdit={
          mayWrite
            ? () => {
                setLooked({ ...looked, open: false })
                setDialog({ modo: 'editar', open: true, record: shown })
              }
            : undefined
        }
      />
      <AppointmentDialog
        open={dialog.open}
        modo={dialog.modo}
        cita={citas.find(({ id }) => id === dialog.record?.id) ?? dialog.record}
        agentes={agentes}
        profesionales={profesionales}
        citas={citas}
        onClose={() => setDialog({ ...dialog, open: false })}
      />
      <ProfessionalDialog
        open={professional.open}
        profesional={newest(professional.record, profesionales)}
        usuarios={usuarios}
        nextColor={PROFESSIONAL_COLORS[profesionales.length % PROFESSIONAL_COLORS.length]!}
        onClose={() => setProfessional({ ...professional, open: false })}
      />
      <AvailabilityRuleDialog
        open={rule.open}
        disponibilidad={newest(rule.record, disponibilidades)}
        onClose={() => setRule({ ...rule, open: false })}
      />
    </AppLayout>
  )
}

/** As colleagues have left it since the dialog opened: the form takes up what its person doesn't change. */
const newest = <Row extends { id: number }>(opened: Row | null, rows: Row[]): Row | null =>
  rows.find(({ id }) => id === opened?.id) ?? opened

/** Before the name, since the colour says whose appointment it is. */
const SIGNS: Partial<Record<AppointmentState, string>> = {
  pendiente: '?',
  completada: '✓',
  cancelada: '✕',
  no_asistio: '✕',
}

/** In the professional's colour; those that won't take place, or didn't, are grey. */
function eventOf(cita: Appointment) {
  const state = stateOf(cita)
  const name = clientOf(cita).nombre || 'Sin nombre'
  const who = cita.profesional_nombre || (cita.profesional && professionalName(cita.profesional))
  return {
    id: cita.id,
    title: [SIGNS[state], name].filter(Boolean).join(' '),
    note: [who, appointmentStates.label(state)].filter(Boolean).join(' · '),
    start: `${cita.fecha}T${shortTime(cita.hora_inicio)}`,
    end: `${cita.fecha}T${shortTime(cita.hora_fin)}`,
    ...(takesPlace(cita) ? { color: colorOfProfessional(cita.profesional) } : { tone: 'neutral' as const }),
    dashed: state === 'pendiente',
  }
}

/** From 07:00 to 22:00, and longer where an appointment needs it. */
function hoursOf(citas: Appointment[]) {
  const starts = citas.map(({ hora_inicio }) => shortTime(hora_inicio))
  const ends = citas.map(({ hora_fin }) => shortTime(hora_fin))
  return {
    from: starts.reduce((first, time) => (time && time < first ? `${time.slice(0, 2)}:00` : first), '07:00'),
    to: ends.reduce((last, time) => (time > last ? '24:00' : last), '22:00'),
  }
}
