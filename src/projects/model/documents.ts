import { defineVocabulary } from '@/ui/vocabulary'

export type ProjectDocument = {
  id: number
  proyecto_id: number
  nombre: string
  descripcion?: string | null
  categoria: string
  /** Told by the file itself. */
  tipo_archivo?: string | null
  tamano: number
  /** Where the server keeps it; pages get the address that shows it. */
  archivo_path?: string | null
  subido_por_id?: number | null
  created_at: string
}

export type ShownDocument = Omit<ProjectDocument, 'subido_por_id'> & {
  subido_por?: { nombre: string } | null
}

export const documentKinds = defineVocabulary({
  general: { label: 'General', tone: 'neutral' },
  contrato: { label: 'Contrato', tone: 'info' },
  plano: { label: 'Plano', tone: 'primary' },
  informe: { label: 'Informe', tone: 'success' },
  acta: { label: 'Acta', tone: 'warning' },
  presupuesto: { label: 'Presupuesto', tone: 'warning' },
  otro: { label: 'Otro', tone: 'neutral' },
})
