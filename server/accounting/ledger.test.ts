// @vitest-environment node
import { expect, it } from 'vitest'
import { asTenant } from '../core/context'
import { dayIn, today } from '../core/days'
import { startTestServer } from '../core/testing'
import { accountByCode } from './demoChart'
import { annulEntry, balanceSheet, changeEntry, createEntry, publishEntry, removeEntry } from './ledger'
import { accounts, entries, journals, periods } from './records'

// Awaited before any test runs, as all of them work on the records that it sets up.
await startTestServer()
/**
 * Runs the work as tenant 2, whose books all these tests read and change.
 */
const inBooks = (work: () => void) => asTenant(2, work)

/**
 * Rent on the debit side, suppliers on the credit side: two accounts that ask for neither partner
 * nor cost centre, so only amounts and day can be refused. Unequal amounts make a draft that is
 * out of balance.
 */
const draft = (debe: number, haber: number, fecha = today()) => ({
  diario_id: journals.first({ codigo: 'GEN' })!.id,
  fecha,
  lineas: [
    { cuenta_id: accountByCode('6.1.01.002'), debe, haber: 0 },
    { cuenta_id: accountByCode('2.1.01.001'), debe: 0, haber },
  ],
})

it('balances on every day, results included', () =>
  inBooks(() => {
    // The last day always lies in an earlier calendar year than today, so results closed at a new
    // year are covered too.
    for (const day of [today(), dayIn(-45), dayIn(-200), dayIn(-380)]) {
      const { totales, cuentas } = balanceSheet(day)
      expect(totales.diferencia).toBe(0)
      expect(totales.activos).toBeGreaterThan(0)
      // The top heading adds up its accounts by another way than the totals do, and both have to
      // agree.
      expect(cuentas.find(({ codigo }) => codigo === '1')!.saldo).toBe(totales.activos)
    }
  }))

it('publishes only what balances to the last hundredth, and counts it until it is annulled', () =>
  inBooks(() => {
    const before = balanceSheet(today()).totales
    // Creating it passes, since drafts may be out of balance; publishing compares 10010 with 10000
    // hundredths and refuses. The empty one below does balance, and needs a check of its own.
    expect(() => publishEntry(createEntry(draft(100.1, 100)).id)).toThrow('no cuadra')
    expect(() => publishEntry(createEntry(draft(0, 0)).id)).toThrow('no tiene montos')
    const { id } = createEntry(draft(0.3, 0.3))
    // A draft counts nowhere yet.
    expect(balanceSheet(today()).totales).toEqual(before)
    publishEntry(id)
    // Compared loosely because the sum on the right is made in floating point.
    expect(balanceSheet(today()).totales.pasivos).toBeCloseTo(before.pasivos + 0.3, 5)
    expect(() => publishEntry(id)).toThrow('borradores')
    annulEntry(id, 'Prueba')
    expect(balanceSheet(today()).totales).toEqual(before)
  }))

it('moves nothing in a closed period', () =>
  inBooks(() => {
    const closed = periods.first({ estado: 'cerrado' })!
    expect(() => createEntry(draft(10, 10, closed.fecha_inicio))).toThrow(closed.nombre)
    const old = entries.first(({ fecha, estado }) => estado === 'publicado' && fecha <= closed.fecha_fin)!
    // The entry may lie in this closed period or in an earlier one, locked perhaps; the word
    // stands in each of the messages that can come.
    expect(() => annulEntry(old.id, 'Tarde')).toThrow('está')
  }))

it('lets drafts out of a period that was closed before they were published', () =>
  inBooks(() => {
    const closed = periods.where({ estado: 'cerrado' }).at(-1)!
    // Opened for a moment, as createEntry takes no day in a closed period.
    periods.update(closed.id, { estado: 'abierto' })
    const [one, other] = [
      createEntry(draft(10, 10, closed.fecha_fin)),
      createEntry(draft(5, 5, closed.fecha_fin)),
    ]
    periods.update(closed.id, { estado: 'cerrado' })
    expect(() => changeEntry(one.id, draft(20, 20, closed.fecha_fin))).toThrow(closed.nombre)
    // Only the new day is checked, not the one the draft leaves behind, so moving it to today gets
    // it out. Removing the other one asks for no period at all.
    changeEntry(one.id, draft(10, 10))
    expect(publishEntry(one.id).fecha).toBe(today())
    removeEntry(other.id)
    expect(entries.find(other.id)).toBeUndefined()
  }))

it('changes no balance of a locked period by what lies before it', () =>
  inBooks(() => {
    const [before, locked] = periods.where({ estado: 'bloqueado' }).slice(-2)
    // The earlier of the two has to be open, or its own state would be the reason for the refusal
    // and not the locked period after it.
    periods.update(before!.id, { estado: 'abierto' })
    const inTime = ({ fecha }: { fecha: string }) =>
      before!.fecha_inicio <= fecha && fecha <= before!.fecha_fin
    const booked = entries.first(entry => entry.estado === 'publicado' && inTime(entry))!
    const late = createEntry(draft(10, 10, before!.fecha_fin))
    expect(() => publishEntry(late.id)).toThrow(locked!.nombre)
    expect(() => annulEntry(booked.id, 'Tarde')).toThrow(locked!.nombre)
    // Closed is less than locked: a later period that is merely closed does not keep an earlier
    // open one from changing.
    periods.update(locked!.id, { estado: 'cerrado' })
    expect(publishEntry(late.id).estado).toBe('publicado')
  }))

it('gives each entry a number of its own, whatever its journal says is next', () =>
  inBooks(() => {
    const { id } = journals.first({ codigo: 'GEN' })!
    // Sets the counter back to numbers already given, which nextNumber has to step over.
    journals.update(id, { siguiente_numero: 1 })
    const numbers = [createEntry(draft(1, 1)).numero, createEntry(draft(1, 1)).numero]
    expect(new Set(numbers).size).toBe(2)
    // Exactly two in all the books, so neither number was there before.
    expect(entries.where(({ numero }) => numbers.includes(numero))).toHaveLength(2)
  }))

it('says at which line something is missing', () =>
  inBooks(() => {
    // Wages ask for a cost centre and this line has none; the heading below takes no postings.
    // Both complaints have to come at once, each under its line's place, counted from 0.
    const wages = { cuenta_id: accountByCode('6.1.01.001'), debe: 5, haber: 0 }
    const heading = { cuenta_id: accountByCode('6.1.01'), debe: 5, haber: 0 }
    try {
      createEntry({ ...draft(1, 1), lineas: [wages, heading] })
      // If nothing was thrown, this throws; the catch gets that error, which has no such errors,
      // and the test still fails.
      expect.unreachable()
    } catch (error) {
      expect(error).toMatchObject({
        errors: {
          'lineas.0.centro_costo': expect.stringContaining('centro de costo'),
          'lineas.1.cuenta_id': expect.stringContaining('solo agrupa'),
        },
      })
    }
  }))

it('counts an account once that takes postings and has others below it', () =>
  inBooks(() => {
    const suppliers = accountByCode('2.1.01.001')
    // The copy takes postings like its model. Its id is left out so that it gets a new one.
    const below = accounts.create({ ...accounts.find(suppliers)!, id: undefined, codigo: '2.1.01.001.1' })
    accounts.update(below.id, { padre_id: suppliers })
    const { id } = createEntry({
      ...draft(1, 1),
      lineas: [
        { cuenta_id: accountByCode('6.1.01.002'), debe: 70, haber: 0 },
        { cuenta_id: below.id, debe: 0, haber: 70 },
      ],
    })
    publishEntry(id)
    const { cuentas, totales } = balanceSheet(today())
    // Only accounts that take postings are added up. If the suppliers showed the 70 of the account
    // below them as well, the sum would be 70 above the total.
    const shown = cuentas.filter(({ tipo, permite_movimientos }) => tipo === 'pasivo' && permite_movimientos)
    expect(shown.reduce((sum, { saldo = 0 }) => sum + saldo, 0)).toBeCloseTo(totales.pasivos, 2)
  }))

it('takes no amount whose hundredths it could lose', () =>
  inBooks(() => {
    // An empty object when the entry was taken, otherwise the complaints by field.
    const complaintsOf = (amount: number) => {
      try {
        return createEntry(draft(amount, amount)) && {}
      } catch (error) {
        return (error as { errors: object }).errors
      }
    }
    expect(complaintsOf(999_999_999_999.99)).toEqual({})
    // The key is given as a list because it has dots in it; as plain text it would be read as a
    // path through nested objects.
    expect(complaintsOf(1_000_000_000_000)).toHaveProperty(['lineas.0.debe'])
    // Rounded to two decimals it is no longer the same number, which is how the ledger notices the
    // third one.
    expect(complaintsOf(10.005)).toHaveProperty(['lineas.0.debe'])
  }))
