/*
 * Describes the kinds of record that notification rules can watch, and translates today's records
 * into the words those rules use. `WATCHED` has an entry for each collection, with its model name,
 * readings of fields, values for texts and pages. `firing.ts` uses the readings to test rules,
 * then calls `variablesOf` for the texts and `pageFor` for the link. The small functions before
 * the table derive states that rules know but records don't store as such.
 */
import { formatMoney } from '@/lib/format'
import { fullName } from '@/lib/people'
import { bareState } from '@/servicedesk/model/visitStage'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { MAY as SALES } from '../../crm/permissions'
import { companies, contacts } from '../../crm/records'
import { askedExpense, expenseName } from '../../finance/expenses/records'
import { MAY as FINANCE } from '../../finance/permissions'
import { isOpenTo as isConversationOpenTo } from '../../messaging/officialInbox/records'
import { MAY as MESSAGES } from '../../messaging/permissions'
import { incidents, merchantName } from '../../servicedesk/incidents/records'
import { mayRead } from '../../servicedesk/ownWork'
import { MAY as DESK } from '../../servicedesk/permissions'
import { isProvidersOwn } from '../../servicedesk/tickets/records'

export type Fields = Record<string, unknown>

/** What rules say of a kind of record, in the terms of today's records. */
type Watched = {
  /**
   * Compared letter for letter with the `modelo` stored in a rule; if it changes here, existing
   * rules stop firing.
   */
  modelo: string
  /** Fields as the rules' catalogue knows them, where records have others or other values. */
  read?: Record<string, (record: Fields) => string>
  /** What texts can name besides the record's own fields. */
  values: (record: Fields) => { number?: unknown; contact?: unknown; amount?: unknown; message?: unknown }
  /** Its page, for those who hold one of these permissions; where not all of them open every record, for whom. */
  pages: [
    permissions: string[],
    address: (id: unknown, record: Fields) => string,
    isOpenTo?: (person: StaffUser, record: never) => boolean,
  ][]
}

/**
 * A missing field reads as an empty text, so the comparisons below simply fail to match.
 */
const state = (record: Fields, field = 'estado') => bareState(String(record[field] ?? ''))
/**
 * A state without a translation keeps its own name: with `{ en_aprobacion: 'revision' }`,
 * 'en_aprobacion' reads as 'revision' and 'aprobado' stays 'aprobado'.
 */
const translated =
  (words: Record<string, string>, field = 'estado') =>
  (record: Fields) =>
    words[state(record, field)] ?? state(record, field)

/**
 * The person comes before the company; if neither is found the result is undefined, and the text
 * has no contact.
 */
const customer = ({ crm_contacto_id, crm_empresa_id }: Fields) => {
  const person = contacts.find(Number(crm_contacto_id))
  return person ? fullName(person) : companies.find(Number(crm_empresa_id))?.nombre_empresa
}

function stageOfExpense(record: Fields): string {
  // Once approved, the payment decides: 'pagado' gives 'completado', anything else 'pago'. Any
  // state other than the two tested here reads as 'borrador'.
  if (state(record) === 'aprobado') return record.estado_pago === 'pagado' ? 'completado' : 'pago'
  return state(record) === 'en_aprobacion' ? 'aprobacion' : 'borrador'
}

function stateOfInvoice({ estado_aprobacion, estado_cobro }: Fields): string {
  // The collection state is asked first, because it outranks approval: a cancelled invoice that
  // had been approved is 'anulada', not 'emitida'.
  if (estado_cobro === 'anulada') return 'anulada'
  if (estado_cobro === 'cobrado') return 'pagada'
  return estado_aprobacion === 'aprobado' ? 'emitida' : 'borrador'
}

const ENDED: Record<string, string> = {
  cerrado: 'cerrado',
  equipo_retirado_qpl: 'cerrado',
  equipo_retirado_call: 'cerrado',
  irrecuperable: 'cancelado',
}

function stateOfIncident(record: Fields): string {
  const is = state(record)
  // Ended states come first. A closed incident whose technician is still marked 'en_ruta' would
  // otherwise read as being on the way.
  if (ENDED[is]) return ENDED[is]
  if (state(record, 'estado_tecnico') === 'en_ruta') return 'en_ruta'
  // An agreed visit has two names, depending on whether its time is confirmed.
  if (is === 'coordinado') return record.horario_confirmado ? 'confirmado' : 'agendado'
  // Whatever is left over reads as 'contacto', for example 'pendiente_cliente'; `detailOfIncident`
  // tells what it waits for.
  return is === 'abierto' ? 'nuevo' : 'contacto'
}

function detailOfIncident(record: Fields): string {
  // The technician's waiting comes before that of the customer. With neither, the detail is an
  // empty text.
  if (state(record, 'estado_tecnico') === 'en_espera') return 'reagendado'
  const waiting: Record<string, string> = {
    pendiente_cliente: 'esperando_confirmacion',
    pendiente_llamada: 'sin_respuesta',
  }
  return waiting[state(record)] ?? ''
}

function isExpenseOpenTo(person: StaffUser, { id }: { id: number }): boolean {
  // A throw from `askedExpense` is taken as a no. Let through, it would break off the loop in
  // `fire`, and the receivers after this person would hear nothing.
  try {
    return Boolean(askedExpense(String(id), person))
  } catch {
    return false
  }
}

/** By their collections. */
export const WATCHED: Record<string, Watched> = {
  gastos: {
    modelo: 'Modules\\Finanzas\\Models\\Gasto',
    read: { estado_aprobacion: translated({ en_aprobacion: 'revision' }), etapa_actual: stageOfExpense },
    values: record => ({ amount: record.monto, contact: expenseName(record as never) }),
    pages: [
      [
        [FINANCE.seeExpenses, FINANCE.writeExpenses, FINANCE.seeOwnExpenses],
        id => `/finanzas/gastos/${id}`,
        isExpenseOpenTo,
      ],
    ],
  },
  facturaciones: {
    modelo: 'Modules\\Finanzas\\Models\\Facturacion',
    read: { estado: stateOfInvoice },
    values: record => ({ number: record.numero_factura, contact: customer(record), amount: record.total }),
    pages: [[[FINANCE.seeInvoices], id => `/finanzas/facturaciones/${id}`]],
  },
  qpl_incidentes: {
    modelo: 'Modules\\QPL\\Models\\QplIncidente',
    read: {
      estado: stateOfIncident,
      sub_estado: detailOfIncident,
      prioridad: translated({ critica: 'urgente' }, 'prioridad'),
    },
    values: record => ({ number: record.incidente, contact: merchantName(record as never) }),
    pages: [
      [[DESK.seeIncidents], id => `/qpl/incidentes/${id}`],
      [[DESK.work], id => `/qpl/mi-panel/ver-ticket/${id}`, mayRead],
    ],
  },
  qpl_tickets_proveedor: {
    modelo: 'App\\Models\\QplTicketProveedor',
    read: {
      estado: translated({
        pendiente_confirmacion: 'pendiente',
        confirmado: 'asignado',
        agendado: 'asignado',
        en_sitio: 'en_proceso',
        atendido: 'completado',
        rechazado: 'cancelado',
      }),
    },
    // The contact is the merchant of the incident behind the ticket, so it is undefined if that
    // incident isn't found.
    values: record => {
      const incident = incidents.find(Number(record.qpl_incidente_id))
      return { number: record.numero_ticket, contact: incident && merchantName(incident) }
    },
    pages: [
      [
        [DESK.seeProviderTickets],
        id => `/qpl/proveedor/tickets/${id}`,
        (person, ticket) =>
          permissionsOf(person).includes(DESK.seeIncidents) || isProvidersOwn(ticket, person),
      ],
    ],
  },
  crm_deals: {
    modelo: 'Modules\\CRM\\Models\\CrmDeal',
    read: { etapa: translated({ prospecto: 'lead' }, 'etapa') },
    values: record => ({ contact: customer(record), amount: record.valor_estimado }),
    pages: [[[SALES.seeDeals], id => `/crm/deals/${id}`]],
  },
  crm_empresas: {
    modelo: 'Modules\\CRM\\Models\\CrmEmpresa',
    read: { estado: translated({ cliente: 'activo', lead: 'prospecto' }) },
    // A company is its own contact.
    values: record => ({ contact: record.nombre_empresa }),
    pages: [[[SALES.seeCompanies], id => `/crm/empresas/${id}`]],
  },
  inbox_conversaciones: {
    modelo: 'App\\Models\\WhatsAppOficialConversacion',
    read: { estado: translated({ en_proceso: 'pendiente', resuelta: 'cerrada' }) },
    // `||` rather than `??`, so that an empty name also gives way to the user name, and that to
    // the telephone.
    values: record => ({
      contact: record.nombre_contacto || record.username || record.telefono,
      message: record.ultimo_mensaje,
    }),
    pages: [
      [
        [MESSAGES.readInbox],
        (id, { canal }) => `/whatsapp/chat-oficial?chat=${id}&canal=${canal}`,
        isConversationOpenTo,
      ],
    ],
  },
}

/** What the usual variables say of a record. */
export function variablesOf(collection: string, record: Fields): Record<string, string | undefined> {
  const { number, contact, amount, message } = WATCHED[collection]!.values(record)
  const text = (value: unknown) => (value === undefined || value === null ? undefined : String(value))
  // Records without a number of their own, such as expenses, are named by their id. `text(amount)`
  // guards the formatting: a missing amount stays undefined, while 0 becomes '0', which is truthy,
  // and is still formatted as money.
  return {
    ticket_numero: text(number ?? record.id),
    contacto_nombre: text(contact),
    monto: text(amount) && formatMoney(amount as number, record.moneda as string | null),
    mensaje_contenido: text(message),
  }
}

/** Where a notice of a record leads this person, if anywhere. */
export function pageFor(person: StaffUser, collection: string, record: Fields): string | undefined {
  const held = permissionsOf(person)
  // The first page that fits wins, so the order in `pages` matters. For an incident, those with
  // `DESK.seeIncidents` get the general page; the others need `DESK.work` and must pass `mayRead`
  // to get the one in their own panel. A page without `isOpenTo` is open to anyone who holds one
  // of its permissions.
  const page = WATCHED[collection]!.pages.find(
    ([wanted, , isOpenTo]) =>
      wanted.some(one => held.includes(one)) && (isOpenTo?.(person, record as never) ?? true),
  )
  // With no fitting page the address is undefined: the person still gets the notice, but without a
  // link.
  return page?.[1](record.id, record)
}
