/*
 * Lays out the page of one incident: its progress, expected serials and visits on one side, and
 * the route, merchant and histories on the other. It numbers the visits once and uses that number
 * to decide how each section starts and which receipt belongs to it. The `visita` parameter of the
 * address picks the visit to bring into sight. One receipt state is shared by the visit sections,
 * and one edit flag reaches both the expected serials and the visits.
 */
import { Head, usePage } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'
import {
  type CueReceipt,
  type IncidentActivity,
  type IncidentChangeEntry,
  type IncidentRecord,
  merchantName,
  visitReceipts,
  type WhatsAppMediaItem,
} from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { getEtapaVisita } from '@/servicedesk/model/visitStage'
import { useReceipt } from '@/servicedesk/receipts/useReceipt'
import { RouteView } from '@/servicedesk/technician/RouteView'
import { urlWazeEnRuta } from '@/servicedesk/technician/routeLinks'
import { VisitProgress } from '@/servicedesk/technician/VisitProgress'
import { WhatsAppMedia } from '@/servicedesk/technician/WhatsAppMedia'
import { ExpectedSerials } from '@/servicedesk/terreno/ticket/ExpectedSerials'
import type { ExpectedSerial, FieldVisit } from '@/servicedesk/terreno/ticket/fieldVisit'
import { MerchantFacts } from '@/servicedesk/terreno/ticket/MerchantFacts'
import { activityEntries, stepEntries } from '@/servicedesk/terreno/ticket/ticketHistory'
import { VisitSection } from '@/servicedesk/terreno/ticket/VisitSection'
import { visitState } from '@/servicedesk/terreno/ticket/visitState'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { FoldingSection } from '@/ui/FoldingSection'
import { History } from '@/ui/History'

type TicketShowProps = {
  /**
   * Both fields are taken out of the general record and declared again, because the visits here
   * also carry serials and photos, and the intersection would otherwise keep the old types.
   */
  incidente: Omit<IncidentRecord, 'historial_visitas' | 'cues'> & {
    historial_visitas?: { visitas: FieldVisit[] } | null
    cues?: CueReceipt[]
  }
  /**
   * The lists from here on may be left out of the props; the component then works with empty ones,
   * so their lengths and loops need no checks.
   */
  cambios?: IncidentChangeEntry[]
  seriesARetirar?: ExpectedSerial[]
  contactosComercio?: MerchantContactRecord[]
  actividadesIncidente?: IncidentActivity[]
  multimediaWhatsApp?: WhatsAppMediaItem[]
  /**
   * Left out, it counts as false, and the page offers no way to change serials or photos.
   */
  canEditSeries?: boolean
}

/** An incident in the field, for those who follow its visits and correct what was recorded there. */
export default function TicketShow({
  incidente,
  cambios = [],
  seriesARetirar = [],
  contactosComercio = [],
  actividadesIncidente = [],
  multimediaWhatsApp = [],
  canEditSeries = false,
}: TicketShowProps) {
  const { url, props } = usePage<SharedPageProps>()
  // Called once here and not in each section, so that a resend started in one visit also disables
  // the resend buttons of the others.
  const receipts = useReceipt(incidente.id)
  // '?visita=3' gives 3. Without the parameter `Number(null)` gives 0, and text that isn't a
  // number gives NaN; both are falsy, so no visit counts as sought.
  const sought = Number(new URLSearchParams(url.split('?')[1]).get('visita'))
  // A visit without a number of its own takes its place in the list, counted from 1. The number
  // has to be unique within the incident, since it serves as the React key and the element id, and
  // it tells the server which visit a change is for.
  const visits = (incidente.historial_visitas?.visitas ?? []).map((visit, index) => ({
    visit,
    number: visit.numero_visita ?? index + 1,
  }))
  const name = merchantName(incidente)
  const { label, tone } = visitState(incidente)
  // With '?visita=2' the second visit is sought and the first stays folded; without a parameter
  // the first is opened and the rest are folded. A sought number that no visit has leaves them all
  // folded.
  const startOf = (number: number) => {
    if (number === sought) return 'sought'
    return !sought && number === 1 ? 'opened' : 'folded'
  }
  // A receipt with the visit's own number wins. Failing that, a successful visit takes the first
  // receipt that has no number at all, while a visit with another result goes without one. The
  // test is for `undefined`, so a null number doesn't count as missing.
  const receiptOf = (number: number, { resultado }: FieldVisit) => {
    const own = visitReceipts(incidente.cues)
    const unnumbered = resultado === 'exitoso' ? own.find(cue => cue.numero_visita === undefined) : undefined
    return own.find(({ numero_visita }) => numero_visita === number) ?? unnumbered
  }

  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          subtitle={`${incidente.incidente} · ${incidente.codigo_comercio}`}
          backHref={route('qpl.terreno.tickets.index')}
          badge={<Badge tone={tone}>{label}</Badge>}
        />
      }
    >
      <Head title={`${incidente.incidente} ${name}`} />
      <VisitProgress stage={getEtapaVisita(incidente.estado_tecnico, [])} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_24rem]">
        <div className="flex min-w-0 flex-col gap-4">
          <ExpectedSerials incidente={incidente} serials={seriesARetirar} canEdit={canEditSeries} />
          {visits.length === 0 && <p className="card p-4 text-muted-foreground">Aún no hay visitas</p>}
          {visits.map(({ visit, number }) => (
            <VisitSection
              key={number}
              incidente={incidente}
              visit={visit}
              number={number}
              start={startOf(number)}
              receipt={receiptOf(number, visit)}
              receipts={receipts}
              canEdit={canEditSeries}
            />
          ))}
          <WhatsAppMedia items={multimediaWhatsApp} />
        </div>
        <aside className="flex min-w-0 flex-col gap-4">
          <RouteView incidente={incidente} mapsKey={props.googleMapsApiKey} waze={urlWazeEnRuta(incidente)} />
          <MerchantFacts incidente={incidente} contacts={contactosComercio} />
          <FoldingSection title="Pasos del técnico" aside={cambios.length}>
            <History entries={stepEntries(cambios)} label="Pasos del técnico" />
          </FoldingSection>
          <FoldingSection title="Actividades" aside={actividadesIncidente.length}>
            <History entries={activityEntries(actividadesIncidente)} label="Actividades" />
          </FoldingSection>
        </aside>
      </div>
    </AppLayout>
  )
}
