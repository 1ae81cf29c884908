/*
 * Holds the routes that export chosen incidents as workbooks: full, retired serials, field work
 * and compact. Each gets its rows from `sentIncidents`, which reads the ids from the body and
 * refuses if none can be found. The compact export can also be ordered for later, and then answers
 * at once with a message instead of a file.
 */
import { counted } from '@/lib/format'
import { COMPACT_KEYS } from '@/servicedesk/exports/compactFields'
import { forbidden, refused } from '../../core/refusals'
import { post } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { flag, list, oneOf, type Rule, required, validate } from '../../core/validation'
import { type Incident, incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { orderWorkbook } from './laterWorkbook'
import { chosenIncidents, compactWorkbook, fieldWorkbook, fullWorkbook, retrievedSerials } from './workbooks'

const seen = { permission: MAY.seeIncidents }

/** A list of ids that travels as a text. */
const idsInText: Rule<number[]> = {
  read: sent => {
    try {
      const ids = JSON.parse(String(sent))
      // Numbers are made before duplicates are dropped, so `[1003,"1003",1000]` gives 1003 and
      // 1000. Text that isn't JSON, or isn't an array, gives undefined.
      return Array.isArray(ids) ? [...new Set(ids.map(Number))] : undefined
    } catch {
      return undefined
    }
  },
}
const IDS = { incidente_ids_json: [required, idsInText] } as const

/** Another company's are left out. */
function sentIncidents(): Incident[] {
  const found = chosenIncidents(validate(IDS).incidente_ids_json)
  if (!found.length) throw refused('Estos incidentes ya no existen.')
  return found
}

export default [
  post('qpl.incidentes.bulk.exportar', seen, async ({ user }) => {
    const { marcar_enviado } = validate({ marcar_enviado: [flag] })
    // Marking changes incidents, so it needs more than the route's permission, and this is settled
    // before the workbook is made.
    if (marcar_enviado && !permissionsOf(user).includes(MAY.editIncidents)) throw forbidden()
    const chosen = sentIncidents()
    const file = await fullWorkbook(chosen)
    // Only what is in the file counts as sent.
    if (marcar_enviado) {
      // Runs after the workbook is finished, so a failure there marks nothing; the transaction
      // keeps the marks together.
      transaction(() => {
        for (const { id } of chosen) incidents.update(id, { enviado_qpl: true })
      })
    }
    return file
  }),

  post('qpl.incidentes.bulk.exportar-series-retiradas', seen, () => retrievedSerials(sentIncidents())),

  post('qpl.incidentes.bulk.exportar-terreno', seen, () => fieldWorkbook(sentIncidents())),

  post('qpl.incidentes.bulk.exportar-compacto', seen, ({ user }) => {
    const { campos, async: isLater } = validate({
      campos: [required, list],
      'campos.*': [required, oneOf(...COMPACT_KEYS)],
      async: [flag],
    })
    const chosen = sentIncidents()
    if (!isLater) return compactWorkbook(chosen, campos)
    // Only the ids are handed over. The incidents are read again when the order runs, so the file
    // shows them as they are then.
    orderWorkbook({ ids: chosen.map(({ id }) => id), campos, usuario_id: user.id })
    return { async: true, success: true, message: `Preparando ${counted(chosen.length, 'incidente')}` }
  }),
]
