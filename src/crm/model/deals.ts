import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type DealStage = 'prospecto' | 'calificado' | 'propuesta' | 'negociacion' | 'ganado' | 'perdido'

/** A chance to sell something. */
export type Deal = {
  id: number
  titulo: string
  descripcion?: Text
  etapa: DealStage | (string & {})
  valor_estimado?: number | null
  /** The code of a currency. */
  moneda?: Text
  fecha_cierre_estimada?: Text
  crm_empresa_id?: number | null
  crm_contacto_id?: number | null
  asignado_a?: number | null
  updated_at: string
}

/** As pages get it, with the records that it names. */
export type DealRow = Deal & {
  crm_empresa?: { id: number; nombre_empresa: string } | null
  crm_contacto?: { id: number; nombre: string; apellido?: Text } | null
  asignado?: { id: number; name: string } | null
}

/** A deal came to a stage, from another one or as a new deal. */
export type StageMove = {
  id: number
  deal_id: number
  desde: string | null
  hasta: string
  created_at: string
}

/** In the order of the pipeline. */
export const dealStages = defineVocabulary({
  prospecto: { label: 'Prospecto', tone: 'neutral' },
  calificado: { label: 'Calificado', tone: 'info' },
  propuesta: { label: 'Propuesta', tone: 'warning' },
  negociacion: { label: 'Negociación', tone: 'warning' },
  ganado: { label: 'Ganado', tone: 'success' },
  perdido: { label: 'Perdido', tone: 'error' },
})

/** To choose from, with the deal's own stage where it is none of them. */
export const stageChoices = (etapa: string) =>
  dealStages.has(etapa) ? dealStages.options : [{ value: etapa, label: etapa }, ...dealStages.options]

/** A deal in a stage that nobody knows counts as a new one. */
export const dealStage = ({ etapa }: Pick<Deal, 'etapa'>): DealStage =>
  dealStages.options.find(({ value }) => value === etapa)?.value ?? 'prospecto'

export const dealIsOpen = ({ etapa }: Pick<Deal, 'etapa'>) => etapa !== 'ganado' && etapa !== 'perdido'

/** A stage of the company's own pipeline. */
export type PipelineStage = {
  id: number
  /** The stage of deals that it stands for. Stages that a company added stand for none. */
  clave?: DealStage | null
  nombre: string
  color: string
  /** Percent. */
  probabilidad_default: number
  orden: number
  es_cierre: boolean
  /** Only a stage that closes a deal can be a win. */
  es_ganado: boolean
  habilitado: boolean
}

/** A currency in which deals, budgets and products have their prices. */
export type Currency = {
  id: number
  codigo: string
  simbolo: string
  nombre: string
  es_default: boolean
  habilitado: boolean
}
