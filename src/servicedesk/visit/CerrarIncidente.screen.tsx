/*
 * Turns what the page gets about an incident into the props of FullPageCloser; it keeps no state
 * and sends nothing itself. The id of the incident separates one form and draft from the next, and
 * `estado_tecnico` is read together with the changes to tell whether the technician is on site.
 * ClosingFrame is hung on the component as its layout.
 */
import { useUser } from '@/lib/useUser'
import { joined } from '@/servicedesk/model/address'
import {
  type IncidentChangeEntry,
  type IncidentRecord,
  merchantName,
  visitsBy,
} from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { merchantPeople } from '@/servicedesk/model/merchantPeople'
import { visitedIncident } from '@/servicedesk/model/visitedRecord'
import { getEtapaVisita } from '@/servicedesk/model/visitStage'
import { ClosingFrame } from '@/servicedesk/visit/ClosingFrame'
import { INCIDENT } from '@/servicedesk/visit/closerKinds'
import { FullPageCloser } from '@/servicedesk/visit/FullPageCloser'
import { draftKey } from '@/shell/visits/keptDraft'

type CerrarIncidenteProps = {
  incidente: IncidentRecord
  cambios?: IncidentChangeEntry[]
  contactosComercio?: MerchantContactRecord[]
  /**
   * CloserForm takes a string or null but not undefined, so the default below turns a missing
   * signature into null.
   */
  firmaUsuario?: string | null
}

/** Closes a visit of an incident with a photo of every device. */
export default function CerrarIncidente({
  incidente,
  cambios = [],
  contactosComercio = [],
  firmaUsuario = null,
}: CerrarIncidenteProps) {
  const user = useUser()?.id
  return (
    <FullPageCloser
      // Each record has a form and photos of its own.
      key={incidente.id}
      kind={INCIDENT}
      record={visitedIncident(incidente.id, merchantName(incidente))}
      isOnSite={getEtapaVisita(incidente.estado_tecnico, cambios) === 'en_sitio'}
      place={draftKey('cerrar_incidente', incidente.id)}
      visits={visitsBy(user, incidente)}
      title={merchantName(incidente)}
      subtitle={joined(['Cerrar incidente', incidente.incidente], ' · ')}
      incidente={incidente}
      expected={merchantPeople(incidente, contactosComercio)[0]}
      firmaUsuario={firmaUsuario}
    />
  )
}

// Inertia reads `layout` off the page component and renders the page inside it, so this has to
// stay on the default export.
CerrarIncidente.layout = ClosingFrame
