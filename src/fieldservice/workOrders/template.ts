type Text = string | null

export type BlockType =
  | 'header'
  | 'info_grid'
  | 'tabla_equipos'
  | 'campos_dinamicos'
  | 'tecnico'
  | 'firmas'
  | 'evidencias'
  | 'texto_libre'
  | 'separador'

/** A part of the printed work order. Templates outlive versions: any setting may be missing, or unknown here. */
export type OtBlock = {
  id: string
  tipo: BlockType | (string & {})
  /** Only `false` leaves the block out. */
  activo?: boolean | null
  titulo?: Text
  /** A named width, or percent of the row. */
  ancho?: string | number | null
  padding?: Text
  alineacion_vertical?: Text
  /** In pixels. */
  min_height?: number | null
  /** Empty for the brand's colour. */
  color_fondo_titulo?: Text
  /** Older templates keep the settings of the type here. */
  config?: Record<string, unknown> | null
  [setting: string]: unknown
}

export type OtPageSetup = {
  tamano?: string
  orientacion?: string
  /** In millimetres. */
  margen_superior?: number
  margen_inferior?: number
  margen_izquierdo?: number
  margen_derecho?: number
}

export type OtBranding = {
  /** A path in the public storage. */
  logo_path?: Text
  color_primario?: Text
  color_secundario?: Text
  nombre_empresa?: Text
  /** `logo_path` is an address that only this page knows. */
  _localPreview?: boolean
}

export type OtTemplateRecord = {
  id: number
  nombre: string
  activo: boolean
  es_default: boolean
  configuracion?: { bloques?: OtBlock[]; papel?: OtPageSetup; branding?: OtBranding } | null
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The rows of a stored list, whatever stands there. */
export const rowsOf = <Row extends object = Record<string, unknown>>(value: unknown): Row[] =>
  Array.isArray(value) ? value.filter((row): row is Row => isRecord(row)) : []
