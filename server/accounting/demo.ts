/*
 * Fills empty books with fourteen months of entries, the bank's data and the state of each period.
 * The steps build on each other: accounts and journals are looked up by code while booking, so
 * they come first, then the periods, the opening balances and the months from the oldest to the
 * current one. Closing is last, once the entries are in. All dates count back from today, so the
 * books look equally recent whenever they are filled.
 */
import type { EntryLine } from '@/accounting/model/entries'
import { today } from '../core/days'
import { fillBanks } from './demoBanks'
import { accountByCode, fillChart } from './demoChart'
import { annulEntry, createEntry, publishEntry } from './ledger'
import { addMonths } from './periods'
import { journals, periods } from './records'

/**
 * The bank tests send diario_id 3 and expect a number that starts with BCO-, which matches the
 * third place here. Keep the order, or adjust them.
 */
const JOURNALS = [
  ['VTA', 'Diario de Ventas', 'venta'],
  ['CMP', 'Diario de Compras', 'compra'],
  ['BCO', 'Diario de Banco', 'banco'],
  ['CAJ', 'Diario de Caja', 'caja'],
  ['GEN', 'Diario General', 'general'],
  ['APE', 'Diario de Apertura', 'apertura'],
  ['AJU', 'Diario de Ajustes', 'ajuste'],
] as const

/**
 * A line has its amount in either debit or credit and zero in the other, and the lines of an entry
 * must add up to the same on both sides.
 */
type Posting = [code: string, debit: number, credit: number, more?: Partial<EntryLine>]

/** The books of a service company over fourteen months. */
export default function demo() {
  fillChart()
  for (const [codigo, nombre, tipo] of JOURNALS) {
    journals.create({
      codigo,
      nombre,
      tipo,
      prefijo_secuencia: `${codigo}-`,
      siguiente_numero: 1,
      activo: true,
    })
  }
  // Possible only now: it needs the chart from fillChart and the journal just created.
  journals.update(journal('BCO'), { cuenta_suspensa_id: accountByCode('1.1.05.001') })
  const year = Number(today().slice(0, 4))
  // In January the fourteen months reach back into the year before last.
  const first = Number(monthsBack(13).slice(0, 4))
  for (let anio = first; anio <= year; anio++) addMonths(anio)

  // Both sides come to 100,000,000. It is dated the first day of the oldest month, so no other
  // entry comes before it.
  book('APE', `${monthsBack(13)}-01`, 'Saldos iniciales', [
    ['1.1.01.002', 42_000_000, 0],
    ['1.2.01.001', 36_000_000, 0],
    ['1.2.01.002', 9_500_000, 0],
    ['1.1.03.001', 12_500_000, 0],
    ['2.2.01.001', 0, 20_000_000],
    ['3.1.01.001', 0, 80_000_000],
  ])
  for (let back = 13; back >= 0; back--) fillMonth(back)
  fillBanks()
  closeOldPeriods()
}

/**
 * Fails on a code without a journal, so it can be called only after the loop that creates them.
 */
const journal = (code: string) => journals.first({ codigo: code })!.id

function monthsBack(count: number): string {
  const [year = 0, month = 0] = today().split('-').map(Number)
  // Counts months from year zero, which makes crossing a year plain subtraction. For March 2024
  // and a count of 5 it is 24,288 + 2 - 5 = 24,285, which gives 2023 and month 10.
  const index = year * 12 + month - 1 - count
  return `${Math.floor(index / 12)}-${String((index % 12) + 1).padStart(2, '0')}`
}

/** What lies more than two months back is closed, and locked from half a year on. */
function closeOldPeriods() {
  for (const { id, codigo } of periods.all()) {
    // Tested first because these periods would meet the second condition as well. In July 2024
    // January and earlier are locked, February to April closed, and from May on they stay open.
    if (codigo! < monthsBack(5)) periods.update(id, { estado: 'bloqueado' })
    else if (codigo! < monthsBack(2)) periods.update(id, { estado: 'cerrado' })
  }
}

function book(code: string, fecha: string, descripcion: string, postings: Posting[], isPublished = true) {
  const lineas = postings.map(([account, debe, haber, more]) => ({
    cuenta_id: accountByCode(account),
    debe,
    haber,
    ...more,
  }))
  const entry = createEntry({ diario_id: journal(code), fecha, descripcion, lineas })
  // Gives back the entry in both cases, as fillMonth needs its id to annul one. Unpublished, it
  // stays as createEntry left it.
  return isPublished ? publishEntry(entry.id) : entry
}

function fillMonth(back: number) {
  const month = monthsBack(back)
  const day = (number: number) => `${month}-${String(number).padStart(2, '0')}`
  const isNow = back === 0
  // Rises by a fortieth a month, from 1 in the oldest month to 1.3 in the last full one. There
  // sales are 14,820,000 and their tax 2,815,800.
  const growth = 1 + (13 - back) / 40
  const sales = Math.round(11_400_000 * growth)
  const vat = (net: number) => Math.round(net * 0.19)
  const customer = { tercero: 'Pavrel Medios de Pago' }

  // What lies ahead hasn't happened: this month holds its first day's entries alone.
  book('GEN', day(1), `Arriendo de oficina y bodega, ${month}`, [
    ['6.1.01.002', 1_450_000, 0],
    ['2.1.01.001', 0, 1_450_000],
  ])
  if (isNow) {
    // These two are left unpublished, so the current month also has entries that still wait.
    book('VTA', day(1), 'Factura por emitir', [['1.1.02.001', 3_570_000, 0, customer]], false)
    book(
      'GEN',
      day(1),
      'Reclasificación en revisión',
      [
        ['6.1.01.003', 84_900, 0],
        ['1.1.01.004', 0, 84_900],
      ],
      false,
    )
    return
  }
  // The tax is rounded by the same call on both sides, so the entry balances whatever the growth.
  book('VTA', day(5), `Servicios en terreno, ${month}`, [
    ['1.1.02.001', sales + vat(sales), 0, customer],
    ['4.1.01.002', 0, sales],
    ['2.1.03.001', 0, vat(sales)],
  ])
  book('VTA', day(9), 'Mesa de ayuda', [
    ['1.1.02.001', 4_760_000, 0, { tercero: 'Hotel Costanera' }],
    ['4.1.01.003', 0, 4_000_000],
    ['2.1.03.001', 0, 760_000],
  ])
  book('VTA', day(12), 'Terminales y rollos térmicos', [
    ['1.1.02.001', 2_142_000, 0, { tercero: 'Comercial Ñuñoa' }],
    ['4.1.01.001', 0, 1_800_000],
    ['2.1.03.001', 0, 342_000],
  ])
  book('AJU', day(12), 'Costo de lo vendido', [
    ['5.1.01.001', 1_130_000, 0],
    ['1.1.03.001', 0, 1_130_000],
  ])
  book('CMP', day(14), 'Repuestos', [
    ['1.1.03.001', 1_250_000, 0],
    ['1.1.04.001', 237_500, 0],
    ['2.1.01.001', 0, 1_487_500],
  ])
  book('CMP', day(16), 'Técnicos externos', [
    ['5.1.01.002', Math.round(2_300_000 * growth), 0],
    ['2.1.01.002', 0, Math.round(2_300_000 * growth)],
  ])
  book('GEN', day(18), 'Combustible y peajes', [
    ['6.1.01.004', 612_350, 0],
    ['1.1.01.004', 0, 612_350],
  ])
  // Collects the sales without their tax, so what customers owe goes up month by month.
  book('BCO', day(20), 'Cobro a clientes', [
    ['1.1.01.002', sales, 0],
    ['1.1.02.001', 0, sales, customer],
  ])
  // This amount, the commission and the net pay below equal the monthly lines in bank.ts, which
  // lets a bank movement find an entry of the same amount.
  book('BCO', day(21), 'Reposición del fondo de terreno', [
    ['1.1.01.004', 650_000, 0],
    ['1.1.01.002', 0, 650_000],
  ])
  book('BCO', day(22), 'Comisiones del banco', [
    ['6.2.01.001', 18_741, 0],
    ['1.1.01.002', 0, 18_741],
  ])
  // The cost of 6,900,000 splits into 5,600,000, paid out by the entry of the 27th, and 1,300,000
  // that stays owed.
  book('GEN', day(25), 'Remuneraciones del mes', [
    ['6.1.01.001', 6_900_000, 0, { centro_costo: 'Operaciones' }],
    ['2.1.02.001', 0, 5_600_000],
    ['2.1.02.002', 0, 1_300_000],
  ])
  book('BCO', day(27), 'Pago de remuneraciones', [
    ['2.1.02.001', 5_600_000, 0],
    ['1.1.01.002', 0, 5_600_000],
  ])
  book('AJU', day(28), 'Depreciación', [
    ['6.1.01.005', 483_333, 0],
    ['1.2.01.009', 0, 483_333],
  ])
  // Goes on only for 1, 4, 7, 10 and 13 months back, so five months contain an annulled entry.
  if (back % 3 !== 1) return
  const twice = book('GEN', day(28), 'Arriendo ingresado dos veces', [
    ['6.1.01.002', 1_450_000, 0],
    ['2.1.01.001', 0, 1_450_000],
  ])
  // The entry is published first and then annulled, so it stays in the books with its reason.
  annulEntry(twice.id, 'Estaba ingresado dos veces')
}
