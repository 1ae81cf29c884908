/*
 * Sets up the screens for accounting journals: their rules, choices, texts and what happens on
 * saving and removing. The part with care in it is the next number. Before a journal is saved, a
 * number that lies below the first free one for its prefix is raised, and afterwards the message
 * tells whoever typed it what it became. A journal that has entries cannot be removed.
 */
import type { AccountingJournalRecord } from '@/accounting/model/journals'
import type { Visit } from '../core/context'
import { refused } from '../core/refusals'
import { resource } from '../core/resource'
import { flag, idOf, integer, max, min, oneOf, optional, required, unique } from '../core/validation'
import { recentEntries } from './entryRows'
import { chartByCode, isBookable, numberOf } from './ledger'
import { MAY } from './permissions'
import { accounts, entries, journals } from './records'

/**
 * Some of the three may be empty; compared with account ids, those match nothing.
 */
const namedIn = (journal?: AccountingJournalRecord) => [
  journal?.cuenta_debito_defecto_id,
  journal?.cuenta_credito_defecto_id,
  journal?.cuenta_suspensa_id,
]

/** One that the journal names is offered too when it is no longer in use: the form says which one it is. */
const choices = (_: unknown, journal?: AccountingJournalRecord) => ({
  cuentas: chartByCode()
    .filter(account => isBookable(account) || namedIn(journal).includes(account.id))
    .map(({ id, codigo, nombre }) => ({ id, codigo, nombre })),
})

/**
 * Something not sent stays undefined, or String would turn it into the text 'UNDEFINED'. A code
 * sent as 'gen' is read as 'GEN'.
 */
const upper = { read: (sent: unknown) => (sent === undefined ? undefined : String(sent).toUpperCase()) }

type Sent = Pick<Visit<unknown>, 'input' | 'headers'>

/** The first number after those that entries have with this prefix. */
function firstFree(prefix: string): number {
  // Looks at the entries of all journals, because two may share a prefix. With the prefix 'V-',
  // V-0012 counts as 12, while V-B0003 is skipped, as more than digits is left of it.
  const used = entries.all().flatMap(({ numero }) => {
    const rest = numero.startsWith(prefix) ? numero.slice(prefix.length) : ''
    return /^\d+$/.test(rest) ? [Number(rest)] : []
  })
  // Goes on from the highest and fills no gaps: 1, 2 and 7 give 8, and no entries at all give 1.
  return used.reduce((most, number) => Math.max(most, number), 0) + 1
}

/** Numbers are never given twice: one that is taken gives way to the next free one. */
function numbered(values: Partial<AccountingJournalRecord>, journal?: AccountingJournalRecord) {
  // With 12 as the highest number used, a 5 is raised to 13 and a 40 stays. The prefix being saved
  // goes before the stored one, since new entries will carry it.
  const next = values.siguiente_numero
  if (next === undefined || next === null) return values
  const prefix = values.prefijo_secuencia ?? journal?.prefijo_secuencia ?? ''
  const free = firstFree(prefix)
  return next < free ? { ...values, siguiente_numero: free } : values
}

/** Said where the number that somebody typed was taken. An edit that left it alone sends it as it once was. */
function correction(
  { siguiente_numero, prefijo_secuencia }: AccountingJournalRecord,
  { input, headers }: Sent,
) {
  const typed = Number(input.siguiente_numero)
  const isUntouched = headers.get('X-Untouched-Fields')?.split(',').includes('siguiente_numero')
  // Written with a negation for input that is no number: NaN is not less than anything, so it ends
  // here without a message.
  if (isUntouched || !(typed < siguiente_numero)) return ''
  return ` El número ${typed} ya está usado: el próximo asiento será ${numberOf(prefijo_secuencia ?? '', siguiente_numero)}.`
}

export default resource('contabilidad.diarios', {
  records: journals,
  permission: MAY.seeJournals,
  also: ['show'],
  screens: {
    index: 'accounting/journals/DiariosIndex',
    create: 'accounting/journals/DiarioCreate',
    edit: 'accounting/journals/DiarioEdit',
    show: 'accounting/journals/DiarioShow',
  },
  search: ['codigo', 'nombre'],
  filters: ['tipo'],
  sort: 'codigo',
  shape: rows => rows,
  show: journal => ({ ...journal, asientos_count: entries.count({ diario_id: journal.id }) }),
  rules: {
    codigo: [required, upper, max(10), unique(journals, 'codigo')],
    nombre: [required, max(255)],
    tipo: [required, oneOf('venta', 'compra', 'banco', 'caja', 'general', 'apertura', 'ajuste')],
    descripcion: [optional, max(1000)],
    prefijo_secuencia: [optional, upper, max(20)],
    siguiente_numero: [required, integer, min(1)],
    cuenta_debito_defecto_id: [optional, idOf(accounts)],
    cuenta_credito_defecto_id: [optional, idOf(accounts)],
    cuenta_suspensa_id: [optional, idOf(accounts)],
    activo: [flag],
  },
  labels: { codigo: 'código', prefijo_secuencia: 'prefijo', siguiente_numero: 'siguiente número' },
  texts: {
    // The journal arrives as saved and the visit as sent: a typed 5 next to a saved 13 is what
    // brings up the extra sentence.
    stored: (journal, visit) => `Diario creado exitosamente.${correction(journal, visit)}`,
    updated: (journal, visit) => `Diario actualizado exitosamente.${correction(journal, visit)}`,
    destroyed: 'Diario eliminado exitosamente.',
  },
  showsEdited: true,
  formProps: choices,
  // Shows the named accounts whether or not they are in use, and the twenty newest entries at
  // most.
  showProps: (_, journal) => ({
    cuentas: accounts.where(({ id }) => namedIn(journal).includes(id)),
    asientos: recentEntries(({ diario_id }) => diario_id === journal.id),
  }),
  saving: numbered,
  // Entries of any state hold the journal, drafts and annulled ones too.
  removing: ({ id, codigo }) => {
    if (entries.first({ diario_id: id })) throw refused(`El diario ${codigo} tiene asientos y se queda.`)
  },
})
