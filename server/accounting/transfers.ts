/*
 * Handles bank transfers from the sign-in at the bank to the booked entry. The create page leads
 * through login, source accounts and destinations, which answer with plain data and, after the
 * login, depend on the bank session. Storing checks the order against that session, the linked
 * account and the known destinations, saves it as preprocesada and plans its authorisation. Two
 * minutes later the planned task confirms it and books the payment, unless its state has changed
 * by then. The state on the record is thus what storing, cancelling and the task agree on.
 */
import { withoutSecrets } from '@/accounting/model/bankSecrets'
import { hundredths } from '@/accounting/model/money'
import { fullName } from '@/lib/people'
import { now, nowIso } from '../core/clock'
import { localDay, today } from '../core/days'
import { due } from '../core/due'
import { filtered, paginated, sentFilters } from '../core/lists'
import { InvalidInput, Refusal, refused } from '../core/refusals'
import { back, page } from '../core/replies'
import { get, post } from '../core/routes'
import { users } from '../core/staff'
import { transaction } from '../core/transaction'
import { accountsAt, DESTINATIONS, SESSION_OVER, sessionOf, signIn } from './bank'
import { accountAtBank, takeSecrets } from './banks'
import { entryRow } from './entryRows'
import { createEntry, publishEntry } from './ledger'
import { MAY } from './permissions'
import { accountMapping, bankConnections, bankTransfers, entries, journals } from './records'

type Transfer = ReturnType<typeof bankTransfers.findOrFail>

/**
 * Two minutes, counted from the moment the transfer is stored.
 */
const AUTHORISED_AFTER_MS = 120_000

/** Books the payment against the journal's usual account. Without one, or in a closed period, somebody does it by hand. */
export function bookTransfer(
  { monto, moneda, concepto, creador_id }: Transfer,
  day = today(),
): number | null {
  // The default debit account goes before the suspense account. Null is given without an active
  // bank journal, one of these two accounts or a mapped bank account, and for any currency but
  // CLP.
  const journal = journals.first(({ tipo, activo }) => tipo === 'banco' && activo)
  const against = journal?.cuenta_debito_defecto_id ?? journal?.cuenta_suspensa_id
  const bank = accountMapping().banco_mn
  if (!journal || !against || !bank || moneda !== 'CLP') return null
  try {
    // Creating and publishing share one transaction, as a draft that cannot be published is of no
    // use here. Both lines carry the same amount, so the entry balances: 25000 in debit on the
    // counter account, 25000 in credit on the bank.
    return transaction(() => {
      const { id } = createEntry({
        diario_id: journal.id,
        fecha: day,
        descripcion: concepto,
        creador_id,
        lineas: [
          { cuenta_id: against, descripcion: concepto, debe: monto, haber: 0 },
          { cuenta_id: bank, descripcion: concepto, debe: 0, haber: monto },
        ],
      })
      return publishEntry(id).id
    })
  } catch (error) {
    // A refusal by the accounting rules must not stop the transfer from being confirmed, so it
    // only means no entry. Other errors are passed on.
    if (error instanceof Refusal || error instanceof InvalidInput) return null
    throw error
  }
}

/**
 * Gets only the id and reads the record anew, because the transfer may have been cancelled since
 * the task was planned. In that case, or when it is gone, nothing happens. The creator is also
 * noted as the one who approved. asiento_id stays null when bookTransfer gives no entry, and the
 * bank's earlier result is kept beneath the new status.
 */
const authorised = due('contabilidad.transferencia', ({ id }: { id: number }) => {
  const transfer = bankTransfers.find(id)
  if (transfer?.estado !== 'preprocesada') return
  bankTransfers.update(id, {
    estado: 'confirmada',
    aprobador_id: transfer.creador_id,
    asiento_id: bookTransfer(transfer),
    resultado_prometeo: {
      ...(transfer.resultado_prometeo as object),
      status: 'confirmed',
      confirmed_at: nowIso(),
    },
  })
})

const personName = (id: number | null | undefined) => {
  const person = users.find(id)
  return person ? { nombre: fullName(person) } : null
}

/**
 * Turns a record into what the pages show: the ids of people and entry are taken out and replaced
 * by names and an entry row, null where nothing is found. The stored result goes through
 * withoutSecrets again before it leaves.
 */
function shown({ asiento_id, creador_id, aprobador_id, ...transfer }: Transfer) {
  const account = bankConnections.find(transfer.conexion_bancaria_id)
  const entry = entries.find(asiento_id)
  return {
    ...transfer,
    resultado_prometeo: withoutSecrets(transfer.resultado_prometeo),
    conexion_bancaria: account && {
      id: account.id,
      alias: account.alias,
      proveedor_nombre: account.proveedor_nombre,
    },
    creado_por: personName(creador_id),
    aprobado_por: personName(aprobador_id),
    asiento: entry ? entryRow(entry) : null,
  }
}

function summary() {
  const month = today().slice(0, 7)
  // A transfer belongs to the month in which it was last updated, by the local day. The count
  // below takes in all currencies, while the amount adds CLP only, since sums of different
  // currencies would mean nothing.
  const done = bankTransfers.where(
    ({ estado, updated_at }) => estado === 'confirmada' && localDay(updated_at).startsWith(month),
  )
  return {
    en_curso: bankTransfers.count(({ estado }) => ['pendiente', 'preprocesada'].includes(estado)),
    confirmadas_mes: done.length,
    monto_mes: done.reduce((sum, { monto, moneda }) => sum + (moneda === 'CLP' ? monto : 0), 0),
  }
}

export default [
  get('contabilidad.transferencias.index', { permission: MAY.transfer }, () => {
    const rows = filtered(bankTransfers.all(), {
      search: ['concepto', 'nombre_destinatario', 'cuenta_destino', 'request_id'],
      filters: ['estado'],
      sort: '-created_at',
    })
    // Pages are cut before shown runs, so the lookups of people, accounts and entries are made for
    // the rows of one page only.
    const { data, meta } = paginated(rows, { size: 20 })
    return page('accounting/transfers/BankTransfersIndex', {
      transferencias: { data: data.map(shown), meta },
      filters: sentFilters(),
      resumen: summary(),
    })
  }),

  get('contabilidad.transferencias.create', { permission: MAY.transfer }, () =>
    page('accounting/transfers/Crear', {
      conexiones: bankConnections.where(({ estado }) => estado !== 'inactiva'),
    }).confidential(),
  ),

  post('contabilidad.transferencias.login', { permission: MAY.transfer }, visit => {
    const { provider, username, password } = takeSecrets(visit)
    return signIn(provider ?? '', username ?? '', password ?? '')
  }),
  post('contabilidad.transferencias.cuentas-origen', { permission: MAY.transfer }, visit => {
    // The session key comes with each request. One that no longer opens a session gets
    // SESSION_OVER in place of the accounts.
    const session = sessionOf(takeSecrets(visit).session_key)
    return session ? { status: 'success', accounts: accountsAt(session.provider) } : SESSION_OVER
  }),
  post('contabilidad.transferencias.destinos', { permission: MAY.transfer }, visit =>
    sessionOf(takeSecrets(visit).session_key)
      ? { status: 'success', destinations: DESTINATIONS }
      : SESSION_OVER,
  ),

  post('contabilidad.transferencias.store', { permission: MAY.transfer }, visit => {
    const monto = Number(visit.input.monto)
    const sent = takeSecrets(visit)
    const fail = (error: string) => ({ status: 'error', error })
    const connection = bankConnections.find(sent.conexion_bancaria_id)
    const session = sessionOf(sent.session_key)
    // A session at one bank must not move money from an account at another. An unknown connection
    // and a closed session get the same answer.
    if (!connection || session?.provider !== connection.proveedor_codigo) return SESSION_OVER
    if (connection.estado === 'inactiva') return fail('La cuenta de origen ya no está vinculada.')
    const account = accountAtBank(connection)
    // The form may name the source by its number or by the bank's id for it, but it has to be the
    // account of the chosen connection.
    if (!account || ![account.number, account.id].includes(sent.cuenta_origen!))
      return fail('La cuenta de origen tiene que ser la cuenta vinculada.')
    const destination = DESTINATIONS.find(({ account }) => account === sent.cuenta_destino)
    if (!destination) return fail('El banco no conoce ese destino.')
    // Written as a negation so that NaN, from text that is no number, fails too. CLP has no
    // decimals. In other currencies 12.34 survives the way to hundredths and back, while 12.345
    // does not and is refused.
    if (
      !(monto > 0) ||
      (connection.moneda === 'CLP' && !Number.isInteger(monto)) ||
      hundredths(monto) / 100 !== monto
    )
      return fail('El monto no es válido.')
    // The limit counts the text as typed, with the spaces around it that are cut off when it is
    // stored.
    if (!sent.concepto?.trim() || sent.concepto.length > 140)
      return fail('Escribe un concepto de hasta 140 letras.')
    // The whole balance may be sent, but not more.
    if (monto > account.balance!) return fail('El saldo de la cuenta no alcanza.')
    // The clock in milliseconds, written in base 36 to keep the reference short.
    const request_id = `TRF-${now().toString(36).toUpperCase()}`
    const devices = [{ type: 'app', name: 'Aplicación del banco en el teléfono terminado en 21' }]
    // Name and institution come from the bank's list, not from the form. The source is stored by
    // its masked number, and the state must be preprocesada for the planned task to act on it.
    const { id } = bankTransfers.create({
      conexion_bancaria_id: connection.id,
      cuenta_origen: connection.numero_cuenta_enmascarado,
      cuenta_destino: destination.account,
      institucion_destino: destination.institution,
      nombre_destinatario: destination.name,
      concepto: sent.concepto.trim(),
      monto,
      moneda: connection.moneda,
      estado: 'preprocesada',
      request_id,
      creador_id: (visit.user as { id: number }).id,
      resultado_prometeo: withoutSecrets({
        status: 'needs_authorization',
        request_id,
        authorization_devices: devices,
      }),
    })
    // Can only be planned once the record exists, as the task finds it by id.
    authorised.at(new Date(now() + AUTHORISED_AFTER_MS).toISOString(), { id })
    return { status: 'needs_authorization', request_id, transferencia_id: id, authorization_devices: devices }
  }),

  get('contabilidad.transferencias.show', { permission: MAY.transfer }, ({ params }) =>
    page('accounting/transfers/BankTransferShow', {
      transferencia: shown(bankTransfers.findOrFail(params.transferencia)),
    }).confidential(),
  ),

  post(
    'contabilidad.transferencias.cancelar',
    { path: '/contabilidad/transferencias/{transferencia}/cancelar', permission: MAY.transfer },
    ({ params }) => {
      const transfer = bankTransfers.findOrFail(params.transferencia)
      // Only a transfer still under way can be cancelled. The planned task is not called off here:
      // it finds the state cancelada and leaves the record alone.
      if (!['pendiente', 'preprocesada'].includes(transfer.estado))
        throw refused(`La transferencia ya está ${transfer.estado}.`)
      bankTransfers.update(transfer.id, { estado: 'cancelada' })
      return back().with({ success: 'Transferencia cancelada.' })
    },
  ),
]
