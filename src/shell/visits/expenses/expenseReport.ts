import { defineVocabulary, type Vocabulary } from '@/ui/vocabulary'

type Text = string | null | undefined

export type TripKind = 'bodega' | 'atencion' | 'retorno' | 'otro'
export type Transport = 'auto' | 'moto' | 'bus' | 'taxi' | 'taxi_app' | 'barcasa' | 'otro'

/** What a technician spent on the way to one visit. Amounts are whole pesos. */
export type ExpenseReportRecord = {
  id: number
  /** One of these four says for whose visit. */
  qpl_incidente_id?: number | null
  qpl_tarea_id?: number | null
  qpl_ticket_proveedor_id?: number | null
  field_service_ticket_id?: number | null
  numero_visita: number | null
  tipo_rendicion: TripKind | (string & {})
  tipo_otro_descripcion?: Text
  tipo_transporte: Transport | (string & {}) | null
  direccion_inicio?: Text
  latitud_inicio?: number | null
  longitud_inicio?: number | null
  direccion_fin?: Text
  latitud_fin?: number | null
  longitud_fin?: number | null
  tiene_peaje?: boolean
  monto_peaje?: number | null
  uso_autopista?: boolean
  /** The distance as the device worked it out; `kilometros` is what counts. */
  kilometros_google?: number | null
  tiempo_estimado_minutos?: number | null
  kilometros?: number | null
  monto_viaje?: number | null
  valor_total: number | null
  observaciones?: Text
  evidencias?: string[] | null
  estado: 'pendiente' | 'aprobado' | 'rechazado' | (string & {})
  pagado: boolean
  motivo_rechazo?: Text
  usuario?: { id?: number; nombre?: string; name?: string } | null
  created_at: string
  incidente?: { id: number; ticket_qpl_interno?: Text; nombre_fantasia?: Text } | null
  field_service_ticket?: { id: number; servicio?: { nombre: string } | null } | null
}

export const tripKinds: Vocabulary<TripKind> = defineVocabulary({
  bodega: { label: 'Bodega', tone: 'info' },
  atencion: { label: 'Atención', tone: 'success' },
  retorno: { label: 'Retorno', tone: 'warning' },
  otro: { label: 'Otro', tone: 'neutral' },
})

export const TRIP_KIND_DESCRIPTIONS: Record<TripKind, string> = {
  bodega: 'Retiro/entrega en bodega',
  atencion: 'Atención en sitio del cliente',
  retorno: 'Viaje de retorno',
  otro: 'Otro tipo de rendición',
}

/** What a company pays for one by car or motorbike until it says otherwise, in pesos. */
export const USUAL_KILOMETRE = 150

type TransportEntry = {
  label: string
  emoji: string
  /** Paid by the kilometre, so that the report is made of a route instead of a fare. */
  usaKm: boolean
}

export const TRANSPORTS: Record<Transport, TransportEntry> = {
  auto: { label: 'Auto', emoji: '🚗', usaKm: true },
  moto: { label: 'Moto', emoji: '🏍️', usaKm: true },
  bus: { label: 'Bus', emoji: '🚌', usaKm: false },
  taxi: { label: 'Taxi', emoji: '🚕', usaKm: false },
  taxi_app: { label: 'Taxi App', emoji: '📱', usaKm: false },
  barcasa: { label: 'Barcasa', emoji: '⛴️', usaKm: false },
  otro: { label: 'Otro', emoji: '🚶', usaKm: false },
}

/** A means of transport from elsewhere shows as it was stored. */
export const transportLabel = (transport: string) =>
  Object.hasOwn(TRANSPORTS, transport) ? TRANSPORTS[transport as Transport].label : transport

export const reportStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'warning' },
  aprobado: { label: 'Aprobado', tone: 'success' },
  rechazado: { label: 'Rechazado', tone: 'error' },
})
