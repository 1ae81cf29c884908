/*
 * Serves the settings page that assigns ledger accounts to a fixed set of keys, and saves the
 * choices made there. The PUT handler compares what was sent with the present mapping, checks only
 * the keys that changed, gathers one error per key and writes nothing if there is any. Both routes
 * read through `accountMapping`, so a mapping never saved before appears as nulls.
 */
import { type AccountMapping, accountMappingKeys } from '@/accounting/model/mapping'
import { type FieldErrors, invalid } from '../core/refusals'
import { back, page } from '../core/replies'
import { get, put } from '../core/routes'
import { idOf, optional, validate } from '../core/validation'
import { chartByCode, countInClosedPeriod, isBookable } from './ledger'
import { MAY } from './permissions'
import { accountMapping, accounts, mappings } from './records'

const RULES = Object.fromEntries(accountMappingKeys.map(([key]) => [key, [optional, idOf(accounts)]]))

/** Where balance sheets of any day show what was earned. */
const RESULTS = ['resultado_ejercicio', 'resultados_acumulados']

/**
 * An account that no longer admits postings stays in the list while it is mapped, or the form
 * could not show the present choice.
 */
export default [
  get('contabilidad.configuracion.mapeo-cuentas', { permission: MAY.configure }, () =>
    page('accounting/settings/MapeoCuentasIndex', {
      mapeo: accountMapping(),
      cuentas: chartByCode()
        .filter(account => isBookable(account) || Object.values(accountMapping()).includes(account.id))
        .map(({ id, codigo, nombre, tipo }) => ({ id, codigo, nombre, tipo })),
    }),
  ),
  put(
    'contabilidad.configuracion.mapeo-cuentas.update',
    { path: '/contabilidad/configuracion/mapeo-cuentas', permission: MAY.configure },
    () => {
      const stored = mappings.all()[0]
      const present = accountMapping()
      const sent = validate(RULES, { record: { id: stored?.id ?? 0, ...present } }) as Partial<AccountMapping>
      const errors: FieldErrors = {}
      for (const [key, , , kind] of accountMappingKeys) {
        // A stale account keeps nobody from saving the others.
        if ((sent[key] ?? null) === (present[key] ?? null)) continue
        // Looks at the account being left, not the new one, so emptying the field is refused as
        // well.
        if (present[key] && RESULTS.includes(key) && countInClosedPeriod(new Set([present[key]])))
          errors[key] = 'Los balances de períodos cerrados muestran ahí sus resultados: se queda.'
        const account = accounts.find(sent[key])
        // An emptied field finds no account and passes; an error set just above is not
        // overwritten.
        if (!account || errors[key]) continue
        if (account.tipo !== kind) errors[key] = `Elige una cuenta de tipo ${kind}.`
        else if (!isBookable(account))
          errors[key] = `La cuenta ${account.codigo} no admite movimientos: elige otra.`
      }
      if (Object.keys(errors).length > 0) throw invalid(errors)
      const cuentas = { ...present, ...sent }
      if (stored) mappings.update(stored.id, { cuentas })
      else mappings.create({ cuentas })
      return back().with({ success: 'Mapeo de cuentas guardado.' })
    },
  ),
]
