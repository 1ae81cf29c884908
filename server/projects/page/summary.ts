/*
 * Builds the data shown on a project's summary tab and handles the request that changes its
 * customer links. summaryShare reads the project's tasks once and derives the counts, hours,
 * achievements and ranking from that one list, next to its milestones and CRM records.
 * linksCustomers decides both whether the full customer lists are sent and whether a change is
 * accepted, so the page and the route follow the same rule.
 */
import type { ProjectRecord } from '@/projects/model/projects'
import type { SummaryProps } from '@/projects/model/summary'
import { isLate, type ProjectTask } from '@/projects/model/tasks'
import { today } from '../../core/days'
import type { Saved } from '../../core/records'
import { forbidden } from '../../core/refusals'
import { back } from '../../core/replies'
import { patch } from '../../core/routes'
import { permissionsOf, personName, type StaffUser } from '../../core/staff'
import { idOf, optional, validate } from '../../core/validation'
import { MAY as CRM } from '../../crm/permissions'
import { companies, contacts, deals } from '../../crm/records'
import { type Access, announce, asked } from '../access'
import { tasksOf } from '../progress'
import { catalogValues, milestones, projectFields, projects } from '../records'
import { achievementsOf, rankingOf } from './achievements'

type Deal = { titulo: string; valor_estimado?: number | string | null; moneda?: string | null }

const shownDeal = ({ titulo, valor_estimado, moneda }: Deal) => ({
  nombre: titulo,
  monto: valor_estimado,
  moneda,
})

/**
 * The page calls the contact cliente_id, while the record holds it as crm_contacto_id; the patch
 * handler turns the name back before writing. The same shape is handed to validate as `shown`, so
 * both uses must keep these keys.
 */
const linksOf = ({ crm_contacto_id, crm_empresa_id, crm_deal_id }: ProjectRecord) => ({
  cliente_id: crm_contacto_id ?? null,
  crm_empresa_id: crm_empresa_id ?? null,
  crm_deal_id: crm_deal_id ?? null,
})

/**
 * A value that no task has is absent from the result, not zero. Two tasks in 'pendiente' and one
 * in 'completada' give { pendiente: 2, completada: 1 }.
 */
function countBy(tasks: readonly ProjectTask[], field: 'estado' | 'prioridad') {
  const counts: Record<string, number> = {}
  for (const task of tasks) counts[task[field]] = (counts[task[field]] ?? 0) + 1
  return counts
}

const CATALOGUES = { tipo: 'Tipo', categoria: 'Categoría' } as const

/** What the company's own lists and fields say of the project. */
function ownData({ catalogos = {}, campos = {} }: ProjectRecord) {
  // The project stores a slug for each catalogue, and the readable name is looked up here. A slug
  // that matches no catalogue value becomes an empty text, which the filter at the end drops.
  const chosen = Object.entries(CATALOGUES).map(([catalogo, nombre]) => ({
    nombre,
    tipo: 'text',
    valor:
      catalogValues.first(one => one.catalogo === catalogo && one.slug === catalogos[one.catalogo])?.nombre ??
      '',
  }))
  // Goes through the defined fields rather than the stored values, so a value whose field is no
  // longer defined does not appear.
  const fields = projectFields
    .all()
    .map(({ id, nombre, tipo }) => ({ nombre, tipo, valor: campos[id] ?? '' }))
  return [...chosen, ...fields].filter(({ valor }) => valor !== '')
}

/** They choose among all customers: nobody reads these here who may not in the CRM. */
const linksCustomers = (access: Access, user: StaffUser) =>
  access.isInside &&
  access.may('manage') &&
  [CRM.seeContacts, CRM.seeCompanies, CRM.seeDeals].every(name => permissionsOf(user).includes(name))

export function summaryShare(project: Saved<ProjectRecord>, access: Access, user: StaffUser): SummaryProps {
  // tasksOf leaves subtasks out, so the figures below count only tasks that stand directly under
  // the project.
  const tasks = tasksOf(project.id)
  const goals = milestones.where({ proyecto_id: project.id })
  const contact = contacts.find(project.crm_contacto_id)
  const company = companies.find(project.crm_empresa_id)
  const deal = deals.find(project.crm_deal_id)
  const canEdit = linksCustomers(access, user)
  // Taken once, so that all tasks are held against the same day even around midnight.
  const day = today()
  return {
    proyecto: {
      ...linksOf(project),
      descripcion: project.descripcion,
      objetivos: project.objetivos,
      alcance: project.alcance,
      responsable: personName(project.responsable_id),
      crm_contacto: contact && { nombre: contact.nombre, apellido: contact.apellido },
      crm_empresa: company && { nombre: company.nombre_empresa },
      crm_deal: deal && shownDeal(deal),
      datos: ownData(project),
    },
    canEdit,
    crmContactos: canEdit ? contacts.all().map(({ id, nombre, apellido }) => ({ id, nombre, apellido })) : [],
    crmEmpresas: canEdit
      ? companies.all().map(({ id, nombre_empresa }) => ({ id, nombre: nombre_empresa }))
      : [],
    crmDeals: canEdit ? deals.all().map(deal => ({ id: deal.id, ...shownDeal(deal) })) : [],
    gamificacion: achievementsOf(tasks),
    ranking: rankingOf(tasks),
    cifras: {
      tareas: tasks.length,
      porEstado: countBy(tasks, 'estado'),
      porPrioridad: countBy(tasks, 'prioridad'),
      atrasadas: tasks.filter(task => isLate(task, day)).length,
      horas: tasks.reduce((sum, { horas_estimadas }) => sum + (Number(horas_estimadas) || 0), 0),
      hitos: goals.length,
      hitosCompletados: goals.filter(({ estado }) => estado === 'completado').length,
      miembros: project.miembros.length,
    },
  }
}

export default patch('proyectos.update-crm-links', { path: '/proyectos/{proyecto}/crm' }, visit => {
  const { project, access } = asked(visit, { tab: 'resumen', level: 'manage' })
  // Level 'manage' on the tab is not enough here: the user must also be inside and hold all three
  // CRM permissions.
  if (!linksCustomers(access, visit.user)) throw forbidden()
  const { cliente_id, ...links } = validate(
    {
      cliente_id: [optional, idOf(contacts)],
      crm_empresa_id: [optional, idOf(companies)],
      crm_deal_id: [optional, idOf(deals)],
    },
    { record: project, shown: linksOf, labels: { cliente_id: 'contacto' } },
  )
  // An undefined contact stays out of the update and the stored link remains, while null is
  // written and clears it.
  projects.update(project.id, { ...links, ...(cliente_id !== undefined && { crm_contacto_id: cliente_id }) })
  announce(project.id)
  return back().with({ success: 'Vinculación actualizada' })
})
