/*
 * Turns a field task and its incident into the props of FullPageCloser, with the kind TASK. What
 * identifies the visit (key, draft and stage) comes from the task, while the merchant's name and
 * people come from the incident.
 */
import { joined } from '@/servicedesk/model/address'
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'
import { type IncidentRecord, merchantName } from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { merchantPeople } from '@/servicedesk/model/merchantPeople'
import { visitedTask } from '@/servicedesk/model/visitedRecord'
import { getEtapaVisita } from '@/servicedesk/model/visitStage'
import { ClosingFrame } from '@/servicedesk/visit/ClosingFrame'
import { TASK } from '@/servicedesk/visit/closerKinds'
import { FullPageCloser } from '@/servicedesk/visit/FullPageCloser'
import { draftKey } from '@/shell/visits/keptDraft'

type CerrarTareaProps = {
  tarea: FieldTaskRecord
  /**
   * Required for a task too, since CloserForm reads the merchant's code and address from it.
   */
  incidente: IncidentRecord
  contactosComercio?: MerchantContactRecord[]
  firmaUsuario?: string | null
}

/** Closes a field task. */
export default function CerrarTarea({
  tarea,
  incidente,
  contactosComercio = [],
  firmaUsuario = null,
}: CerrarTareaProps) {
  // No list of changes comes with a task, so the stage is read from `estado` and an empty list.
  // Without a `numero_tarea` the id stands in: id 7 gives "Cerrar tarea 7".
  return (
    <FullPageCloser
      // Each record has a form and photos of its own.
      key={tarea.id}
      kind={TASK}
      record={visitedTask(tarea.id, merchantName(incidente))}
      isOnSite={getEtapaVisita(tarea.estado, []) === 'en_sitio'}
      place={draftKey('cerrar_tarea', tarea.id)}
      visits={[tarea]}
      title={merchantName(incidente)}
      subtitle={joined([`Cerrar tarea ${tarea.numero_tarea ?? tarea.id}`, incidente.incidente], ' · ')}
      incidente={incidente}
      expected={merchantPeople(incidente, contactosComercio)[0]}
      firmaUsuario={firmaUsuario}
    />
  )
}

CerrarTarea.layout = ClosingFrame
