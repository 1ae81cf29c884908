type Text = string | null
type Entry = { id: number; nombre: string }

/** Pension funds with what they take of a salary, in percent on top of the savings. */
export type PensionFund = Entry & { comision: number; codigo?: Text }
export type HealthInsurer = Entry & { codigo?: Text }
/** Insurers of accidents at work; the employer pays the rate, in percent. */
export type AccidentInsurer = Entry & { tasa: number }
export type AcademicTitle = Entry & { nivel: string }
export type DocumentKind = Entry & { requiere_vencimiento: boolean }
export type TerminationCause = Entry & { articulo?: Text }
export type WeekdayEntry = Entry & { dia: number; descripcion?: Text; activo: boolean }

/** One of the lists behind the forms, as the settings page names it. */
export type HrSettingsSection = { id: string; nombre: string; grupo: string; icono?: Text }

export type HrMasterTableColumn = {
  key: string
  label: string
  /** `boolean`, `number` or `date`; anything else is text. */
  type?: string
  /** The most that a number may be; a hundred where it isn't said. */
  maximo?: number
  /** May be left empty. */
  opcional?: boolean
  opciones?: { value: string; label: string }[]
}

export type MasterRow = { id?: number; [field: string]: unknown }

export type HrMasterTableData = {
  items: MasterRow[]
  columnas?: HrMasterTableColumn[]
  readonly?: boolean
  mensaje?: Text
}
