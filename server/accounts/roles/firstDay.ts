/*
 * Registers what a company receives on its first day: two roles whose permissions come from the
 * lists of several modules. Importing it only registers the callback, and the roles are made when
 * that callback runs. Nothing is exported, so it has to be imported for its effect.
 */
import { roles } from '../../core/staff'
import { MAY as CRM } from '../../crm/permissions'
import { MAY as FIELD } from '../../fieldservice/permissions'
import { MAY as FINANCE } from '../../finance/permissions'
import { MAY as HR } from '../../hr/permissions'
import { MAY as CHATS } from '../../messaging/permissions'
import { MAY as DESK } from '../../servicedesk/permissions'
import { onFirstDay } from '../companies/firstDay'

/**
 * Spread into both roles, so an addition here reaches both. Roles that were created earlier don't
 * change with it.
 */
const FOR_ALL = [
  CHATS.chat,
  HR.seePortal,
  HR.seeNews,
  HR.seeEvents,
  HR.seeDocuments,
  HR.seeCourses,
  HR.seeAgreements,
  HR.seeLinks,
  HR.clockIn,
]

/** Beside the administrator's. Only who holds the second one can be sent to customers. */
const ROLES = {
  Agente: [
    DESK.seeIncidents,
    DESK.createIncidents,
    DESK.editIncidents,
    DESK.seeMerchants,
    DESK.seePeople,
    CHATS.readInbox,
    CHATS.readGateway,
    CRM.seeCompanies,
    CRM.seeContacts,
    ...FOR_ALL,
  ],
  Técnico: [
    DESK.work,
    DESK.seeDay,
    DESK.planRoutes,
    DESK.seeHistory,
    DESK.seeOwnReports,
    DESK.seeOwnSerials,
    FIELD.work,
    FIELD.seeDay,
    FIELD.planRoutes,
    FIELD.seeHistory,
    FINANCE.seeOwnExpenses,
    HR.seeOwnReceipts,
    ...FOR_ALL,
  ],
}

onFirstDay(() => {
  for (const [name, permissions] of Object.entries(ROLES)) roles.create({ name, permissions })
})
