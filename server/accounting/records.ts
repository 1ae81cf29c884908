/*
 * Declares the collections that hold the accounting data, each with the values a new record starts
 * from, and the reader of the account mapping. The record types leave out what the model's types
 * carry beyond the stored data, such as an account's balance or a transfer's connection. Loading
 * the module also hooks three of the collections up to open screens.
 */
import type { LedgerAccountGroup, LedgerAccountRecord } from '@/accounting/model/accounts'
import type { BankConnectionRecord, BankMovementRecord, BankTransferRecord } from '@/accounting/model/banks'
import type { EntryLine, JournalEntryRecord } from '@/accounting/model/entries'
import type { AccountingJournalRecord } from '@/accounting/model/journals'
import { type AccountMapping, accountMappingKeys } from '@/accounting/model/mapping'
import type { FiscalPeriodRecord } from '@/accounting/model/periods'
import { collection } from '../core/records'
import { tellOpenScreens } from '../crm/openScreens'

/**
 * The model's lines and totals are replaced by the stored form, and the journal object is left
 * out.
 */
export type Entry = Omit<JournalEntryRecord, 'diario' | 'total_debe' | 'total_haber' | 'lineas'> & {
  lineas: EntryLine[]
  total_debe: number
  total_haber: number
  creador_id?: number | null
}

export const accounts = collection<Omit<LedgerAccountRecord, 'saldo'>>('cuentas_contables', {
  defaults: {
    naturaleza: 'deudora',
    nivel: 1,
    permite_movimientos: true,
    requiere_partner: false,
    requiere_centro_costo: false,
    requiere_fecha_vencimiento: false,
    conciliable: false,
    es_cuenta_sistema: false,
    moneda_extranjera: false,
    activo: true,
  },
})
export const accountGroups = collection<LedgerAccountGroup>('grupos_cuentas_contables')
export const journals = collection<AccountingJournalRecord>('diarios_contables', {
  defaults: { siguiente_numero: 1, activo: true },
})
/** Written by `ledger.ts` alone. */
export const entries = collection<Entry>('asientos_contables', { defaults: { estado: 'borrador' } })
export const periods = collection<FiscalPeriodRecord>('periodos_fiscales', {
  defaults: { estado: 'abierto' },
})
export const bankConnections = collection<BankConnectionRecord>('conexiones_bancarias', {
  defaults: { estado: 'activa' },
})
/**
 * Reconciliation acts on pendiente first, so a new movement is open to it without further steps.
 */
export const bankMovements = collection<Omit<BankMovementRecord, 'asiento'>>('movimientos_bancarios', {
  defaults: { estado_conciliacion: 'pendiente' },
})
/**
 * The people and the entry behind a transfer are kept as ids in place of the omitted objects.
 */
export const bankTransfers = collection<
  Omit<BankTransferRecord, 'conexion_bancaria' | 'creado_por' | 'aprobado_por' | 'asiento'> & {
    asiento_id?: number | null
    creador_id?: number | null
    aprobador_id?: number | null
  }
>('transferencias_bancarias', { defaults: { estado: 'pendiente' } })

/** One record for each company. */
export const mappings = collection<{ id: number; cuentas: Partial<AccountMapping> }>('mapeo_cuentas')

export function accountMapping(): AccountMapping {
  // Every known key is present in the result, as null when nothing was chosen or no record exists,
  // so callers need not tell undefined from empty. Stored keys that are no longer in
  // `accountMappingKeys` are dropped. The object is built anew on each call, so changing it does
  // not alter the record.
  const chosen = mappings.all()[0]?.cuentas
  return Object.fromEntries(accountMappingKeys.map(([key]) => [key, chosen?.[key] ?? null])) as AccountMapping
}

// Runs once, when the module is first loaded.
tellOpenScreens(entries, '.AsientoContableEvent')
tellOpenScreens(bankMovements, '.MovimientoBancarioEvent')
tellOpenScreens(bankTransfers, '.TransferenciaBancariaEvent')
