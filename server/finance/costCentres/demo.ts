/*
 * Creates five cost centres with fixed ids, which the demo expenses and the parent column refer
 * to.
 */
import { costCentres } from '../records'

/**
 * A parent stands above its children: 'Terreno' and 'Mesa de Ayuda' both lie under 1,
 * 'Operaciones'.
 */
const CENTRES: [id: number, code: string, name: string, parent: number | null, budget: number | null][] = [
  [1, 'OPE', 'Operaciones', null, 12_000_000],
  [2, 'OPE-TER', 'Terreno', 1, 1_500_000],
  [3, 'OPE-MES', 'Mesa de Ayuda', 1, 800_000],
  [4, 'ADM', 'Administración', null, 4_000_000],
  [5, 'COM', 'Comercial', null, 900_000],
]

/** The sales team has spent more than it may. */
export default function demo() {
  for (const [id, codigo, nombre, parent_id, presupuesto_mensual] of CENTRES) {
    costCentres.create({
      id,
      codigo,
      nombre,
      parent_id,
      presupuesto_mensual,
      moneda: 'CLP',
      responsable_id: id === 2 ? 3 : 2,
      banco: id === 4 ? 'Banco Cordillera' : null,
      activo: true,
    })
  }
}
