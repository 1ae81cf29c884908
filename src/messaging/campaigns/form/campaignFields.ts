import { type Campaign, type CampaignStep, settledSteps } from '@/messaging/model/campaigns'
import { newRowId } from '@/messaging/rowId'

/** Editor and changes hang on `fila`: places change when another step goes. Of a stored step it lasts. */
export type StepDraft = CampaignStep & { fila: string }

export type CampaignFields = {
  nombre: string
  descripcion: string
  tipo: Campaign['tipo']
  fecha_inicio: string
  contacto_qpl_ids: number[]
  pasos: StepDraft[]
}

export const emptyStep = (tipo: Campaign['tipo']): StepDraft => ({
  fila: newRowId(),
  numero_paso: 0,
  canal: tipo === 'whatsapp' ? 'whatsapp' : 'email',
  condicion_tipo: 'siempre',
  dias_espera: 2,
  horas_espera: 0,
  asunto: '',
  cuerpo_html: '',
  whatsapp_template_id: null,
})

export const campaignFields = (campaign?: Campaign): CampaignFields => {
  const tipo = campaign?.tipo ?? 'email'
  const steps = campaign?.pasos.length
    ? campaign.pasos.map(step => ({ ...step, fila: `paso_${step.id}` }))
    : [emptyStep(tipo)]
  return {
    nombre: campaign?.nombre ?? '',
    descripcion: campaign?.descripcion ?? '',
    tipo,
    fecha_inicio: campaign?.fecha_inicio ?? '',
    contacto_qpl_ids: [],
    pasos: settledSteps(steps, tipo),
  }
}

/** Steps go out in the order in which they were made, also where a colleague's and one's own came together. */
export const orderedSteps = (steps: readonly StepDraft[], tipo: Campaign['tipo']): StepDraft[] =>
  settledSteps(
    steps.toSorted((a, b) => (a.id ?? Number.MAX_SAFE_INTEGER) - (b.id ?? Number.MAX_SAFE_INTEGER)),
    tipo,
  )

/** What was typed at steps that have gone out since: those stand as they were sent. */
export const typedTooLate = (steps: readonly StepDraft[], sent: readonly StepDraft[]): StepDraft[] =>
  steps.filter(step => {
    const other = sent.find(({ id }) => id === step.id)
    return other && CONTENT.some(name => (step[name] || null) !== (other[name] || null))
  })
const CONTENT = ['canal', 'asunto', 'cuerpo_html', 'whatsapp_template_id'] as const

export const campaignBody = ({ pasos, ...fields }: CampaignFields) => ({
  ...fields,
  pasos: orderedSteps(pasos, fields.tipo).map(({ fila: _, ...step }) => step),
})
