/*
 * Answers the root address of the customer portal with a ticket summary, or with a redirect worked
 * out from the sections the signed-in user is allowed.
 */
import { SECTIONS, type SectionKey } from '@/support/model/portal'
import { page, redirect } from '../../core/replies'
import { get } from '../../core/routes'
import { sectionsOf, supportPortal } from './customers'
import { ticketSummary } from './tickets'

/**
 * A section missing here is passed over when the first one is sought, so it can't become a landing
 * page.
 */
const FIRST_PAGES: Partial<Record<SectionKey, string>> = {
  tickets: 'soporte.cliente.tickets.index',
  chat: 'soporte.cliente.chat',
  'mis-facturas': 'soporte.cliente.facturas.index',
  'mis-cotizaciones': 'soporte.cliente.cotizaciones.index',
  'mis-propuestas': 'soporte.cliente.propuestas.index',
  'mi-empresa': 'soporte.cliente.empresa.index',
  'mis-proyectos': 'soporte.cliente.proyectos.index',
  'admin-usuarios': 'soporte.cliente.admin.usuarios.index',
  'admin-roles': 'soporte.cliente.admin.roles.index',
}

/** Whoever may not see the home goes to his first section, else to his profile. */
export default get(
  'soporte.cliente.dashboard',
  { path: supportPortal.inPortal(''), guard: supportPortal.guard },
  ({ user }) => {
    const allowed = sectionsOf(user)
    if (allowed.includes('dashboard')) return page('support/portal/Home', ticketSummary(user))
    // SECTIONS sets the order, not the user's own list: of two allowed sections, the one SECTIONS
    // names first wins.
    const first = SECTIONS.find(({ key }) => allowed.includes(key) && FIRST_PAGES[key])
    return redirect((first && FIRST_PAGES[first.key]) ?? 'soporte.cliente.perfil')
  },
)
