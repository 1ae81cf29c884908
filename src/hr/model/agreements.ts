type Text = string | null

export type BenefitAgreementRecord = {
  id: number
  titulo: string
  empresa_convenio: string
  beneficio?: Text
  descripcion?: Text
  categoria: string
  descuento_porcentaje?: number | null
  codigo_descuento?: Text
  url_convenio?: Text
  imagen_url?: Text
  /** What somebody has to show or do to get it. */
  condiciones: string[]
  fecha_termino?: Text
  telefono?: Text
  email?: Text
  /** Path of a private file. */
  documento?: Text
}

/** It holds to the end of its last day. */
export const hasExpired = (
  { fecha_termino }: Pick<BenefitAgreementRecord, 'fecha_termino'>,
  today: string,
): boolean => Boolean(fecha_termino) && fecha_termino!.slice(0, 10) < today

export const AGREEMENT_CATEGORIES: Record<string, string> = {
  salud: 'Salud',
  educacion: 'Educación',
  alimentacion: 'Alimentación',
  entretenimiento: 'Entretenimiento',
  deportes: 'Deportes',
  tecnologia: 'Tecnología',
  viajes: 'Viajes',
  financiero: 'Financiero',
}
