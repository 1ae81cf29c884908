/*
 * Handles a company's bank connections: signing in at a bank, linking an account, showing and
 * bringing its movements, and unlinking it. The browser holds only a session key. Each call that
 * needs the bank sends it, takeSecrets lifts it out of the request, and sessionOf turns it into a
 * session that names the bank. A connection keeps a masked number, so accountAtBank has to find
 * the full account again before bringIn can ask for lines. Movements start as pending, and a
 * connection that the books or transfers refer to is made inactive instead of being removed.
 */
import { maskNumber } from '@/accounting/model/bankAccounts'
import { withoutSecrets } from '@/accounting/model/bankSecrets'
import type { BankConnectionRecord, BankMovementRecord } from '@/accounting/model/banks'
import type { Visit } from '../core/context'
import { today } from '../core/days'
import { filtered, paginated, sentFilters } from '../core/lists'
import type { Saved } from '../core/records'
import { refused } from '../core/refusals'
import { backToList, page, redirect } from '../core/replies'
import { del, get, post } from '../core/routes'
import { transaction } from '../core/transaction'
import { max, number, optional, required, validate } from '../core/validation'
import {
  accountsAt,
  answer,
  type BankLine,
  cardsAt,
  linesOf,
  PROVIDERS,
  SESSION_OVER,
  sessionOf,
  signIn,
  signOut,
} from './bank'
import { MAY } from './permissions'
import { bankConnections, bankMovements, bankTransfers, entries } from './records'

const EITHER = [MAY.seeBanks, MAY.transfer]

/** What a bank call sent, read once: nothing of it stays where requests are written down. */
export function takeSecrets(visit: Visit<unknown>): Record<string, string> {
  // Copied before the loop below overwrites the input. Missing values become empty text, so the
  // handlers work with strings alone.
  const sent = Object.fromEntries(
    Object.entries(visit.input).map(([name, value]) => [name, String(value ?? '')]),
  )
  // Changes the visit's own input, so a second call on the same visit would get only asterisks.
  // Call it once and keep the result.
  for (const name of Object.keys(visit.input)) visit.input[name] = '***'
  return sent
}

/**
 * Tells whether two records mean the same account. A missing type equals null, and alias, country
 * and balance don't count. Both numbers have to be masked already, or the same account would look
 * like two.
 */
const same = (a: BankConnectionRecord, b: Partial<BankConnectionRecord>) =>
  a.proveedor_codigo === b.proveedor_codigo &&
  a.numero_cuenta_enmascarado === b.numero_cuenta_enmascarado &&
  (a.tipo_cuenta ?? null) === (b.tipo_cuenta ?? null) &&
  a.moneda === b.moneda

/** The bank's account that a connection means; without its full number two may fit, and then none is right. */
export function accountAtBank(connection: BankConnectionRecord) {
  // The same masking runs over the bank's own accounts, so the ends can be compared: in pesos
  // ****7890 fits the current account, in dollars it fits none.
  const fitting = accountsAt(connection.proveedor_codigo).filter(
    entry =>
      maskNumber(entry) === connection.numero_cuenta_enmascarado &&
      entry.currency === connection.moneda &&
      (entry.type ?? null) === (connection.tipo_cuenta ?? null),
  )
  return fitting.length === 1 ? fitting[0] : undefined
}

/**
 * The bank gives its lines no id, so their content stands in for one, as in 2024-03-21|TRASPASO
 * FONDO TERRENO||debito|650000. A null reference and an empty one give the same key.
 */
const keyOf = ({ fecha, descripcion, referencia_externa, tipo, monto }: BankLine) =>
  [fecha, descripcion, referencia_externa ?? '', tipo, monto].join('|')

/** Brings each movement once. Two that look the same on one day are two: they are counted, not merged. */
export function bringIn(connection: BankConnectionRecord, from: string, until: string): number {
  const account = accountAtBank(connection)
  // The zero looks just like having nothing new, so the sync route checks the account itself
  // first, to be able to tell the user.
  if (!account) return 0
  // Counts how often each line is stored. With two alike in store and three from the bank, the
  // first two bring the count to 1 and 0 and are skipped, and the third is created. The day is
  // part of the key, so stored movements outside the range don't interfere.
  const known = new Map<string, number>()
  for (const movement of bankMovements.where({ conexion_bancaria_id: connection.id })) {
    const key = keyOf(movement as BankLine)
    known.set(key, (known.get(key) ?? 0) + 1)
  }
  let added = 0
  // Takes the account's full number, since the lines are derived from it; the masked one would
  // give different movements.
  for (const line of linesOf(account.number!, connection.moneda, from, until)) {
    const key = keyOf(line)
    const left = known.get(key) ?? 0
    if (left > 0) {
      known.set(key, left - 1)
      continue
    }
    bankMovements.create({
      ...line,
      conexion_bancaria_id: connection.id,
      moneda: connection.moneda,
      estado_conciliacion: 'pendiente',
    })
    added++
  }
  return added
}

/** Movements as lists show them, with the entry that each is in the books by. */
export function movementPage(rows: readonly Saved<BankMovementRecord>[]) {
  // Cutting to the page comes first, so entries are looked up for the rows shown and not for the
  // whole list.
  const { data, meta } = paginated(rows, { size: 25 })
  const entryOf = ({ asiento_id }: BankMovementRecord) => {
    const entry = entries.find(asiento_id)
    return entry ? { id: entry.id, numero: entry.numero } : null
  }
  return { data: data.map(movement => ({ ...movement, asiento: entryOf(movement) })), meta }
}

/**
 * The pattern is needed because Date.parse also accepts other ways to write a date, and those
 * couldn't be compared as text. Date.parse then rejects what only looks right, such as 2024-13-01.
 */
const isDay = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text))

export default [
  get('contabilidad.bancos.index', { permission: MAY.seeBanks }, () =>
    page('accounting/banks/BankConnectionsIndex', {
      conexiones: filtered(bankConnections.all(), {
        search: ['alias', 'proveedor_nombre', 'numero_cuenta_enmascarado'],
        filters: ['estado'],
      }),
      filters: sentFilters(),
    }),
  ),

  get('contabilidad.bancos.conectar', { permission: MAY.seeBanks }, () =>
    page('accounting/banks/Conectar', { proveedores: PROVIDERS, pais: 'Chile' }).confidential(),
  ),

  post('contabilidad.bancos.login', { permission: MAY.seeBanks }, visit => {
    // Credentials leave the input before the bank is asked, so they are gone from it even when the
    // login fails.
    const { provider, username, password } = takeSecrets(visit)
    return signIn(provider ?? '', username ?? '', password ?? '')
  }),
  post('contabilidad.bancos.mfa', { permission: MAY.seeBanks }, visit => {
    const { session_key, field, value } = takeSecrets(visit)
    return answer(session_key ?? '', field ?? '', value ?? '')
  }),
  post('contabilidad.bancos.logout', { permission: EITHER }, visit => {
    // Deleting an unknown key does nothing, so signing out twice succeeds both times.
    signOut(takeSecrets(visit).session_key ?? '')
    return { status: 'success' }
  }),
  post('contabilidad.bancos.cuentas', { permission: MAY.seeBanks }, visit => {
    const session = sessionOf(takeSecrets(visit).session_key)
    // The bank comes from the session, not from the request, so a key opens only the bank it was
    // signed in to.
    return session ? { status: 'success', accounts: accountsAt(session.provider) } : SESSION_OVER
  }),
  post('contabilidad.bancos.tarjetas', { permission: MAY.seeBanks }, visit => {
    const session = sessionOf(takeSecrets(visit).session_key)
    if (!session) return SESSION_OVER
    return { status: 'success', credit_cards: withoutSecrets(cardsAt(session.provider), 'cards') }
  }),

  post('contabilidad.bancos.store', { permission: MAY.seeBanks }, () => {
    // The number may have 8 characters, just enough for the masked form, as in ****4321.
    const values = validate(
      {
        proveedor_codigo: [required, max(50)],
        proveedor_nombre: [required, max(100)],
        pais: [optional, max(100)],
        alias: [optional, max(100)],
        numero_cuenta_enmascarado: [optional, max(8)],
        tipo_cuenta: [optional, max(100)],
        moneda: [required, max(5)],
        saldo_actual: [optional, number],
      },
      { labels: { numero_cuenta_enmascarado: 'número de cuenta' } },
    )
    // Whatever a client sends, no more of the number than its end is kept.
    const numero_cuenta_enmascarado = maskNumber({ number: values.numero_cuenta_enmascarado })
    const account = { ...values, numero_cuenta_enmascarado }
    // Compared after masking, because the stored connections hold masked numbers.
    const known = bankConnections.first(known => same(known, account))
    if (known && known.estado !== 'inactiva') throw refused('Esa cuenta ya está vinculada.')
    // Its movements and transfers have kept it.
    if (known) {
      // Only these change on the old record. An empty alias keeps the one it had.
      const { alias, saldo_actual } = account
      bankConnections.update(known.id, { alias: alias || known.alias, saldo_actual, estado: 'activa' })
      return redirect('contabilidad.bancos.show', { banco: known.id }).with({
        success: 'La cuenta vuelve a estar activa, con sus movimientos de antes.',
      })
    }
    const { id } = bankConnections.create({ ...account, estado: 'activa' })
    return redirect('contabilidad.bancos.show', { banco: id }).with({ success: 'Cuenta bancaria vinculada.' })
  }),

  get('contabilidad.bancos.show', { permission: MAY.seeBanks }, ({ params }) => {
    const conexion = bankConnections.findOrFail(params.banco)
    const rows = filtered(bankMovements.where({ conexion_bancaria_id: conexion.id }), {
      search: ['descripcion', 'referencia_externa'],
      filters: ['estado_conciliacion'],
      sort: '-fecha',
    })
    return page('accounting/banks/BankAccountShow', {
      conexion,
      movimientos: movementPage(rows),
      filters: sentFilters(),
    }).confidential()
  }),

  post(
    'contabilidad.bancos.sincronizar',
    { path: '/contabilidad/bancos/{banco}/sincronizar', permission: MAY.seeBanks },
    visit => {
      const connection = bankConnections.findOrFail(visit.params.banco)
      const { session_key, date_start = '', date_end = '' } = takeSecrets(visit)
      const fail = (message: string) => ({ status: 'error', message })
      const session = sessionOf(session_key)
      // Without a session the left side is undefined and differs as well, so this one test covers
      // an ended session and one at another bank.
      if (session?.provider !== connection.proveedor_codigo) return fail(SESSION_OVER.error)
      if (!isDay(date_start) || !isDay(date_end) || date_end < date_start)
        return fail('El rango de fechas no es válido.')
      // Exactly 366 days apart is still allowed: 2024-01-01 to 2025-01-01 passes, a day more is
      // refused.
      if (Date.parse(date_end) - Date.parse(date_start) > 366 * 86_400_000)
        return fail('Sincroniza como máximo un año a la vez.')
      const account = accountAtBank(connection)
      if (!account) return fail('El banco tiene más de una cuenta así, o ninguna: vuelve a vincularla.')
      // Nothing lies ahead yet.
      const until = [date_end, today()].sort()[0]!
      // Balance and movements belong to the same moment at the bank, so they are written in one
      // transaction. Setting the state makes an inactive connection active again.
      const added = transaction(() => {
        bankConnections.update(connection.id, { saldo_actual: account.balance, estado: 'activa' })
        return bringIn(connection, date_start, until)
      })
      return {
        status: 'success',
        message: added === 1 ? 'Llegó 1 movimiento nuevo.' : `Llegaron ${added} movimientos nuevos.`,
      }
    },
  ),

  del('contabilidad.bancos.destroy', { permission: MAY.seeBanks }, ({ params }) => {
    const connection = bankConnections.findOrFail(params.banco)
    const own = bankMovements.where({ conexion_bancaria_id: connection.id })
    // One reconciled movement or one transfer is enough. Pending and ignored movements don't hold
    // the connection back and are removed along with it.
    const isInBooks =
      own.some(({ estado_conciliacion }) => estado_conciliacion === 'conciliado') ||
      bankTransfers.first({ conexion_bancaria_id: connection.id })
    if (isInBooks) {
      bankConnections.update(connection.id, { estado: 'inactiva' })
      return backToList('contabilidad.bancos.index').with({
        info: 'La cuenta quedó inactiva: tiene movimientos conciliados o transferencias.',
      })
    }
    // In one transaction, so that no movement stays behind pointing to a connection that is gone.
    transaction(() => {
      for (const { id } of own) bankMovements.remove(id)
      bankConnections.remove(connection.id)
    })
    return backToList('contabilidad.bancos.index').with({ success: 'Cuenta desvinculada.' })
  }),
]
