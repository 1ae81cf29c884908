/*
 * Draws the agents' page for one incident: a header with its state, the cards in two columns, and
 * the dialog that escalates to field work. The page props enter at IncidenteShow, which passes
 * them under a key to Incident; that one works out the viewer's rights and hands the record down
 * to the cards. The notes, merchant and serials cards bring their own forms and requests, so the
 * only state kept here is whether the escalation dialog is open.
 */
import { Head } from '@inertiajs/react'
import { ClipboardList, MapPinPlus } from 'lucide-react'
import { useState } from 'react'
import { routeIfKnown } from '@/lib/routes'
import { can, tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AssignmentCard } from '@/servicedesk/incidents/assignment/AssignmentCard'
import { AttachmentsCard } from '@/servicedesk/incidents/page/AttachmentsCard'
import { CallsCard } from '@/servicedesk/incidents/page/CallsCard'
import {
  ComerciosAsociadosCard,
  type RelatedMerchant,
} from '@/servicedesk/incidents/page/ComerciosAsociadosCard'
import { ContactsCard } from '@/servicedesk/incidents/page/ContactsCard'
import { HistorialActividadesCard } from '@/servicedesk/incidents/page/HistorialActividadesCard'
import { MerchantCard } from '@/servicedesk/incidents/page/MerchantCard'
import { NotesCard } from '@/servicedesk/incidents/page/NotesCard'
import { type StaffChoice, staffFor } from '@/servicedesk/incidents/page/people'
import { SeriesIncidenteCard } from '@/servicedesk/incidents/page/SeriesIncidenteCard'
import { useIncidentNews } from '@/servicedesk/incidents/page/useIncidentNews'
import { VisitWindowsCard } from '@/servicedesk/incidents/page/VisitWindowsCard'
import { WaitingChanges } from '@/servicedesk/incidents/page/WaitingChanges'
import { WhatsAppCard } from '@/servicedesk/incidents/whatsapp/WhatsAppCard'
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'
import { type IncidentRecord, merchantName } from '@/servicedesk/model/incident'
import { parseEstadoConDetalle } from '@/servicedesk/model/incidenteFormatters'
import { EscalarTerrenoModal } from '@/servicedesk/tasks/EscalarTerrenoModal'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'

type IncidenteShowProps = {
  incidente: IncidentRecord
  /** The acquirer for whom the service desk works. */
  nombreEmpresaCliente?: string
  comerciosAsociados?: RelatedMerchant[]
  agentes?: StaffChoice[]
  tiposNotasPredefinidas?: Record<string, string>
  tareasTerreno?: FieldTaskRecord[]
}

/** The agents' page for one incident. Each incident has dialogs and drafts of its own. */
export default function IncidenteShow(props: IncidenteShowProps) {
  // React throws the whole subtree away when the key changes. Going from incident 7 to incident 8
  // starts with closed dialogs and empty drafts, while fresh props for incident 7 keep the key,
  // and with it whatever is being typed.
  return <Incident key={props.incidente.id} {...props} />
}

/**
 * The defaults stand in for undefined only. A prop that arrives as null goes through as null, so a
 * list must be left out or sent as an array.
 */
function Incident({
  incidente,
  nombreEmpresaCliente = 'Cliente',
  comerciosAsociados = [],
  agentes = [],
  tiposNotasPredefinidas = {},
  tareasTerreno = [],
}: IncidenteShowProps) {
  const user = useUser()
  const canEdit = can(user, 'editar incidentes')
  // Called for its effect, as nothing it returns is used here. Being a hook, it has to stay at the
  // top level and run on each render.
  useIncidentNews(incidente, tenantId(user))
  const name = merchantName(incidente)
  const state = parseEstadoConDetalle(incidente.estado)
  // Spread into the cards that need both the record and the right to edit it. A card that is given
  // `incidente` alone, like the activity history, learns nothing about that right from here.
  const shared = { incidente, canEdit }
  // Independent of canEdit: a user may hold either right without the other.
  const canEscalate = can(user, 'qpl.tareas.crear')
  const [isEscalating, setEscalating] = useState(false)

  // Source order is what narrow screens show: assignment and history, then the working cards, then
  // the associated merchants. From 76rem on, the first and last blocks move to the 22rem column at
  // the right, and the middle one fills column 1 across both rows. The second row is 1fr so that
  // it takes up the spare height of the long column; otherwise the two blocks at the right could
  // drift apart.
  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          subtitle={`${incidente.incidente} · ${nombreEmpresaCliente}`}
          icon={<ClipboardList />}
          badge={<Badge look={state.class}>{state.label}</Badge>}
          backHref={routeIfKnown('qpl.incidentes.index')}
          actions={
            canEscalate
              ? [
                  {
                    label: 'Escalar a terreno',
                    icon: <MapPinPlus />,
                    variant: 'outline',
                    // The one place that opens the dialog. The modal is rendered for everybody,
                    // but without the right the list of actions is empty and isEscalating stays
                    // false.
                    onClick: () => setEscalating(true),
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title={`${incidente.incidente} ${name}`} />
      <WaitingChanges incidente={incidente.id} />
      <div className="grid grid-cols-1 items-start gap-4 min-[76rem]:grid-cols-[minmax(0,1fr)_22rem] min-[76rem]:grid-rows-[auto_1fr]">
        <div className="flex min-w-0 flex-col gap-4 min-[76rem]:col-start-2">
          <AssignmentCard {...shared} agentes={agentes} />
          <HistorialActividadesCard incidente={incidente} />
        </div>
        <div className="flex min-w-0 flex-col gap-4 min-[76rem]:col-start-1 min-[76rem]:row-span-2 min-[76rem]:row-start-1">
          <NotesCard {...shared} types={tiposNotasPredefinidas} />
          <MerchantCard {...shared} />
          <ContactsCard {...shared} />
          <VisitWindowsCard {...shared} />
          <SeriesIncidenteCard {...shared} tareasTerreno={tareasTerreno} />
          <CallsCard {...shared} />
          <WhatsAppCard {...shared} />
          <AttachmentsCard {...shared} />
        </div>
        <div className="min-w-0 min-[76rem]:col-start-2">
          <ComerciosAsociadosCard
            comerciosAsociados={comerciosAsociados}
            rutActual={incidente.comercio?.rut}
          />
        </div>
      </div>
      <EscalarTerrenoModal
        isOpen={isEscalating}
        onClose={() => setEscalating(false)}
        incidente={incidente}
        tecnicos={staffFor('es_tecnico', agentes)}
      />
    </AppLayout>
  )
}
