import { plainText } from '@/lib/plainText'

type Text = string | null

/** What an expense of a category tells beyond the fields that all have. */
export type CampoAdicional = {
  /** The key under which `datos_adicionales` holds the value. */
  nombre: string
  /** Empty, it is made from `nombre`: read it with `fieldLabel`. */
  label?: Text
  tipo?:
    | 'text'
    | 'number'
    | 'date'
    | 'textarea'
    | 'select'
    | 'boolean'
    | 'select_user'
    | 'array'
    | (string & {})
  requerido?: boolean
  placeholder?: Text
  opciones?: string[] | null
  /** The columns of an `array`. */
  campos?: CampoAdicional[] | null
}

export type CategoriaGasto = {
  id: number
  nombre: string
  codigo: string
  descripcion?: Text
  color?: Text
  /** An emoji, or names of an icon font, which begin with "fa". */
  icono?: Text
  activa: boolean
  /** Comes with the system and stays. */
  es_sistema: boolean
  gastos_count?: number
  campos_adicionales: CampoAdicional[]
}

/** "monto_peaje" → "Monto Peaje" */
export const fieldLabel = ({ nombre, label }: Pick<CampoAdicional, 'nombre' | 'label'>): string =>
  label ||
  nombre
    .split('_')
    .map(word => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ')

/** "Número de boleta" → "numero_de_boleta" */
export const fieldKey = (label: string): string =>
  plainText(label)
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/^[_\d]+/, '')

/** Trips ask for their addresses, and know how far they went. */
export const isTravel = ({ nombre }: Pick<CategoriaGasto, 'nombre'>) => nombre.toLowerCase().includes('viaje')
