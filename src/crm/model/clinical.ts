type Text = string | null

/** What a clinic knows of a contact who is its patient. Every field may be missing. */
export type HistoriaClinica = {
  tipo_sangre?: Text
  peso_kg?: number | null
  altura_cm?: number | null
  /** Both are computed by the server. */
  imc?: number | null
  imc_clasificacion?: Text
  sexo_biologico?: Text
  alergias?: string[] | null
  medicamentos_actuales?: Medicamento[] | null
  enfermedades_cronicas?: string[] | null
  antecedentes_personales?: Text
  antecedentes_familiares?: Text
  contacto_emergencia_nombre?: Text
  contacto_emergencia_relacion?: Text
  contacto_emergencia_telefono?: Text
  consultas?: ConsultaClinica[] | null
  notas?: NotaClinica[] | null
  archivos?: ArchivoClinico[] | null
}

export type Medicamento = { nombre: string; dosis?: Text; frecuencia?: Text }

export type ConsultaClinica = {
  id: number
  fecha_consulta: string
  especialidad?: Text
  estado: 'completada' | 'cancelada' | (string & {})
  motivo_consulta: string
  diagnostico?: Text
  indicaciones?: Text
  medico_nombre?: Text
  signos_vitales?: SignosVitales | null
}

/** As they were read, with the units of `VITAL_SIGNS`. */
type SignosVitales = Partial<Record<keyof typeof VITAL_SIGNS, string>>

/** `least` and `most`: what a living person can have, to catch slips of the finger. */
export const VITAL_SIGNS = {
  presion_arterial: { label: 'Presión arterial', unit: 'mmHg', example: '120/80' },
  frecuencia_cardiaca: { label: 'Frecuencia cardíaca', unit: 'lpm', example: '72', least: 20, most: 300 },
  temperatura: { label: 'Temperatura', unit: '°C', example: '36,6', least: 25, most: 45 },
  saturacion: { label: 'Saturación de oxígeno', unit: '%', example: '98', least: 1, most: 100 },
  peso_kg: { label: 'Peso', unit: 'kg', example: '70', least: 0.2, most: 500 },
  altura_cm: { label: 'Altura', unit: 'cm', example: '170', least: 20, most: 260 },
} satisfies Record<string, VitalSign>
export type VitalSign = { label: string; unit: string; example: string; least?: number; most?: number }

export type NotaClinica = {
  id: number
  titulo: string
  contenido: string
  tipo: 'nota_clinica' | 'recordatorio' | 'alerta' | 'seguimiento' | (string & {})
  importante: boolean
  visible_paciente: boolean
  creador?: { nombre: string } | null
  created_at: string
}

export type ArchivoClinico = {
  id: number
  titulo: string
  descripcion?: Text
  /** A key of the categories that come with the page. */
  categoria: string
  fecha_documento?: Text
  institucion?: Text
  extension: string
  tamano_formateado: string
  created_at: string
}
