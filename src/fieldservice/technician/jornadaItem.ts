type Text = string | null
type Degrees = number | string | null

/** A ticket of the day in short, with its place as the maps service finds it. */
export type DayTicket = {
  id: number
  numero_ticket?: Text
  tipo_ticket_nombre?: Text
  cerrado: boolean
  prioridad?: Text
  estado?: Text
  punto_servicio_nombre?: Text
  cliente_nombre?: Text
  direccion_completa?: Text
  fecha_agendada?: Text
  codigo_referencia?: Text
  latitud?: Degrees
  longitud?: Degrees
}

/** An entry of the technician's day; its ticket may be gone. */
export type FieldServiceJornadaItem = { jornada_id: number; data?: DayTicket | null }
