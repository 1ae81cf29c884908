/*
 * Fills the dashboards with demo data: prices for the regions, then closed visits for 190 days
 * back, and expense reports for some of them. Nothing is random: every choice comes from a running
 * index through remainders, so the same day gives the same data. demo walks the days from
 * yesterday backwards and hands each visit to addVisit, which writes the incident and perhaps its
 * report.
 */
import type { PriceZone } from '@/servicedesk/model/prices'
import { CHILE_ID, regionsOf } from '../../accounts/geography/records'
import { dayIn, momentOf } from '../../core/days'
import { grant } from '../../core/demo'
import { technicians } from '../../core/staff'
import { expenseReports, worthOf } from '../expenses/reports'
import { incidents } from '../incidents/records'
import { DEMO_SHOPS } from '../merchants/demoShops'
import { copiedFrom } from '../merchants/records'
import { MAY } from '../permissions'
import { regionPrices } from './financial/prices'

/**
 * The first incident's id; the others count up from it, the newest day first. The expense reports
 * use the same ids as their incidents.
 */
const FIRST = 10_000
const DAYS = 190
/** Those on whose lists other stories play. */
const BUSY = [5, 6]
/**
 * A value that stands twice comes up twice as often: with five entries, two visits in five are
 * 'OPN'.
 */
const CATEGORIES = ['OPN', 'LIMPIEZA', 'OPN', 'CAMBIO DE EQUIPO', 'LIMPIEZA']
const REASONS = [
  'Cliente Ausente',
  'Dirección Incorrecta',
  'Cliente Ausente',
  'Problema de Acceso',
  'Otro Motivo',
]
const MEANS = ['whatsapp', 'llamada', 'whatsapp', 'ambas'] as const
const TRANSPORTS = ['auto', 'auto', 'moto', 'bus', 'taxi_app']

const ZONES: Record<PriceZone, [uf: number, pay: number]> = {
  cercana: [0.55, 8000],
  lejana: [0.9, 14_500],
  extrema: [1.8, 32_000],
}

/** Half a year of visits, with their prices and what was spent on the way. */
export default function demo() {
  grant('Coordinador', [MAY.seeFinancials, MAY.seeFieldFigures, MAY.seeCallFigures, MAY.seeWhatsAppFigures])
  for (const { id } of regionsOf(CHILE_ID)) {
    // Two regions wait for their prices.
    if (id === 11 || id === 12) continue
    // Makes regions differ in price. Region 5 gets 1 + 1 × 0.15 = 1.15, so its `cercana` costs
    // 0.63 UF and pays 9000, after rounding 9200 to the nearest 500.
    const distance = id === 13 ? 1 : 1 + (id % 4) * 0.15
    const priced = Object.entries(ZONES).map(([zone, [uf, pay]]) => [
      zone,
      {
        precio_cliente_uf: Math.round(uf * distance * 100) / 100,
        pago_tecnico: Math.round((pay * distance) / 500) * 500,
      },
    ])
    // Dated on the first day of the period, so that the prices are there before the oldest visit.
    regionPrices.create({
      id_region: id,
      created_at: momentOf(dayIn(-DAYS), '09:00'),
      ...(Object.fromEntries(priced) as never as Record<PriceZone, never>),
    })
  }
  const people = technicians().filter(({ id }) => !BUSY.includes(id))
  let count = 0
  for (let back = 1; back <= DAYS; back++) {
    const day = dayIn(-back)
    // Read as midnight UTC and asked for its UTC weekday, so the machine's own time zone can't
    // shift it.
    const isSunday = new Date(`${day}T00:00:00Z`).getUTCDay() === 0
    // Two to four visits on a weekday or Saturday: yesterday, with `back` at 1, gets 2 + 7 % 3 =
    // 3.
    const visits = isSunday ? 0 : 2 + ((back * 7) % 3)
    for (let visit = 0; visit < visits; visit++) addVisit(count++, day, people)
  }
}

function addVisit(index: number, day: string, people: { id: number; name: string }[]) {
  const id = FIRST + index
  // The others have no incidents.
  const shop = DEMO_SHOPS[(index * 11) % 52]!
  // The list mustn't be empty, because the remainder would be NaN and no person would be found.
  const person = people[(index * 7 + (index % 4)) % people.length]!
  // Eight of every eleven visits succeed. Multiplying by 7 scatters the failures: index 2 gives 3,
  // a success, and index 3 gives 10, a failure.
  const isSuccess = (index * 7) % 11 < 8
  const resultado = isSuccess ? 'exitoso' : 'sin_exito'
  // Between 10:15 and 17:40: index 9 is odd and gives 11:15.
  const ended = momentOf(day, `${10 + (index % 8)}:${index % 2 ? '15' : '40'}`)
  // One to three days before the visit, so the hours from assignment to end are positive. The
  // incident itself is created at least nine days before.
  const assigned = momentOf(dayIn(-1 - (index % 3), day), '09:30')
  // The incident and its single visit share the end, the result and the person, so the figures
  // agree whichever of the two they are read from.
  incidents.create({
    id,
    incidente: `QPL-${30_000 + index}`,
    ticket_qpl_interno: `PV-${130_000 + index}`,
    estado: 'cerrado',
    resultado_cierre: resultado,
    estado_tecnico: 'finalizado',
    prioridad: 'media',
    medio_coordinacion: MEANS[index % MEANS.length],
    categoria: CATEGORIES[index % CATEGORIES.length],
    agente_id: 95 + (index % 2),
    tecnico_qpl_id: person.id,
    fecha_asignacion_tecnico: assigned,
    ...copiedFrom(shop),
    series_validadas: `XP${id}`,
    fecha_cierre: ended,
    historial_visitas: {
      visitas: [
        {
          numero_visita: 1,
          fecha_cierre: ended,
          resultado,
          cerrado_por_id: person.id,
          cerrado_por_nombre: person.name,
          observaciones: isSuccess ? '' : REASONS[(index * 3) % REASONS.length],
          series: isSuccess ? [`XP${id}`] : [],
        },
      ],
    },
    cues: [],
    cambios: [],
    multimedia: [],
    created_at: momentOf(dayIn(-9 - (index % 6), day), '12:00'),
  })
  // One visit in four has an expense report.
  if (index % 4 !== 0) return
  const trip = {
    tipo_transporte: TRANSPORTS[index % TRANSPORTS.length]!,
    kilometros: 4 + (index % 23),
    monto_peaje: index % 3 ? 0 : 1240,
    monto_viaje: 1500 + (index % 7) * 900,
  }
  // The newest ones belong to the approval board's own story.
  if (day > dayIn(-25)) return
  // Just multiples of 4 get here, so every other one is a 'retorno' and one in seven is rejected,
  // with a reason and unpaid. The total comes from the same trip that is stored beside it.
  expenseReports.create({
    id,
    user_id: person.id,
    qpl_incidente_id: id,
    numero_visita: 1,
    tipo_rendicion: index % 8 ? 'atencion' : 'retorno',
    ...trip,
    valor_total: worthOf(trip),
    observaciones: '',
    evidencias: [],
    estado: index % 28 ? 'aprobado' : 'rechazado',
    motivo_rechazo: index % 28 ? null : 'Falta la boleta',
    pagado: index % 28 !== 0,
    created_at: ended,
  })
}
