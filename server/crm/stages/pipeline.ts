import { type DealStage, dealStages } from '@/crm/model/deals'
import { pipelineStages } from '../records'

const USUAL: Record<DealStage, [color: string, chance: number]> = {
  prospecto: ['#64748b', 10],
  calificado: ['#3b82f6', 25],
  propuesta: ['#f59e0b', 50],
  negociacion: ['#f97316', 75],
  ganado: ['#10b981', 100],
  perdido: ['#ef4444', 0],
}

/** The six stages of deals as the company calls and colours them, with the chance of a win in percent. */
export const pipeline = () =>
  dealStages.options.map(({ value: clave, label }) => {
    const own = pipelineStages.first({ clave })
    const [color, chance] = USUAL[clave]
    return {
      clave,
      nombre: own?.nombre ?? label,
      color: own?.color || color,
      probabilidad: own?.probabilidad_default ?? chance,
    }
  })
