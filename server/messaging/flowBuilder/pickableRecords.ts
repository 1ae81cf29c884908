/*
 * Finds the CRM and finance records that can be picked to fill a flow's variables. SOURCES turns
 * each kind of record into the same shape of id, label and description, and LISTS says which
 * module and permission guard it. A request is validated first, then mayPick decides for the one
 * who asks, and only then are the records read and searched. Leave to write bots opens the route,
 * but not the records of a kind the person may not see.
 */
import { formatMoney } from '@/lib/format'
import { fullName } from '@/lib/people'
import type { AvailableRecord } from '@/messaging/model/flows'
import { currentVisit } from '../../core/context'
import { forbidden } from '../../core/refusals'
import { post } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { fold } from '../../core/text'
import { max, oneOf, optional, required, validate } from '../../core/validation'
import { MAY as CRM } from '../../crm/permissions'
import { companies, contacts, deals, proposals } from '../../crm/records'
import { expenseName } from '../../finance/expenses/records'
import { MAY as FINANCE } from '../../finance/permissions'
import { budgets, expenses, invoices } from '../../finance/records'
import { moduleIsOn } from '../officialInbox/assignment/assignmentRules'
import { MAY } from '../permissions'

/**
 * The most matches that one answer carries; a narrower search brings up the rest.
 */
const MOST = 50

/**
 * An empty name for a deal or invoice without a known company, which joined then leaves out.
 */
const companyName = (id: number | null | undefined) => companies.find(id)?.nombre_empresa ?? ''
/**
 * Empty parts vanish together with their separator: joined('a', null, 'b') gives 'a · b'.
 */
const joined = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' · ')

/**
 * Functions rather than lists, so records are read at the time of the request and only for the
 * kind asked for. A key added here also becomes a value that tipo accepts.
 */
const SOURCES = {
  empresa: () =>
    companies.all().map(({ id, nombre_empresa, rut, email, telefono }) => ({
      id,
      label: nombre_empresa,
      descripcion: joined(rut, email, telefono),
    })),
  contacto: () =>
    contacts.all().map(contact => ({
      id: contact.id,
      label: fullName(contact),
      descripcion: joined(contact.cargo, contact.email, contact.telefono),
    })),
  // Where a deal or proposal has no currency, its amount is shown in CLP.
  negocio: () =>
    deals.all().map(({ id, titulo, crm_empresa_id, valor_estimado, moneda }) => ({
      id,
      label: titulo,
      descripcion: joined(companyName(crm_empresa_id), formatMoney(valor_estimado, moneda ?? 'CLP')),
    })),
  presupuesto: () =>
    budgets.all().map(({ id, numero, titulo, total, moneda }) => ({
      id,
      label: numero,
      descripcion: joined(titulo, formatMoney(total, moneda)),
    })),
  propuesta: () =>
    proposals.all().map(({ id, numero_propuesta, titulo, valor_total, moneda }) => ({
      id,
      label: numero_propuesta,
      descripcion: joined(titulo, formatMoney(valor_total, moneda ?? 'CLP')),
    })),
  gasto: () =>
    expenses.all().map(expense => ({
      id: expense.id,
      label: expenseName(expense),
      descripcion: joined(formatMoney(expense.monto, expense.moneda), expense.fecha),
    })),
  factura: () =>
    invoices.all().map(({ id, numero_factura, crm_empresa_id, total, moneda }) => ({
      id,
      label: numero_factura,
      descripcion: joined(companyName(crm_empresa_id), formatMoney(total, moneda)),
    })),
} satisfies Record<string, () => AvailableRecord[]>

/**
 * Taken from SOURCES, so a kind added there doesn't compile until LISTS names its module and
 * permission.
 */
type Kind = keyof typeof SOURCES

/** The module that each kind belongs to, and who may open its list. */
const LISTS: Record<Kind, [module: string, permission: string]> = {
  empresa: ['crm', CRM.seeCompanies],
  contacto: ['crm', CRM.seeContacts],
  negocio: ['crm', CRM.seeDeals],
  propuesta: ['crm', CRM.seeProposals],
  presupuesto: ['finanzas', FINANCE.seeBudgets],
  gasto: ['finanzas', FINANCE.seeExpenses],
  factura: ['finanzas', FINANCE.seeInvoices],
}

/** Whether the one who asks may see records of this kind. */
export function mayPick(kind: string): boolean {
  // The cast checks nothing: callers must pass a kind that LISTS has, since destructuring a
  // missing entry throws. It also needs a current visit with a staff user.
  const [module, permission] = LISTS[kind as Kind]
  return moduleIsOn(module) && permissionsOf(currentVisit().user as StaffUser).includes(permission)
}

/** The records whose data a flow's variables can stand for. */
export default post(
  'whatsapp.flujos.registros.disponibles',
  { path: '/whatsapp/flujos/registros/disponibles', permission: MAY.writeBots },
  () => {
    const { tipo, search } = validate({
      tipo: [required, oneOf(...(Object.keys(SOURCES) as Kind[]))],
      search: [optional, max(100)],
    })
    // Comes after validation, which guarantees a kind that LISTS knows, and before any record is
    // read.
    if (!mayPick(tipo)) throw forbidden()
    const part = fold(search ?? '')
    // Both sides are folded before comparing. The search looks at label and description as one
    // text, so a company can be found by its rut or email as well as by its name.
    const found = SOURCES[tipo]().filter(({ label, descripcion }) =>
      fold(`${label} ${descripcion}`).includes(part),
    )
    // Cut after the search, so that 120 matches give the first 50 of them, not the matches among
    // the first 50 records.
    return { registros: found.slice(0, MOST) }
  },
)
