/*
 * Builds the starting values of the account form, from a stored account or from defaults, and
 * derives the form's type from that same object, so a field added here is in the type at once.
 */
import type { AccountKind, LedgerAccountRecord } from '@/accounting/model/accounts'

export type AccountFields = ReturnType<typeof accountFields>

/** What a new account begins with, or what is stored of one. */
export function accountFields(account?: LedgerAccountRecord) {
  // `??` keeps stored values that are falsy: a `permite_movimientos` of false stays false, where
  // `||` would turn it into true. `nivel` uses `||` on purpose of its value range, so a stored 0
  // becomes 1. Missing ids become '' rather than null.
  return {
    codigo: account?.codigo ?? '',
    nombre: account?.nombre ?? '',
    tipo: account?.tipo ?? ('activo' as AccountKind),
    naturaleza: account?.naturaleza ?? ('deudora' as LedgerAccountRecord['naturaleza']),
    clase: account?.clase ?? '',
    padre_id: account?.padre_id ?? ('' as number | ''),
    grupo_cuenta_id: account?.grupo_cuenta_id ?? ('' as number | ''),
    descripcion: account?.descripcion ?? '',
    nivel: account?.nivel || 1,
    permite_movimientos: account?.permite_movimientos ?? true,
    requiere_partner: account?.requiere_partner ?? false,
    requiere_centro_costo: account?.requiere_centro_costo ?? false,
    requiere_fecha_vencimiento: account?.requiere_fecha_vencimiento ?? false,
    conciliable: account?.conciliable ?? false,
    es_cuenta_sistema: account?.es_cuenta_sistema ?? false,
    moneda_extranjera: account?.moneda_extranjera ?? false,
    activo: account?.activo ?? true,
  }
}
