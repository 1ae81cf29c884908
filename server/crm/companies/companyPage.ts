/*
 * Gathers what the page of one company shows: the company with its names looked up, its contacts,
 * deals and invoices, its portal users, and a statement of account. The invoices are read once and
 * used twice, with a freshly worked out collection state for the list and as stored for the
 * account. The account counts approved invoices, keeps one balance for each currency, and lists
 * what is still owed by due date.
 */
import type { CrmCompany } from '@/crm/model/companies'
import type { CompanyAccount, CompanyBalance, CompanyPortalUser } from '@/crm/model/companyPage'
import { dueDay } from '@/finance/model/dueDay'
import { collectionState } from '@/finance/model/invoices'
import { sum } from '@/lib/amounts'
import { cities, countries } from '../../accounts/geography/records'
import { today } from '../../core/days'
import { balanceOf, overdue } from '../../finance/invoices/records'
import { invoices } from '../../finance/records'
import { customers, type PortalCustomer, portalRoles } from '../../support/portal/customers'
import { companyStateEntries } from '../catalogueRecords'
import { inCurrency } from '../currencies/homeCurrency'
import { contacts, deals } from '../records'

type StoredInvoice = ReturnType<typeof invoices.all>[number]

/** A company with everything that belongs to it. */
export function companyPage(company: CrmCompany) {
  const own = { crm_empresa_id: company.id }
  // Newest first; invoices issued on the same day are ordered by the higher id, so that the list
  // does not jump between visits.
  const facturaciones = invoices
    .where(own)
    .toSorted((a, b) => b.fecha_emision.localeCompare(a.fecha_emision) || b.id - a.id)
  // The list replaces estado_cobro with the state as of now, which can be overdue. The account
  // receives the untouched invoices, because isVoid and isOwed compare stored states.
  return {
    empresa: {
      ...company,
      nombre_estado: companyStateEntries.first({ slug: company.estado ?? '' })?.nombre,
      pais: countries.find(company.id_pais) ?? null,
      ciudad: cities.find(company.id_ciudad) ?? null,
      contactos: contacts.where(own),
      deals: deals.where(own).map(inCurrency),
      facturaciones: facturaciones.map(one => ({ ...one, estado_cobro: collectionState(one) })),
    },
    cuentaCorriente: accountOf(facturaciones),
    usuariosPortal: customers.where(own).map(shownUser),
    rolesPortal: portalRoles.all().map(({ id, nombre }) => ({ id, nombre })),
  }
}

/**
 * Names the fields one by one so that the rest of the customer's record stays on the server. A
 * user whose activo was never set counts as active; only an explicit false switches it off.
 */
const shownUser = (customer: PortalCustomer): CompanyPortalUser => {
  const { id, nombre, apellido, email, telefono, cargo, activo, id_contacto_crm } = customer
  return {
    id,
    nombre,
    apellido,
    email,
    telefono,
    cargo,
    activo: activo !== false,
    id_contacto_crm,
    soporte_rol_portal_id: customer.soporte_portal_rol_id,
  }
}

/** Nobody will ever pay these. */
const isVoid = ({ estado_cobro }: StoredInvoice) => ['rechazado', 'anulada'].includes(estado_cobro)
const isOwed = (invoice: StoredInvoice) => invoice.estado_cobro !== 'cobrado' && !isVoid(invoice)

/**
 * A void invoice keeps its charged amount but shows nothing paid and nothing due, whatever
 * payments it holds.
 */
const balance = (invoice: StoredInvoice) =>
  isVoid(invoice) ? { ...balanceOf(invoice), cobrado: 0, por_cobrar: 0 } : balanceOf(invoice)

/** Only approved invoices count, and no currency is added to another. */
function accountOf(all: readonly StoredInvoice[]): CompanyAccount {
  const approved = all.filter(({ estado_aprobacion }) => estado_aprobacion === 'aprobado')
  // An invoice without a due day is given today's, and today is not before today, so it is never
  // late. One that falls due today is not late either.
  const isLate = (invoice: StoredInvoice) => (dueDay(invoice) ?? today()) < today()
  // A company without approved invoices gets no balances at all, rather than a zero in some
  // currency.
  const saldos = [...new Set(approved.map(({ moneda }) => moneda))].map((moneda): CompanyBalance => {
    const own = approved
      .filter(one => one.moneda === moneda)
      .map(one => ({ ...balance(one), vencido: isVoid(one) ? 0 : overdue(one) }))
    // Credit is counted invoice by invoice and only where nothing is due: 100 charged and 120 paid
    // gives 20. A void invoice has 0 paid, so the difference falls below zero and counts as 0.
    return {
      moneda,
      facturado: sum(own.map(({ cargado }) => cargado)),
      cobrado: sum(own.map(({ cobrado }) => cobrado)),
      por_cobrar: sum(own.map(({ por_cobrar }) => por_cobrar)),
      vencido: sum(own.map(({ vencido }) => vencido)),
      a_favor: sum(
        own.map(({ cargado, cobrado, por_cobrar }) => (por_cobrar ? 0 : Math.max(0, cobrado - cargado))),
      ),
    }
  })
  // Sorted by due day, earliest first. The text "9" comes after a date such as "2027-01-31", which
  // puts invoices without a due day last.
  const pendientes = approved
    .filter(isOwed)
    .map(one => ({
      ...one,
      fecha_vencimiento: dueDay(one),
      por_cobrar: balance(one).por_cobrar,
      vencida: isLate(one),
    }))
    .sort((a, b) => (a.fecha_vencimiento ?? '9').localeCompare(b.fecha_vencimiento ?? '9'))
  return { saldos, pendientes }
}
