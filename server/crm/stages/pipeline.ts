import { type DealStage, dealStages, type PipelineStage } from '@/crm/model/deals'
import { pipelineStages } from '../records'

const USUAL: Record<DealStage, [color: string, chance: number]> = {
  prospecto: ['#64748b', 10],
  calificado: ['#3b82f6', 25],
  propuesta: ['#f59e0b', 50],
  negociacion: ['#f97316', 75],
  ganado: ['#10b981', 100],
  perdido: ['#ef4444', 0],
}

/** What a company has to begin with; all of it can be changed. */
export const firstStages = (): Omit<PipelineStage, 'id'>[] =>
  dealStages.options.map(({ value: clave, label: nombre }, index) => {
    const [color, probabilidad_default] = USUAL[clave]
    const es_ganado = clave === 'ganado'
    const es_cierre = es_ganado || clave === 'perdido'
    return {
      clave,
      nombre,
      color,
      probabilidad_default,
      orden: index + 1,
      es_cierre,
      es_ganado,
      habilitado: true,
    }
  })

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
