/*
 * Computes the figures behind six dashboard tabs on field visits, from success counts to a ranking
 * of technicians and a breakdown by region and commune. `dashboard` gets one function per tab;
 * each takes a period and fetches its cases anew with `casesOf`, so the tabs share no state.
 * `groupedBy` splits cases or inventory entries by some key, and `countResults`, `effectiveness`
 * and `averageHours` turn the groups into rows, which are then sorted. The inventory tab also
 * shows the whole stock, whatever the period.
 */
import { personName } from '../../../core/staff'
import { incidents, merchantName } from '../../incidents/records'
import { MAY } from '../../permissions'
import { inventoryFigures, inventorySerials } from '../../serials/inventory'
import { asStored } from '../../serials/serials'
import {
  averageHours,
  casesOf,
  countResults,
  effectiveness,
  type FieldCase,
  percent,
  technicianName,
} from '../cases'
import { dashboard } from '../dashboard'
import { daysOf, type Period, untilToday } from '../period'

/**
 * Groups keep the order in which their keys first turn up, and none is empty. An undefined key
 * makes a group as well, which `technicians` needs for the cases without one.
 */
function groupedBy<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>()
  for (const item of items) {
    const group = groups.get(keyOf(item))
    if (group) group.push(item)
    else groups.set(keyOf(item), [item])
  }
  return groups
}

function summary(period: Period) {
  const cases = casesOf(period)
  const { total, exitosos, sin_exito, coordinados } = countResults(cases)
  // Grouped once, so that each day below is a lookup and not another pass over the cases.
  const days = groupedBy(cases, ({ day }) => day)
  return {
    total_casos: total,
    atendidos: exitosos + sin_exito,
    exitosos,
    sin_exito,
    coordinados,
    efectividad: effectiveness(cases),
    promedio_horas: averageHours(cases),
    diario: daysOf(untilToday(period)).map(fecha => {
      // The rows come from the dates and not from the cases, so a day without cases still gets its
      // row, counted from an empty list.
      const { exitosos, sin_exito } = countResults(days.get(fecha) ?? [])
      return { fecha, exitosos, sin_exito }
    }),
  }
}

/** "Cliente Ausente", without what the technician wrote besides. */
const reasonOf = ({ visit }: FieldCase) =>
  visit?.resultado === 'exitoso'
    ? 'Corregido por la mesa'
    : visit?.observaciones?.split(':')[0]?.trim() || 'Sin motivo'

/**
 * Failed cases by reason, the commonest first. "Cliente Ausente: nadie abre" and "Cliente Ausente"
 * fall together, since the text is cut at its first colon. A failed case whose visit says
 * 'exitoso' goes under 'Corregido por la mesa'. Equal counts stay in order of appearance.
 */
const reasons = (cases: FieldCase[]) =>
  [
    ...groupedBy(
      cases.filter(({ result }) => result === 'sin_exito'),
      reasonOf,
    ),
  ]
    .map(([motivo, group]) => ({ motivo, cantidad: group.length }))
    .sort((a, b) => b.cantidad - a.cantidad)

/**
 * These have their own list of reasons even when the period has no such cases; other categories
 * show up only in `categorias`.
 */
const KNOWN = ['OPN', 'LIMPIEZA']

function categories(period: Period) {
  const cases = casesOf(period)
  const byCategory = groupedBy(cases, ({ category }) => category)
  return {
    categorias: [...byCategory]
      .map(([categoria, group]) => {
        const { total, exitosos, sin_exito, coordinados } = countResults(group)
        // Compared with undefined, so that no id is taken for a missing technician. `sin_tecnico`
        // is the remainder, and the two add up to `total`.
        const con_tecnico = group.filter(({ technician }) => technician !== undefined).length
        return {
          categoria,
          total,
          con_tecnico,
          sin_tecnico: total - con_tecnico,
          atendidos: exitosos + sin_exito,
          exitosos,
          sin_exito,
          coordinados,
          efectividad: effectiveness(group),
        }
      })
      .sort((a, b) => b.total - a.total),
    motivos_sin_exito: reasons(cases),
    motivos_por_categoria: Object.fromEntries(
      KNOWN.map(category => [category, reasons(byCategory.get(category) ?? [])]),
    ),
  }
}

/**
 * Splitting an empty text gives one empty piece, which the filter removes; "A1,,B2" gives two
 * serials. `asStored` comes last, so that the results can be compared with `serie` in the
 * inventory.
 */
const expectedOf = ({ incident }: FieldCase) =>
  (incident.series_validadas ?? '').split(',').filter(Boolean).map(asStored)

/**
 * An entry tied to no incident is looked up as 0, and so stays out as long as no incident of the
 * cases has that id.
 */
function entriesOf(cases: FieldCase[]) {
  const ids = new Set(cases.map(({ incident }) => incident.id))
  return inventorySerials.all().filter(({ id_incidente }) => ids.has(id_incidente ?? 0))
}
type Entry = ReturnType<typeof entriesOf>[number]

/**
 * An entry without a value adds 0 instead of spoiling the sum.
 */
const worthOf = (entries: readonly Entry[]) =>
  entries.reduce((sum, { valorizado }) => sum + (valorizado ?? 0), 0)
/**
 * Either date is enough; `takenOn` decides which of them counts.
 */
const isTaken = ({ fecha_retiro, retirada_at }: Entry) => Boolean(fecha_retiro || retirada_at)

function serials(period: Period) {
  const cases = casesOf(period)
  // Takes the first serial of each incident, and a serial named by two incidents counts once. If
  // an incident lists two and both are taken, `declaradas` is 1, `retiradas` 2 and `adicionales`
  // 1.
  const declared = new Set(cases.flatMap(one => expectedOf(one).slice(0, 1)))
  const entries = entriesOf(cases)
  const taken = entries.filter(isTaken)
  const numbers = new Map(cases.map(({ incident }) => [incident.id, incident.incidente]))
  // `a_retirar` goes by the serials of the visit. With no visit, no list or an empty one, `||`
  // falls back on the full list of the incident, not just its first serial.
  return {
    declaradas: declared.size,
    adicionales: taken.filter(({ serie }) => !declared.has(serie)).length,
    en_inventario: entries.length,
    retiradas: taken.length,
    porcentaje_retiradas: percent(taken.length, declared.size),
    a_retirar: cases.reduce((sum, one) => sum + (one.visit?.series?.length || expectedOf(one).length), 0),
    valorizacion_retiradas: worthOf(taken),
    valorizacion_total: worthOf(entries),
    distribucion_estado: [...groupedBy(entries, ({ estado }) => estado)]
      .map(([estado, group]) => ({ estado, cantidad: group.length }))
      .sort((a, b) => b.cantidad - a.cantidad),
    equipos_por_incidente: [...groupedBy(entries, ({ id_incidente }) => id_incidente)]
      .map(([id, group]) => ({ incidente: numbers.get(id ?? 0) ?? '', cantidad: group.length }))
      .sort((a, b) => b.cantidad - a.cantidad)
      .slice(0, 10),
  }
}

/**
 * The caller says how to count a state, so that ready totals and a filtered list end up in the
 * same shape.
 */
const places = (total: number, inState: (state: string) => number) => ({
  atendidas: inState('atendida'),
  retiradas: inState('retirada'),
  devueltas: inState('devuelta'),
  total,
})

function inventory(period: Period) {
  const { total, por_estado, valorizado } = inventoryFigures()
  const whole = places(total, state => por_estado[state] ?? 0)
  const own = entriesOf(casesOf(period))
  // Not limited to the period: the latest fifteen withdrawals of the whole inventory. The dates
  // are compared as text, which orders them rightly only if they are written year first.
  const latest = inventorySerials
    .all()
    .filter(isTaken)
    .toSorted((a, b) => takenOn(b).localeCompare(takenOn(a)))
    .slice(0, 15)
  return {
    global: {
      ...whole,
      valorizacion_total: valorizado,
      porcentaje_atendidas: percent(whole.atendidas, whole.total),
      porcentaje_retiradas: percent(whole.retiradas, whole.total),
      porcentaje_devueltas: percent(whole.devueltas, whole.total),
    },
    periodo: places(own.length, state => own.filter(({ estado }) => estado === state).length),
    ultimos_retiros: latest.map(({ serie, id_incidente, estado, tecnico_id, valorizado }) => {
      // A withdrawal whose incident isn't found stays in the list, with empty texts for incident
      // and shop.
      const incident = incidents.find(id_incidente)
      return {
        serie,
        incidente: incident?.incidente ?? '',
        comercio: incident ? merchantName(incident) : '',
        estado,
        retirado_por: personName(tecnico_id),
        valorizado,
      }
    }),
  }
}

/**
 * `||` passes over an empty text as well as null. The final '' keeps `localeCompare` from being
 * called on null.
 */
const takenOn = ({ fecha_retiro, retirada_at }: Entry) => (retirada_at || fecha_retiro) ?? ''

function technicians(period: Period) {
  const cases = casesOf(period)
  // Cases without a technician form one row, which carries no `id`; the count below leaves it out
  // by that. At equal successes the higher effectiveness goes first: 5 at 80 before 5 at 60.
  const ranking = [...groupedBy(cases, ({ technician }) => technician)].map(([id, group]) => ({
    ...(id !== undefined && { id }),
    nombre: technicianName(id),
    ...countResults(group),
    efectividad: effectiveness(group),
    promedio_horas: averageHours(group),
  }))
  return {
    total_tecnicos: ranking.filter(({ id }) => id !== undefined).length,
    ranking: ranking.sort((a, b) => b.exitosos - a.exitosos || b.efectividad - a.efectividad),
  }
}

/**
 * Shared by regions and communes, so that both levels of the map have the same fields.
 */
const placeFigures = (cases: FieldCase[]) => ({
  ...countResults(cases),
  efectividad: effectiveness(cases),
  promedio_horas: averageHours(cases),
})

function heatMap(period: Period) {
  // Communes are grouped within their region, so two of the same name in different regions stay
  // apart.
  const regiones = [...groupedBy(casesOf(period), ({ region }) => region)].map(([region, group]) => ({
    region,
    ...placeFigures(group),
    comunas: [...groupedBy(group, ({ commune }) => commune)]
      .map(([comuna, cases]) => ({ comuna, ...placeFigures(cases) }))
      .sort((a, b) => b.total - a.total),
  }))
  return { regiones: regiones.sort((a, b) => b.total - a.total) }
}

export default dashboard('qpl.dashboard-terreno', {
  permission: MAY.seeFieldFigures,
  screen: 'servicedesk/dashboards/field/DashboardTerreno',
  tabs: {
    resumen: { label: 'Resumen', figures: summary },
    casos: { label: 'Casos', figures: categories },
    series: { label: 'Series', figures: serials },
    inventario: { label: 'Inventario', figures: inventory },
    tecnicos: { label: 'Técnicos', figures: technicians },
    mapa_calor: { label: 'Mapa Calor', figures: heatMap },
  },
})
