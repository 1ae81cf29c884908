type Text = string | null | undefined

/** An incident or a field task that its technician has finished. */
export type HistoryRow = {
  _tipo: 'incidente' | 'tarea'
  id: number
  numero_tarea?: number | null
  /** Of a task: the number of its incident. */
  incidente?: Text
  ticket_qpl_interno?: Text
  nombre_fantasia?: Text
  razon_social?: Text
  codigo_comercio?: Text
  /** Of a task. */
  estado?: Text
  /** Of an incident. */
  resultado_ultima_visita?: Text
  tiene_rendicion?: boolean
  fecha_cierre?: Text
  updated_at?: Text
}
