/** What became of the rows of a spreadsheet with companies. */
export type CompanyImportResult = {
  creadas: number
  rechazadas: { fila: number; motivo: string; datos: Record<string, unknown> }[]
}
