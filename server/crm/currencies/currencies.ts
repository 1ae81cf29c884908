/*
 * Keeps the list of currencies, both on its own screens and from within the forms of other
 * documents. Either way a currency passes through checked before it is stored and through
 * checkRemoval before it goes. Records refer to a currency by its code, not its id, and so usesOf
 * guards both a change of code and a removal. One currency is the default: checked decides whether
 * a currency takes that mark, and keepOneDefault then takes it from the others.
 */
import type { Currency } from '@/crm/model/deals'
import { linked } from '../../core/lists'
import type { New } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { del, get, post, put } from '../../core/routes'
import { flag, max, optional, required, unique, validate } from '../../core/validation'
import { MAY as FINANCE } from '../../finance/permissions'
import {
  budgets,
  costCentres,
  expenses,
  invoices,
  notes,
  products,
  proformas,
  purchaseOrders,
} from '../../finance/records'
import { purchases } from '../contacts/records'
import { MAY } from '../permissions'
import { currencies, deals, proposals } from '../records'

/** Documents, expenses and products keep the same list from within their own forms. */
const INLINE = [
  MAY.seeCurrencies,
  MAY.configure,
  FINANCE.writeExpenses,
  FINANCE.writeInvoices,
  FINANCE.writeBudgets,
  FINANCE.writeStock,
]

/**
 * Shared by the full form and the inline ones. The inline forms can't send the default mark or the
 * enabled flag.
 */
const names = {
  codigo: [required, max(10), unique(currencies, 'codigo')],
  nombre: [required, max(100)],
  simbolo: [optional, max(10)],
} as const
const labels = { codigo: 'código', simbolo: 'símbolo' }

/**
 * Counts across the collections listed: two deals and one invoice in a currency make 3. A new kind
 * of record that stores a moneda has to join the list, or its currency could be removed while in
 * use.
 */
const usesOf = ({ codigo }: Currency) =>
  [
    deals,
    proposals,
    purchases,
    budgets,
    proformas,
    invoices,
    notes,
    expenses,
    purchaseOrders,
    products,
    costCentres,
  ].reduce(
    (count, records) =>
      count + records.all().filter(record => 'moneda' in record && record.moneda === codigo).length,
    0,
  )
const inWords = (count: number) => (count === 1 ? 'un registro la usa' : `${count} registros la usan`)

type Sent = Omit<Partial<Currency>, 'simbolo'> & { simbolo?: string | null }

/** New deals need one currency to begin with: there is always a default, and it can be used. */
function checked(values: Sent, currency?: Currency): Partial<Currency> {
  // Upper case comes before the comparison, so sending "usd" for "USD" is no change of code.
  const codigo = values.codigo?.toUpperCase()
  // The count walks through whole collections, so it is made only if an existing currency gets
  // another code.
  const uses = currency && codigo !== currency.codigo ? usesOf(currency) : 0
  if (uses > 0) throw invalid({ codigo: `El código no se puede cambiar: ${inWords(uses)}.` })
  // The mark can't just be taken off, which would leave no default; it moves when another currency
  // receives it.
  if (currency?.es_default && values.es_default === false)
    throw refused('Una moneda tiene que ser la moneda por defecto: márcala en otra.')
  const hasDefault = currencies.first({ es_default: true }) !== undefined
  // A mark that is sent wins, then the one the currency already has. A new currency becomes the
  // default when there is none, even if the form said false.
  const es_default = values.es_default || (currency?.es_default ?? !hasDefault)
  if (es_default && values.habilitado === false)
    throw refused('La moneda por defecto tiene que estar habilitada.')
  // Left out, the symbol stays as it was; sent as null, it becomes "$".
  const simbolo = values.simbolo === undefined ? currency?.simbolo : values.simbolo
  return { ...values, codigo, simbolo: simbolo ?? '$', es_default }
}

/**
 * Has to follow the saving, when the new default has its id; the others give up the mark only
 * then.
 */
function keepOneDefault({ id, es_default }: Currency) {
  if (!es_default) return
  for (const other of currencies.where({ es_default: true }))
    if (other.id !== id) currencies.update(other.id, { es_default: false })
}

function checkRemoval(currency: Currency) {
  const uses = usesOf(currency)
  if (uses > 0) throw refused(`No se puede eliminar: ${inWords(uses)}.`)
  // The last currency may go even though it is the default. The next one created then takes the
  // mark through checked.
  if (currency.es_default && currencies.count() > 1)
    throw refused('Es la moneda por defecto. Elige otra antes de eliminarla.')
}

export default [
  ...resource<Currency>('crm.monedas', {
    records: currencies,
    permission: MAY.seeCurrencies,
    screens: {
      index: 'crm/currencies/CrmCurrenciesIndex',
      create: 'crm/currencies/CrmCurrencyCreate',
      edit: 'crm/currencies/CrmCurrencyEdit',
    },
    shape: linked,
    sort: 'codigo',
    rules: { ...names, es_default: [flag], habilitado: [flag] },
    labels,
    saving: checked,
    saved: (currency, action) => action !== 'destroyed' && keepOneDefault(currency),
    removing: checkRemoval,
    texts: {
      stored: 'Moneda creada exitosamente.',
      updated: 'Moneda actualizada exitosamente.',
      destroyed: 'Moneda eliminada exitosamente.',
    },
  }),

  get('crm.monedas.for-select', { permission: INLINE }, () => ({
    data: currencies.where({ habilitado: true }),
  })),
  post('crm.monedas.store-inline', { permission: INLINE }, () => {
    // Creates the record directly, so the step that the resource runs after saving has to be
    // called here.
    const currency = currencies.create(checked(validate(names, { labels })) as New<Currency>)
    keepOneDefault(currency)
    return currency
  }),
  put('crm.monedas.update-inline', { path: '/crm/monedas/{moneda}/inline', permission: INLINE }, visit => {
    const currency = currencies.findOrFail(visit.params.moneda)
    // Needs no keepOneDefault: a currency keeps the mark it had, or gains it only when no other
    // has it.
    return currencies.update(currency.id, checked(validate(names, { labels, record: currency }), currency))
  }),
  del('crm.monedas.destroy-inline', { path: '/crm/monedas/{moneda}/inline', permission: INLINE }, visit => {
    const currency = currencies.findOrFail(visit.params.moneda)
    // The same check as on the currencies' own screen, called by hand because this route removes
    // the record directly.
    checkRemoval(currency)
    return currencies.remove(currency.id)
  }),
]
