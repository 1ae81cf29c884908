/*
 * Describes bank accounts, their movements and the transfers sent from them as pages get them, and
 * gives the Spanish label and tone for each of their states. Movements and transfers point to
 * their account through conexion_bancaria_id, and to the books through asiento. The three
 * vocabularies are keyed by the same words as the estado fields, so a state added to a type needs
 * its entry in the vocabulary too.
 */
import type { JournalEntryRecord } from '@/accounting/model/entries'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** A linked bank account. Its full number is never stored. */
export type BankConnectionRecord = {
  id: number
  proveedor_codigo: string
  proveedor_nombre: string
  pais?: Text
  alias?: Text
  numero_cuenta_enmascarado: string
  tipo_cuenta?: Text
  moneda: string
  saldo_actual?: number | null
  /**
   * The last member accepts any other text while editors still suggest the three known words. The
   * compiler therefore does not report a state that is missing here.
   */
  estado: 'activa' | 'inactiva' | 'error' | (string & {})
}

export type BankMovementRecord = {
  id: number
  conexion_bancaria_id: number
  fecha: string
  descripcion: string
  referencia_externa?: Text
  /** `credito` comes into the account; anything else goes out. */
  tipo: 'credito' | 'debito' | (string & {})
  /** Without a sign. */
  monto: number
  moneda: string
  estado_conciliacion: 'pendiente' | 'conciliado' | 'ignorado' | (string & {})
  /**
   * Null or absent while the movement is tied to no entry.
   */
  asiento_id?: number | null
  /** Where it is in the books. */
  asiento?: { id: number; numero: string } | null
  /** The entry was made for the movement, and goes with it. */
  asiento_generado?: boolean
}

export type BankTransferRecord = {
  id: number
  estado: 'pendiente' | 'preprocesada' | 'confirmada' | 'rechazada' | 'error' | 'cancelada' | (string & {})
  concepto: string
  monto: number
  moneda: string
  cuenta_origen: string
  cuenta_destino: string
  institucion_destino?: Text
  nombre_destinatario?: Text
  request_id?: Text
  conexion_bancaria_id: number
  conexion_bancaria?: Pick<BankConnectionRecord, 'id' | 'alias' | 'proveedor_nombre'> | null
  creado_por?: { nombre: string } | null
  aprobado_por?: { nombre: string } | null
  asiento?: JournalEntryRecord | null
  /**
   * Typed unknown because its shape is not fixed here: code has to narrow it before reading a
   * field.
   */
  resultado_prometeo?: unknown
  created_at: string
  updated_at: string
}

export const connectionStates = defineVocabulary({
  activa: { label: 'Activa', tone: 'success' },
  inactiva: { label: 'Inactiva', tone: 'neutral' },
  error: { label: 'Error', tone: 'error' },
})

export const movementStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'warning' },
  conciliado: { label: 'Conciliado', tone: 'success' },
  ignorado: { label: 'Ignorado', tone: 'neutral' },
})

export const transferStates = defineVocabulary(
  {
    pendiente: { label: 'Pendiente', tone: 'warning' },
    preprocesada: { label: 'Preprocesada', tone: 'info' },
    confirmada: { label: 'Confirmada', tone: 'success' },
    rechazada: { label: 'Rechazada', tone: 'error' },
    error: { label: 'Error', tone: 'error' },
    cancelada: { label: 'Cancelada', tone: 'neutral' },
  },
  { label: 'Pendiente', tone: 'warning' },
)
