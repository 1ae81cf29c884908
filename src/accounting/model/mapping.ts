/*
 * Lists the roles an account can play in automatic bookings, and derives the types for choosing an
 * account per role from that one list. Each row holds key, label, description and kind in this
 * order, because the types and any reader go by position. `as const` keeps the keys as literal
 * words, while `satisfies` still checks every row's kind against AccountKind.
 */
import type { AccountKind } from '@/accounting/model/accounts'

/** The accounts that the system books to by itself, each of one kind. */
export const accountMappingKeys = [
  ['caja_general', 'Caja General', 'Cuenta de efectivo principal', 'activo'],
  ['banco_mn', 'Banco Moneda Nacional', 'Cuentas bancarias en moneda local', 'activo'],
  ['clientes_por_cobrar', 'Clientes por Cobrar', 'Cuentas por cobrar comerciales', 'activo'],
  ['iva_credito', 'IVA Crédito Fiscal', 'IVA pagado en compras', 'activo'],
  ['proveedores_por_pagar', 'Proveedores por Pagar', 'Cuentas por pagar comerciales', 'pasivo'],
  ['iva_debito', 'IVA Débito Fiscal', 'IVA cobrado en ventas', 'pasivo'],
  [
    'resultados_acumulados',
    'Resultados Acumulados',
    'Utilidades retenidas de ejercicios anteriores',
    'patrimonio',
  ],
  ['resultado_ejercicio', 'Resultado del Ejercicio', 'Resultado del período actual', 'patrimonio'],
  ['ventas_productos', 'Ventas de Productos', 'Ingresos por venta de productos', 'ingreso'],
  ['ventas_servicios', 'Ventas de Servicios', 'Ingresos por prestación de servicios', 'ingreso'],
  ['costo_ventas', 'Costo de Ventas', 'Costo directo de mercancías vendidas', 'costo'],
  ['gastos_generales', 'Gastos Generales', 'Gastos operacionales generales', 'gasto'],
  ['depreciacion', 'Depreciación', 'Depreciación de activos fijos', 'gasto'],
  ['impuesto_renta', 'Impuesto a la Renta', 'Provisión de impuesto a la renta', 'gasto'],
] as const satisfies readonly (readonly [
  key: string,
  label: string,
  description: string,
  kind: AccountKind,
])[]

/**
 * Takes the first place of every row: 'caja_general' | 'banco_mn' and so on. A new row widens it
 * by itself.
 */
export type AccountRole = (typeof accountMappingKeys)[number][0]
/**
 * Every role must be present; null stands for one without an account.
 */
export type AccountMapping = Record<AccountRole, number | null>
