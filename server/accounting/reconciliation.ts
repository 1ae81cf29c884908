/*
 * Matches bank movements with journal entries. A pending movement becomes conciliado either
 * through a new entry that `book` creates and publishes, or by linking a published one that
 * `candidatesFor` offers; it can also be ignored, and both outcomes can be undone. The state lives
 * in three fields of the movement, `estado_conciliacion`, `asiento_id` and `asiento_generado`,
 * which have to change together when a link is made or dropped. Handlers for a single movement get
 * it through `movementIn`, which refuses it in any other state than the expected one. A listener
 * on `entries` releases a movement whose entry is annulled elsewhere.
 */
import type { BankMovementRecord } from '@/accounting/model/banks'
import { hundredths } from '@/accounting/model/money'
import type { EntryCandidate } from '@/accounting/model/reconciliation'
import { chosenOf } from '../core/chosen'
import { filtered, sentFilters } from '../core/lists'
import { InvalidInput, invalid, refused } from '../core/refusals'
import { back, page } from '../core/replies'
import { get, post } from '../core/routes'
import { transaction } from '../core/transaction'
import { date, idOf, integer, max, number, optional, required, validate } from '../core/validation'
import { nearDay, pastDay } from '../finance/days'
import { lastRate } from '../finance/rates'
import { movementPage } from './banks'
import { annulEntry, chartByCode, createEntry, isBookable, publishEntry } from './ledger'
import { MAY } from './permissions'
import {
  accountMapping,
  accounts,
  bankConnections,
  bankMovements,
  type Entry,
  entries,
  journals,
} from './records'

type Movement = Omit<BankMovementRecord, 'asiento'>

const DAY = 86_400_000
/**
 * In days, with the seventh still included.
 */
const FARTHEST = 7

/** What an entry moved on the bank's account: above 0 for money that came in. */
const onBank = ({ lineas }: Entry, bank: number) =>
  lineas.reduce(
    (sum, { cuenta_id, debe, haber }) =>
      cuenta_id === bank ? sum + hundredths(debe) - hundredths(haber) : sum,
    0,
  )

/**
 * The empty array makes `flatMap` drop movements without an entry, so the set holds ids only.
 */
const taken = () => new Set(bankMovements.all().flatMap(({ asiento_id }) => asiento_id ?? []))

/** Free entries of the same amount within a week, for each open movement: looked up by amount, in one pass over both. */
export function candidatesFor(movements: readonly Movement[]): Record<number, EntryCandidate[]> {
  // Without a mapped bank account no entry can be measured, so there are no candidates at all;
  // callers must expect a movement's id to be absent.
  const bank = accountMapping().banco_mn
  if (!bank) return {}
  // Amounts carry their sign, so money that came in never matches an entry that took money out.
  const wanted = new Set(movements.map(signedAmount))
  const used = taken()
  const byAmount = new Map<number, Entry[]>()
  for (const entry of entries.all()) {
    if (entry.estado !== 'publicado' || used.has(entry.id)) continue
    const amount = onBank(entry, bank)
    // Zero means that the entry does not touch the bank account or cancels itself out there.
    if (amount === 0 || !wanted.has(amount)) continue
    const same = byAmount.get(amount)
    if (same) same.push(entry)
    else byAmount.set(amount, [entry])
  }
  // Confidence falls by an eighth per day: 1 on the same day, 0.75 after two, 0.125 after seven.
  // The limit of a week thus keeps it above 0. The best comes first, which the index page relies
  // on for its suggestion. Movements in other currencies get an empty list, since the comparison
  // is made on the peso account.
  return Object.fromEntries(
    movements.map(movement => [
      movement.id,
      movement.moneda !== 'CLP'
        ? []
        : (byAmount.get(signedAmount(movement)) ?? [])
            .map(({ id, numero, fecha, descripcion }) => ({
              id,
              numero,
              fecha,
              descripcion,
              confianza: 1 - 0.125 * daysBetween(fecha, movement.fecha),
            }))
            .filter(({ fecha }) => daysBetween(fecha, movement.fecha) <= FARTHEST)
            .sort((a, b) => b.confianza - a.confianza),
    ]),
  )
}

/**
 * Rounds to whole days, so a time of day in one of the dates does not yield a fraction.
 */
const daysBetween = (a: string, b: string) => Math.round(Math.abs(Date.parse(a) - Date.parse(b)) / DAY)
/**
 * Has to follow the sign of `onBank`: a credit on the bank's statement is a debit on the bank's
 * account in the books, and both count above 0.
 */
const signedAmount = ({ tipo, monto }: Movement) => (tipo === 'credito' ? 1 : -1) * hundredths(monto)

/** Of two people who act on one movement the second learns what the first did. */
function movementIn(state: string, id: string | undefined): Movement {
  const movement = bankMovements.findOrFail(id)
  if (movement.estado_conciliacion !== state)
    throw refused(`El movimiento "${movement.descripcion}" ya está ${movement.estado_conciliacion}.`)
  return movement
}

/**
 * `isMade` decides what undoing does later: an entry made for the movement is annulled, one that
 * was merely linked stays. The state is not checked here, so callers do that first.
 */
export const linkTo = (movement: Movement, entry: number, isMade: boolean) =>
  bankMovements.update(movement.id, {
    estado_conciliacion: 'conciliado',
    asiento_id: entry,
    asiento_generado: isMade,
  })

/** Whoever annuls an entry on its own page frees its movement too. */
entries.whenSaved(({ action, record, before }) => {
  // Reacts only to the change into anulado; saving an entry that was already annulled must not
  // touch any movement.
  if (action !== 'updated' || record.estado !== 'anulado' || before?.estado === 'anulado') return
  const movement = bankMovements.first({ asiento_id: record.id })
  if (movement)
    bankMovements.update(movement.id, {
      estado_conciliacion: 'pendiente',
      asiento_id: null,
      asiento_generado: false,
    })
})

const at = (name: string) => ({
  path: `/contabilidad/bancos/conciliacion/{movimiento}/${name}`,
  permission: MAY.reconcile,
})

const NO_BANK_ACCOUNT = 'Falta asignar la cuenta "Banco Moneda Nacional" en el mapeo de cuentas.'

function bankAccountOf({ moneda }: Movement): number {
  // Only a movement in pesos needs the mapped account; `book` takes the account for other
  // currencies from the form.
  const bank = accountMapping().banco_mn
  if (moneda === 'CLP' && !bank) throw refused(NO_BANK_ACCOUNT)
  return bank ?? 0
}

/** The entry's lines: the bank on one side, what was chosen on the other, both in pesos. */
function book(movement: Movement, userId: number) {
  // A foreign movement needs two more answers, the bank's account and the exchange rate, because
  // the mapping covers pesos alone.
  const isForeign = movement.moneda !== 'CLP'
  const sent = validate(
    {
      diario_id: [required, idOf(journals)],
      cuenta_id: [required, idOf(accounts)],
      descripcion: [required, max(255)],
      fecha: [optional, date, pastDay],
      tercero: [optional, max(255)],
      centro_costo: [optional, max(255)],
      vencimiento: [optional, date, nearDay],
      cuenta_banco_id: [isForeign ? required : optional, idOf(accounts)],
      tipo_cambio: [isForeign ? required : optional, number],
    },
    { labels: { diario_id: 'diario', cuenta_id: 'cuenta', cuenta_banco_id: 'cuenta del banco' } },
  )
  // What the bank tells after its month was closed belongs to an open one.
  const fecha = (sent.fecha ?? movement.fecha).slice(0, 10)
  // A later day is fine, an earlier one is not. Both sides are cut to the day, so a time in the
  // movement's date cannot refuse the same day.
  if (fecha < movement.fecha.slice(0, 10))
    throw invalid({ fecha: 'No puede ser anterior al movimiento del banco.' })
  // A missing rate becomes NaN, and `!(rate > 0)` catches it along with zero and negatives, where
  // `rate <= 0` would let NaN pass.
  const rate = Number(sent.tipo_cambio)
  if (isForeign && !(rate > 0)) throw invalid({ tipo_cambio: 'Escribe cuántos pesos vale la moneda.' })
  const bank = isForeign ? sent.cuenta_banco_id! : bankAccountOf(movement)
  if (isForeign && !accounts.find(bank)?.moneda_extranjera)
    throw invalid({ cuenta_banco_id: 'Elige una cuenta en moneda extranjera.' })
  // With one account on both sides the lines would cancel out, and the bank's balance would not
  // move.
  if (bank === sent.cuenta_id) throw invalid({ cuenta_id: 'Elige otra cuenta que la del banco.' })
  // Converted amounts are rounded to whole pesos: 10.55 at a rate of 933 is 9843.15 and is booked
  // as 9843.
  const amount = isForeign ? Math.round(movement.monto * rate) : movement.monto
  // For a credit of 9843 the bank line gets debe 9843 and haber 0, and the other line the reverse.
  // Both use the same pair, so the entry balances.
  const [inBank, other] = movement.tipo === 'credito' ? [amount, 0] : [0, amount]
  // The chosen account must stay the second line: `withOwnFields` finds its errors by the index 1.
  const entry = withOwnFields(() =>
    createEntry({
      diario_id: sent.diario_id,
      fecha,
      descripcion: sent.descripcion,
      creador_id: userId,
      lineas: [
        { cuenta_id: bank, descripcion: movement.descripcion, debe: inBank, haber: other },
        {
          cuenta_id: sent.cuenta_id,
          descripcion: sent.descripcion,
          debe: other,
          haber: inBank,
          tercero: sent.tercero,
          centro_costo: sent.centro_costo,
          vencimiento: sent.vencimiento,
        },
      ],
    }),
  )
  return publishEntry(entry.id)
}

/** The form has one account, not lines: what the books say of its line belongs to its own fields. */
function withOwnFields<Result>(work: () => Result): Result {
  // `work` has to be synchronous: a promise returned from here would reject outside this `try`.
  try {
    return work()
  } catch (error) {
    // Other errors pass through unchanged. Of the input errors, `lineas.1.tercero` becomes
    // `tercero`, while one on the bank's line, such as `lineas.0.debe`, keeps its name.
    if (!(error instanceof InvalidInput)) throw error
    throw invalid(
      Object.fromEntries(
        Object.entries(error.errors).map(([field, text]) => [field.replace(/^lineas\.1\./, ''), text]),
      ),
    )
  }
}

export default [
  get('contabilidad.bancos.conciliacion', { permission: MAY.reconcile }, () => {
    const rows = filtered(bankMovements.all(), {
      search: ['descripcion', 'referencia_externa'],
      filters: [
        'estado_conciliacion',
        { conexion_id: ({ conexion_bancaria_id }, id) => String(conexion_bancaria_id) === id },
      ],
      days: { fecha: ['fecha_desde', 'fecha_hasta'] },
      sort: '-fecha',
    })
    // Paging comes before matching, so candidates are looked up only for the pending rows on this
    // page.
    const movimientos = movementPage(rows)
    const candidatos = candidatesFor(
      movimientos.data.filter(({ estado_conciliacion }) => estado_conciliacion === 'pendiente'),
    )
    // A movement without candidates has no `best` and is left out of `sugerencias`.
    return page('accounting/reconciliation/Conciliacion', {
      movimientos,
      candidatos,
      sugerencias: Object.fromEntries(
        Object.entries(candidatos).flatMap(([id, [best]]) =>
          best ? [[id, { confianza: best.confianza, asiento_numero: best.numero }]] : [],
        ),
      ),
      conexiones: bankConnections
        .all()
        .map(({ id, alias, proveedor_nombre }) => ({ id, alias, proveedor_nombre })),
      diarios: journals.where({ activo: true }),
      cuentas: chartByCode().filter(isBookable),
      monedas: [...new Set(movimientos.data.map(({ moneda }) => moneda))].map(codigo => ({
        codigo,
        tipo_cambio: lastRate(codigo) ?? null,
      })),
      aviso: accountMapping().banco_mn ? null : NO_BANK_ACCOUNT,
      filters: sentFilters(),
    })
  }),

  post('contabilidad.bancos.conciliacion.generar', at('generar'), ({ params, user }) => {
    // The check of the state, the entry and the link belong in one transaction: a failure between
    // them would leave a published entry that no movement points to.
    const entry = transaction(() => {
      const movement = movementIn('pendiente', params.movimiento)
      const entry = book(movement, user.id)
      linkTo(movement, entry.id, true)
      return entry
    })
    return back().with({ success: `Asiento ${entry.numero} generado.` })
  }),

  post('contabilidad.bancos.conciliacion.vincular', at('vincular'), ({ params }) => {
    const { asiento_id } = validate(
      { asiento_id: [required, integer] },
      { labels: { asiento_id: 'asiento' } },
    )
    const movement = movementIn('pendiente', params.movimiento)
    // Candidates are worked out anew, because the entry may have been annulled or taken since the
    // page was loaded. This also holds the link to the rules on amount and distance in days.
    const candidate = candidatesFor([movement])[movement.id]?.find(({ id }) => id === asiento_id)
    if (!candidate) throw invalid({ asiento_id: 'Ese asiento ya no está libre para este movimiento.' })
    linkTo(movement, candidate.id, false)
    return back().with({ success: `Movimiento vinculado al asiento ${candidate.numero}.` })
  }),

  post('contabilidad.bancos.conciliacion.ignorar', { permission: MAY.reconcile }, () => {
    const { ids } = validate({ 'ids.*': [integer] })
    // Movements that are no longer pending do not fail the request; they are reported back in
    // `sin_cambios` while the rest are ignored.
    const { ready, sin_cambios } = chosenOf(bankMovements, ids ?? [], {
      name: ({ descripcion }) => descripcion,
      hindrance: ({ estado_conciliacion: state }) => state !== 'pendiente' && `Ya está ${state}.`,
    })
    for (const { id } of ready) bankMovements.update(id, { estado_conciliacion: 'ignorado' })
    return { success: true, sin_cambios }
  }),

  post('contabilidad.bancos.conciliacion.desconciliar', at('desconciliar'), ({ params }) => {
    transaction(() => {
      const movement = movementIn('conciliado', params.movimiento)
      // An entry that existed before the link stays published and becomes a candidate again.
      if (movement.asiento_generado && movement.asiento_id)
        annulEntry(movement.asiento_id, 'Movimiento desconciliado')
      // Needed even though the listener above resets the same fields: a linked entry is not
      // annulled, so nothing would trigger it.
      bankMovements.update(movement.id, {
        estado_conciliacion: 'pendiente',
        asiento_id: null,
        asiento_generado: false,
      })
    })
    return back().with({ success: 'El movimiento vuelve a estar pendiente.' })
  }),

  post('contabilidad.bancos.conciliacion.restaurar', at('restaurar'), ({ params }) => {
    // Ignoring changed nothing but the state, so there is no link to clear.
    bankMovements.update(movementIn('ignorado', params.movimiento).id, { estado_conciliacion: 'pendiente' })
    return back().with({ success: 'El movimiento vuelve a estar pendiente.' })
  }),
]
