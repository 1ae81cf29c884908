/*
 * Handles the list of serials that a merchant is still expected to hand over for an incident:
 * agents add, correct or remove one at a time. The list lives in the inventory entries, filtered
 * by expectedSerials, and is mirrored as comma-separated text in the incident's series_validadas.
 * Each route therefore finds its incident, checks the serial, changes the inventory and then calls
 * rename so that the text follows, before it records the activity and replies.
 */
import { invalid, notFound, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, post, put } from '../../core/routes'
import { max, optional, required, validate } from '../../core/validation'
import { recordActivity } from '../incidents/activities'
import { type Incident, incidents } from '../incidents/records'
import { demandFree, expectTerminal } from '../inventory/whereabouts'
import { MAY } from '../permissions'
import { inventorySerials } from '../serials/inventory'
import { asStored } from '../serials/serials'

const PREFIX = 'qpl.terreno.tickets'
const below = (parameter: string) => ({ path: `{${parameter}}`, permission: MAY.editEquipment })

/** What stands at the merchant for this incident and nobody has taken back yet. */
export const expectedSerials = ({ id }: Incident) =>
  inventorySerials.where(
    entry => entry.id_incidente === id && entry.estado === 'pendiente' && !entry.retirada,
  )

/**
 * Finds an entry together with its incident, and refuses once it has left the expected list. The
 * check compares by identity, so both lookups must give the same object for one record.
 */
function expected(id: string | undefined) {
  const entry = inventorySerials.findOrFail(id)
  const incident = incidents.findOrFail(entry.id_incidente)
  if (expectedSerials(incident).includes(entry)) return { entry, incident }
  throw refused(`La serie ${entry.serie} ya fue retirada.`)
}

/** The incident also names its terminals in one text, for agents and phones. */
function rename(incident: Incident, before: string | null, after: string | null): void {
  // Blank pieces disappear here: 'A1, ,B2' gives A1 and B2, and a null text gives an empty list.
  const named = (incident.series_validadas ?? '').split(',').flatMap(serial => serial.trim() || [])
  // Leaving out the new serial as well keeps it from standing twice. With 'A1,B2', before A1 and
  // after C3, the text becomes 'B2,C3'; when nothing is left it becomes null.
  const others = named.filter(serial => asStored(serial) !== before && asStored(serial) !== after)
  incidents.update(incident.id, {
    series_validadas: [...others, ...(after ? [after] : [])].join(',') || null,
  })
}

/**
 * Takes the serial from the request in its stored form, so that spelling variants count as the
 * same one. A comma would split it in two in series_validadas.
 */
function newSerial(incident: Incident): string {
  const serie = asStored(validate({ serie: [required, max(100)] }).serie)
  if (serie.includes(',')) throw invalid({ serie: 'Agrega las series de a una, sin comas.' })
  if (expectedSerials(incident).some(entry => entry.serie === serie)) {
    throw invalid({ serie: 'Esta serie ya está en la lista.' })
  }
  return serie
}

export default [
  post(`${PREFIX}.agregar-serie`, below('ticket'), ({ user, params }) => {
    const incident = incidents.findOrFail(params.ticket)
    const serie = newSerial(incident)
    const { modelo } = validate({ modelo: [optional, max(100)] })
    expectTerminal(serie, incident, { modelo })
    rename(incident, null, serie)
    recordActivity(incident, user, 'serie', `Serie ${serie} agregada`)
    return back().with({ success: `Serie ${serie} agregada.` })
  }),

  put(`${PREFIX}.actualizar-serie`, below('serie'), ({ user, params, input }) => {
    const { entry, incident } = expected(params.serie)
    // The body must name the same incident as the entry. A missing incidente_id becomes NaN, which
    // equals no id, and ends in the same 404.
    if (Number(input.incidente_id) !== incident.id) throw notFound()
    // An unchanged serial has to leave before newSerial, which would find the entry itself in the
    // list and refuse it as a duplicate.
    if (asStored(String(input.serie ?? '')) === entry.serie) return back()
    const serie = newSerial(incident)
    demandFree(serie, incident)
    inventorySerials.update(entry.id, { serie })
    // Relies on entry still holding the old serial after the update; otherwise the old one would
    // stay in the text beside the new.
    rename(incident, entry.serie, serie)
    recordActivity(incident, user, 'serie', `Serie ${entry.serie} corregida: ${serie}`)
    return back().with({ success: `Serie corregida: ${serie}.` })
  }),

  del(`${PREFIX}.eliminar-serie`, below('serie'), ({ user, params }) => {
    const { entry, incident } = expected(params.serie)
    inventorySerials.remove(entry.id)
    rename(incident, entry.serie, null)
    recordActivity(incident, user, 'serie', `Serie ${entry.serie} eliminada`)
    return back().with({ success: `Serie ${entry.serie} eliminada.` })
  }),
]
