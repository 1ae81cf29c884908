/*
 * Fills the collection of proposals with four examples from a table, each tied to a deal by its id
 * and dated back by its age in days.
 */
import { inDays } from '../../core/clock'
import { proposals } from '../records'

/** Deal, title, total, currency, state, age in days. */
const OFFERS: [number, string, number, string, string, number][] = [
  [2, 'Soporte anual con visitas mensuales', 96, 'UF', 'revisada', 12],
  [4, 'Caja, lectores e inventario', 2_350_000, 'CLP', 'borrador', 2],
  [1, 'Dos terminales con instalación', 1_890_000, 'CLP', 'aceptada', 16],
  [6, 'Segundo punto de venta', 980_000, 'CLP', 'rechazada', 30],
]

/** One proposal in each state that the area's first records lack. */
export default function demo() {
  // Ids and numbers run on together from the position: the third row gets id 13 and P-000004. The
  // creators 3 and 4 take turns.
  for (const [index, [crm_deal_id, titulo, valor_total, moneda, estado, age]] of OFFERS.entries())
    proposals.create({
      id: 11 + index,
      numero_propuesta: `P-${String(2 + index).padStart(6, '0')}`,
      crm_deal_id,
      titulo,
      contenido_propuesta: `<h2>${titulo}</h2><p>Equipos, instalación y un año de soporte.</p>`,
      valor_total,
      moneda,
      estado,
      creador_id: index % 2 ? 4 : 3,
      created_at: inDays(-age),
    })
}
