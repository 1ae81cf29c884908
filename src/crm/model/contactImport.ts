/** What became of the rows of an imported sheet. */
export type ContactImport = {
  creados: number
  /** Companies that the sheet names and that weren't there yet. */
  empresas_nuevas: number
  rechazados: { fila: number; motivo: string; datos: Record<string, unknown> }[]
}
