import { formatDateTime, formatDay } from '@/lib/format'

type Text = string | null

/** A question that tickets of one type ask beside the usual ones. */
export type DynamicFieldRecord = {
  id: number
  tipo_ticket_id: number
  tipo_ticket?: { id: number; nombre: string }
  nombre: string
  etiqueta: string
  tipo: FieldType | (string & {})
  momento_uso: UseMoment | (string & {})
  requerido: boolean
  orden: number
  ayuda?: Text
  opciones?: string[] | null
  /** Stands for a column that every ticket has: nobody changes it. */
  es_campo_base?: boolean
}

/** What a field holds: of tick boxes the ticked options, of all others a text. */
export type DynamicValue = string | string[]

/** A question together with what a ticket holds for it. */
export type DynamicAnswer = Pick<DynamicFieldRecord, 'id' | 'nombre' | 'etiqueta' | 'tipo'> & {
  valor: DynamicValue
}

/** Days are written out, and ticked options stand in a row. */
export function answerText({ tipo, valor }: Pick<DynamicAnswer, 'tipo' | 'valor'>): string {
  if (Array.isArray(valor)) return valor.join(', ')
  if (tipo === 'date') return formatDay(valor, valor)
  return tipo === 'datetime' ? formatDateTime(valor, valor) : valor
}

export const FIELD_TYPES = {
  text: { icon: '📝', label: 'Texto', formLabel: 'Texto' },
  textarea: { icon: '📄', label: 'Texto Largo', formLabel: 'Área de Texto' },
  number: { icon: '#️⃣', label: 'Número', formLabel: 'Número' },
  select: { icon: '📋', label: 'Selección', formLabel: 'Selección' },
  checkbox: { icon: '☑️', label: 'Casilla', formLabel: 'Casilla' },
  radio: { icon: '🔘', label: 'Opción', formLabel: 'Radio' },
  date: { icon: '📅', label: 'Fecha', formLabel: 'Fecha' },
  datetime: { icon: '🕐', label: 'Fecha/Hora', formLabel: 'Fecha y Hora' },
} as const
export type FieldType = keyof typeof FIELD_TYPES

/** In the order in which forms offer them. */
export const USE_MOMENTS = {
  creacion_coordinador: {
    icon: '👔',
    label: 'Creación Coordinador',
    formLabel: '👔 Creación (Coordinador)',
    description: 'Al crear ticket desde coordinador',
  },
  creacion_cliente: {
    icon: '👤',
    label: 'Creación Cliente',
    formLabel: '👤 Creación (Cliente)',
    description: 'Al crear ticket desde portal cliente',
  },
  informacion: {
    icon: 'ℹ️',
    label: 'Información',
    formLabel: 'ℹ️ Información',
    description: 'Información general del ticket',
  },
  cierre: {
    icon: '🔒',
    label: 'Cierre (Genérico)',
    formLabel: '🔒 Cierre (Genérico)',
    description: 'Al cerrar el ticket (cualquier resultado)',
  },
  cierre_exitoso: {
    icon: '✅',
    label: 'Cierre Exitoso',
    formLabel: '✅ Cierre Exitoso',
    description: 'Solo cuando el ticket se resuelve exitosamente',
  },
  cierre_sin_exito: {
    icon: '❌',
    label: 'Cierre Sin Éxito',
    formLabel: '❌ Cierre Sin Éxito',
    description: 'Cuando el ticket se cierra sin resolver',
  },
  cierre_pausado: {
    icon: '⏸️',
    label: 'Ticket Pausado',
    formLabel: '⏸️ Ticket Pausado',
    description: 'Cuando el ticket se pone en espera/pausa',
  },
} as const
export type UseMoment = keyof typeof USE_MOMENTS
