import { dealStages } from '@/crm/model/deals'
import { inDays } from '../../core/clock'
import { dayIn } from '../../core/days'
import { deals, stageMoves } from '../records'

/** Title, stage, value, currency, company, contact, and how many days ago the deal came to each of its stages. */
const DEALS: [string, string, number, string, number, number | null, number[]][] = [
  ['Renovación de equipos de cocina', 'ganado', 4_250_000, 'CLP', 1, 2, [70, 61, 40, 22, 6]],
  ['Central telefónica para la recepción', 'ganado', 6_900_000, 'CLP', 3, 5, [48, 44, 30, 16, 3]],
  ['Monitoreo de temperatura en bodega', 'negociacion', 3_180_000, 'CLP', 1, 1, [38, 29, 18, 9]],
  ['Cámaras para el patio de camiones', 'propuesta', 8_400, 'USD', 5, 7, [96, 80, 45]],
  ['Respaldo eléctrico del pabellón', 'propuesta', 310, 'UF', 2, 3, [33, 20, 11]],
  ['Contrato de mantención anual', 'calificado', 5_600_000, 'CLP', 3, 4, [26, 12]],
  ['Lectores para el inventario', 'calificado', 740_000, 'CLP', 4, 6, [19, 8]],
  ['Pantallas para la vitrina', 'prospecto', 1_120_000, 'CLP', 4, null, [5]],
  ['Control de acceso al estacionamiento', 'prospecto', 190, 'UF', 3, 5, [2]],
  ['Migración del correo', 'perdido', 860_000, 'CLP', 2, 3, [60, 51, 31]],
]

/** The same of the area's first deals: where they stand, and the days. */
const FIRST: [etapa: string, ...days: number[]][] = [
  ['ganado', 50, 42, 28, 15, 4],
  ['negociacion', 64, 50, 27, 13],
  ['propuesta', 40, 30, 10],
  ['calificado', 22, 7],
  ['prospecto', 12],
  ['perdido', 47, 25],
]

const PIPELINE = dealStages.values

/** More deals, and the way that all of them went through the pipeline. */
export default function demo() {
  for (const [index, line] of DEALS.entries()) {
    const [titulo, etapa, valor_estimado, moneda, crm_empresa_id, crm_contacto_id, days] = line
    const deal = deals.create({
      id: 11 + index,
      titulo,
      etapa,
      valor_estimado,
      moneda,
      crm_empresa_id,
      crm_contacto_id,
      asignado_a: index % 3 ? 4 : 3,
      fecha_cierre_estimada: dayIn(index * 5 - 8),
      created_at: inDays(-days[0]!),
      updated_at: inDays(-days.at(-1)!),
    })
    walk(deal.id, etapa, days)
  }
  for (const [index, [etapa, ...days]] of FIRST.entries()) walk(index + 1, etapa, days)
}

/** The last day brought the deal where it is; the ones before led there from the beginning. */
function walk(deal_id: number, etapa: string, days: number[]) {
  const stages = [...PIPELINE.slice(0, days.length - 1), etapa]
  for (const [index, hasta] of stages.entries())
    stageMoves.create({
      deal_id,
      desde: stages[index - 1] ?? null,
      hasta,
      created_at: inDays(-days[index]!),
    })
}
