import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type AccountKind = 'activo' | 'pasivo' | 'patrimonio' | 'ingreso' | 'gasto' | 'costo'

/** An account of the chart. */
export type LedgerAccountRecord = {
  id: number
  codigo: string
  nombre: string
  tipo: AccountKind
  naturaleza: 'deudora' | 'acreedora'
  clase?: Text
  padre_id?: number | null
  grupo_cuenta_id?: number | null
  descripcion?: Text
  /** From 1 at the top to 10. */
  nivel: number
  /** False for headings, which carry the sum of what stands below them. */
  permite_movimientos: boolean
  requiere_partner: boolean
  requiere_centro_costo: boolean
  requiere_fecha_vencimiento: boolean
  conciliable: boolean
  /** Set by the server alone. */
  es_cuenta_sistema: boolean
  moneda_extranjera: boolean
  activo: boolean
  /** In pesos, on the pages of the statements. */
  saldo?: number
}

/** What choices of an account show of it. */
export type AccountOption = Pick<LedgerAccountRecord, 'id' | 'codigo' | 'nombre'> &
  Partial<LedgerAccountRecord>

export type LedgerAccountGroup = { id: number; codigo: string; nombre: string }

/** `costo` comes with the chart and its import; no form offers it. */
export const accountKinds = defineVocabulary<AccountKind>({
  activo: { label: 'Activo', tone: 'info' },
  pasivo: { label: 'Pasivo', tone: 'error' },
  patrimonio: { label: 'Patrimonio', tone: 'primary' },
  ingreso: { label: 'Ingreso', tone: 'success' },
  gasto: { label: 'Gasto', tone: 'warning' },
  costo: { label: 'Costo', tone: 'warning' },
})

export const accountKindOptions = accountKinds.options.filter(({ value }) => value !== 'costo')

export const accountNatureOptions = [
  { value: 'deudora', label: 'Deudora' },
  { value: 'acreedora', label: 'Acreedora' },
] as const

export const accountClassOptions = [
  { value: 'efectivo', label: 'Efectivo' },
  { value: 'banco', label: 'Banco' },
  { value: 'por_cobrar', label: 'Por cobrar' },
  { value: 'por_pagar', label: 'Por pagar' },
  { value: 'inventario', label: 'Inventario' },
  { value: 'activo_fijo', label: 'Activo fijo' },
  { value: 'depreciacion', label: 'Depreciación' },
  { value: 'impuesto', label: 'Impuesto' },
  { value: 'capital', label: 'Capital' },
  { value: 'ingreso_operacional', label: 'Ingreso operacional' },
  { value: 'ingreso_no_operacional', label: 'Ingreso no operacional' },
  { value: 'gasto_operacional', label: 'Gasto operacional' },
  { value: 'gasto_no_operacional', label: 'Gasto no operacional' },
] as const

/** What can be set for an account, as forms and spreadsheets call it. */
export const ACCOUNT_FLAGS = [
  ['permite_movimientos', 'Permite movimientos'],
  ['requiere_partner', 'Requiere tercero (partner)'],
  ['requiere_centro_costo', 'Requiere centro de costo'],
  ['requiere_fecha_vencimiento', 'Requiere fecha de vencimiento'],
  ['conciliable', 'Conciliable'],
  ['moneda_extranjera', 'Moneda extranjera'],
  ['activo', 'Cuenta activa'],
] as const

/** Whether an account of this kind grows by what is debited to it. */
export const growsByDebit = (kind: AccountKind) => ['activo', 'costo', 'gasto'].includes(kind)
