/*
 * Turns the filters in the list's address into tests on a single incident. `incidentFilters`
 * builds them for one user and returns one object in which flags and choices have the same form, a
 * function of incident and value. Tests that need other collections share lookups which are
 * computed when first asked for and kept as long as that object, so a long list doesn't search the
 * collections again for each row.
 */
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { estadosTerreno } from '@/servicedesk/model/QPLEstados'
import { bareState } from '@/servicedesk/model/visitStage'
import { today } from '../../../core/days'
import type { StaffUser } from '../../../core/staff'
import { merchantContacts, merchants } from '../../merchants/records'
import { fieldTasks } from '../../tasks/fieldTasks'
import { providerTickets } from '../../tickets/records'
import { activities } from '../activities'
import { communeOf, type Incident, incidents, regionOf } from '../records'

type Test = (incident: Incident) => boolean

/** Computed at the first incident that asks: most lists need none of it. */
function once<Value>(compute: () => Value): () => Value {
  // The value sits in an object so that a result of undefined or null would also count as known.
  let known: { value: Value } | undefined
  return () => {
    known ??= { value: compute() }
    return known.value
  }
}

/** The keys that occur more than once. */
function repeated(keys: readonly (string | null | undefined)[]): Set<string> {
  // A key passes from its second occurrence on, and the outer set merges the third and later ones:
  // a, b, a, a gives just a. Empty keys are skipped, so merchants without a RUT aren't taken for
  // sharing one.
  const seen = new Set<string>()
  return new Set(
    keys.filter((key): key is string => {
      if (!key) return false
      const isRepeated = seen.has(key)
      seen.add(key)
      return isRepeated
    }),
  )
}

const PROVIDER_FAILED = 'proveedor_sin_exito'

/** The last day that was agreed on, where the windows name days at all. */
function lastAgreedDay(incident: Incident): string {
  // The latest date counts, not the window with the highest number. Windows that name weekdays
  // fail the pattern and drop out, and dates in this form sort correctly as text: 2024-03-09 comes
  // before 2024-03-10. Without any date the result is an empty string.
  const days = WINDOW_NUMBERS.map(number => incident[`fecha_agendamiento_${number}`]?.slice(0, 10) ?? '')
  return (
    days
      .filter(day => /^\d{4}-\d\d-\d\d$/.test(day))
      .sort()
      .at(-1) ?? ''
  )
}

/** What each filter of the list selects, by its name in the address. Flags come as 1, several values with commas. */
export function incidentFilters(user: StaffUser) {
  const reachable = once(() => new Set(merchantContacts.where(one => Boolean(one.whatsapp)).map(codeOf)))
  const known = once(() => new Set(merchantContacts.all().map(codeOf)))
  // Two steps: first the RUTs that several merchants have, then the codes of those merchants,
  // because incidents are matched by code.
  const sharedRuts = once(() => {
    const ruts = repeated(merchants.all().map(({ rut }) => rut))
    return new Set(merchants.where(({ rut }) => ruts.has(rut ?? '')).map(codeOf))
  })
  const withSeveral = once(() => repeated(incidents.all().map(codeOf)))
  // One state per incident: if an incident has several tasks, the last one in the collection
  // counts.
  const tasks = once(() => new Map(fieldTasks.all().map(task => [task.qpl_incidente_id, task.estado])))
  const failedProviders = once(
    () =>
      new Set(
        providerTickets
          .where(({ estado_tecnico }) => bareState(estado_tecnico) === 'sin_exito')
          .map(({ qpl_incidente_id }) => qpl_incidente_id),
      ),
  )
  // This goes by the wording of the history. If changes of state were described without the word
  // "coordinado", past coordinations would no longer be found.
  const onceCoordinated = once(
    () =>
      new Set(
        activities
          .where(({ tipo, descripcion }) => tipo === 'cambio_estado' && /coordinado/i.test(descripcion))
          .map(({ qpl_incidente_id }) => qpl_incidente_id),
      ),
  )
  const isCoordinated: Test = ({ estado, tecnico_qpl_id }) =>
    bareState(estado) === 'coordinado' && Boolean(tecnico_qpl_id)

  const isInFieldState = (incident: Incident, state: string) => {
    // States of the group "tarea" belong to the field task, so the incident's own state isn't
    // consulted for them. The others are compared with the result of the closing as well as with
    // the state.
    if (estadosTerreno[state]?.group === 'tarea') return tasks().get(incident.id) === state
    if (state === 'terreno_coordinado') return isCoordinated(incident)
    return incident.resultado_cierre === state || bareState(incident.estado) === state
  }

  const flags: Record<string, Test> = {
    mis_tickets: ({ agente_id }) => agente_id === user.id,
    ocultar_cerrados: ({ estado }) => !countsAsClosed(estado),
    ocultar_enviado_qpl: incident => !wasSent(incident),
    enviado_qpl: wasSent,
    con_whatsapp: incident => reachable().has(codeOf(incident)),
    sin_whatsapp: incident => !reachable().has(codeOf(incident)),
    rut_duplicados: incident => sharedRuts().has(codeOf(incident)),
    tickets_multiples: incident => withSeveral().has(codeOf(incident)),
    vencidos: incident => {
      const day = lastAgreedDay(incident)
      // An empty day has to be excluded by itself, since as text it is smaller than any date. A
      // visit agreed for today isn't overdue yet.
      return day !== '' && day < today() && !countsAsClosed(incident.estado)
    },
    sin_contactos: incident => !known().has(codeOf(incident)),
    con_tecnico: ({ tecnico_qpl_id }) => Boolean(tecnico_qpl_id),
    sin_tecnico: ({ tecnico_qpl_id }) => !tecnico_qpl_id,
    con_tarea: ({ id }) => tasks().has(id),
    sin_tarea: ({ id }) => !tasks().has(id),
    proveedor_sin_exito: ({ resultado_cierre }) => resultado_cierre === PROVIDER_FAILED,
    historial_proveedor_sin_exito: ({ id, resultado_cierre }) =>
      resultado_cierre === PROVIDER_FAILED || failedProviders().has(id),
    historial_terreno_coordinado: incident => isCoordinated(incident) || onceCoordinated().has(incident.id),
  }
  const choices: Record<string, (incident: Incident, value: string) => boolean> = {
    // What is closed with a result is found under both names.
    estado: ({ estado, resultado_cierre }, value) =>
      bareState(estado) === value || resultado_cierre === value,
    prioridad: ({ prioridad }, value) => prioridad === value,
    categoria: ({ categoria }, value) => categoria === value,
    // Values from the address are text, so ids are compared as text. An incident without an agent
    // turns into "null" and matches no id.
    agente_id: ({ agente_id }, value) => String(agente_id) === value,
    tecnico_id: ({ tecnico_qpl_id }, value) => String(tecnico_qpl_id) === value,
    region: (incident, value) => regionOf(incident) === value,
    comuna: (incident, value) => communeOf(incident) === value,
    estado_terreno: isInFieldState,
    // An incident where the field is missing counts as "false".
    rendido: ({ rendido = false }, value) => String(rendido) === value,
  }
  // A flag with any value but 1 lets every incident pass, so it never selects the opposite. For a
  // choice one match among the values is enough: "alta,critica" finds both priorities.
  return {
    ...Object.fromEntries(
      Object.entries(flags).map(([name, test]) => [
        name,
        (incident: Incident, value: string) => value !== '1' || test(incident),
      ]),
    ),
    ...Object.fromEntries(
      Object.entries(choices).map(([name, test]) => [
        name,
        (incident: Incident, value: string) => value.split(',').some(one => test(incident, one)),
      ]),
    ),
  }
}

const codeOf = ({ codigo_comercio }: { codigo_comercio: string }) => codigo_comercio

/**
 * With the mark set, an incident counts as sent even after its state has moved on.
 */
const wasSent: Test = ({ enviado_qpl, estado }) =>
  Boolean(enviado_qpl) || bareState(estado) === 'enviado_a_qpl'
