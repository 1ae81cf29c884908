/*
 * Shows one event in full: its badges, description and facts, then a way to sign up and the people
 * who have confirmed. Whether the event is over comes as `haTerminado` and isn't worked out from
 * the dates here. Once it is true, a badge takes the place of the sign-up button, which otherwise
 * appears only if the event asks for confirmation.
 */
import { Head } from '@inertiajs/react'
import { CalendarDays } from 'lucide-react'
import { EventKindBadge, EventModalityBadge } from '@/hr/events/EventBadges'
import { EventSignUp } from '@/hr/events/EventSignUp'
import type { ShownEvent } from '@/hr/model/events'
import { PeopleList } from '@/hr/PeopleList'
import { formatDate, formatDateTime } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

type HrEventShowProps = {
  evento: ShownEvent
  haTerminado: boolean
  /**
   * May be left out; it then counts as an empty list, and the card of people isn't drawn.
   */
  asistentes?: { id: number; nombre: string }[]
}

export default function HrEventShow({ evento, haTerminado, asistentes = [] }: HrEventShowProps) {
  // One formatter serves both start and end, so an all-day event shows no hour in either.
  const shown = evento.todo_el_dia ? formatDate : formatDateTime
  return (
    <AppLayout
      header={
        <PageHeader
          title={evento.titulo}
          subtitle={evento.tipo_label}
          icon={<CalendarDays />}
          actions={[backAction(route('rrhh.eventos.index'))]}
        />
      }
    >
      <Head title={`${evento.titulo} - RRHH`} />
      <Card title="El evento" className="flex flex-col gap-4">
        <div className="flex flex-wrap gap-1.5">
          <EventKindBadge tipo={evento.tipo} />
          <EventModalityBadge modalidad={evento.modalidad} />
          {evento.obligatorio && <Badge tone="error">Obligatorio</Badge>}
        </div>
        {evento.descripcion && <p className="whitespace-pre-line">{evento.descripcion}</p>}
        <Facts
          facts={[
            ['Inicio', shown(evento.fecha_inicio)],
            ['Término', evento.fecha_fin ? shown(evento.fecha_fin) : false],
            ['Lugar', evento.ubicacion || false],
            ['Confirmados', evento.requiere_confirmacion ? String(evento.confirmados) : false],
          ]}
        />
        {haTerminado ? (
          <Badge className="self-start">El evento ya terminó</Badge>
        ) : (
          <EventSignUp event={evento} className="self-start" />
        )}
      </Card>
      {asistentes.length > 0 && <PeopleList title="Confirmados" people={asistentes} />}
    </AppLayout>
  )
}
