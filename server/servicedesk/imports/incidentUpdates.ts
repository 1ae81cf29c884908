/*
 * Brings many incidents up to date from an uploaded sheet, either their states or the numbers that
 * the acquirer gave them. Both routes read the rows by column title and hand them to `update`,
 * which finds the incident, runs the route's own work and notes the outcome. A refusal ends its
 * own row and leaves the others to go on. The state route also gathers the incidents that end up
 * closed and passes them on together after the last row.
 */
import { estadosIncidente, resultadosCierre } from '@/servicedesk/model/QPLEstados'
import { complaintOf, eachRow, type ImportRow, plainTitle, readRows } from '../../core/readRows'
import { refused } from '../../core/refusals'
import { post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { fold } from '../../core/text'
import { fileOf, max, required, validate } from '../../core/validation'
import { withoutNotices } from '../incidents/announce'
import { registerNumber } from '../incidents/list/acquirerNumbers'
import { changeState } from '../incidents/page/stateChange'
import { type Incident, incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { callBack } from '../visit/calledBack'

const FILE = { archivo: [required, fileOf('xlsx', 'xls', 'csv'), max(10_240)] } as const
/**
 * The first title is the one that a complaint about missing columns shows.
 */
const NUMBER = ['N° Incidente', 'Incidente', 'N° de incidente', 'Ticket']

/** What became of a row. */
type Detail = { fila: number; estado: 'exitoso' | 'error'; mensaje: string }

/** Does to each row's incident what the file asks for. `work` gives the words of a success or throws a refusal. */
async function update<Field extends string>(
  rows: ImportRow<Field | 'incidente'>[],
  work: (incident: Incident, fields: Record<Field | 'incidente', string>) => string,
) {
  // Built once for the file, with folded numbers as keys, so "qpl-21000" finds QPL-21000. It holds
  // ids and not records: each row looks its incident up again, and a second row for one incident
  // meets what the first has changed.
  const ids = new Map(incidents.all().map(({ id, incidente }) => [fold(incidente), id]))
  const detalles: Detail[] = []
  await eachRow(rows, ({ line, fields }) => {
    let done = ''
    const complaint = complaintOf(() => {
      if (!fields.incidente) throw refused('Falta el número de incidente')
      const incident = incidents.find(ids.get(fold(fields.incidente)))
      if (!incident) throw refused(`El incidente ${fields.incidente} no existe`)
      done = withoutNotices(() => work(incident, fields))
    })
    // Each row leaves one entry, in the order of the file. `done` keeps its text only if the work
    // came to its end; otherwise the complaint takes its place.
    detalles.push({ fila: line, estado: complaint ? 'error' : 'exitoso', mensaje: complaint ?? done })
  })
  // A row that found nothing to change counts as a success, since only refusals are errors.
  const errores = detalles.filter(({ estado }) => estado === 'error').length
  return { success: true, exitosos: detalles.length - errores, errores, detalles }
}

/** States and results by their ids and by the words that people read. */
const targets = new Map(
  [...Object.values(resultadosCierre), ...Object.values(estadosIncidente)].flatMap(({ id, label }) => [
    [plainTitle(id), id],
    [plainTitle(label), id],
  ]),
)

function takeState(incident: Incident, author: StaffUser, estado: string, resultado: string): string {
  // An empty state beside a result is read as a closing. So "Cerrado" with "Incomunicable" looks
  // up "Incomunicable", while "En Proceso" looks up itself and its result column is ignored.
  const isClosing = !estado || plainTitle(estado) === 'cerrado'
  const wanted = isClosing ? resultado : estado
  if (!wanted) throw refused(estado ? 'Falta el resultado del cierre' : 'Falta el estado')
  // States stand after results in the map, so a state wins if both have the same title.
  const target = targets.get(plainTitle(wanted))
  if (!target) throw refused(`El estado "${wanted}" no existe`)
  // The same file may come twice, as after an answer that got lost.
  if (target === incident.estado || (incident.estado === 'cerrado' && target === incident.resultado_cierre))
    return `${incident.incidente} ya estaba así`
  // The id of a result goes in as `estado` too. With "incomunicable" the incident gets the state
  // "cerrado" and that result.
  changeState(incident, author, { estado: target })
  return `${incident.incidente} actualizado`
}

export default [
  post('qpl.incidentes.importar-estados', { permission: MAY.editIncidents }, async ({ user }) => {
    const rows = await readRows(
      validate(FILE).archivo,
      { incidente: NUMBER, estado: ['Estado'], resultado: ['Resultado', 'Resultado de cierre'] },
      { needs: ['incidente', 'estado'] },
    )
    const closed: Incident[] = []
    const result = await update(rows, (incident, { estado, resultado }) => {
      const done = takeState(incident, user, estado, resultado)
      // `incident` was found before the change, so its state is looked up anew. One that was
      // closed before this file is gathered as well.
      if (incidents.find(incident.id)?.estado === 'cerrado') closed.push(incident)
      return done
    })
    // Has to wait for `update`, which fills `closed` row by row.
    callBack(user, closed)
    return result
  }),

  post('qpl.incidentes.importar-numeros-qpl', { permission: MAY.editIncidents }, async ({ user }) => {
    const rows = await readRows(
      validate(FILE).archivo,
      { incidente: NUMBER, numero: ['N° QPL', 'Número QPL', 'QPL'] },
      { needs: ['incidente', 'numero'] },
    )
    // Covers the numbers of all incidents that `incidents.all()` gives, so a clash is found with
    // one that the file doesn't mention.
    const holders = new Map(
      incidents
        .all()
        .flatMap(({ id, numeros_qpl }) =>
          (numeros_qpl ?? []).map(({ numero_qpl }) => [fold(numero_qpl), id] as const),
        ),
    )
    return update(rows, (incident, { numero }) => {
      if (!numero) throw refused('Falta el número QPL')
      if (numero.length > 50) throw refused('El número QPL admite como máximo 50 caracteres')
      const holder = holders.get(fold(numero))
      // The same row sent twice ends here as a success, without a second entry.
      if (holder === incident.id) return `${numero} ya estaba en ${incident.incidente}`
      if (holder) throw refused(`${numero} ya está registrado en ${incidents.find(holder)?.incidente}`)
      registerNumber(incident, user, numero, 'importacion')
      // Later rows of this file must see the number as taken. After "PV-1" for QPL-21010, "pv-1"
      // for QPL-21011 finds that holder and is refused.
      holders.set(fold(numero), incident.id)
      return `${numero} registrado en ${incident.incidente}`
    })
  }),
]
