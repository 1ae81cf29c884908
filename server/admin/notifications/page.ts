/*
 * Gathers what the notification page needs in one answer: categories, the latest templates,
 * figures, rules and the choices for the rule form. It only reads, and takes categories and
 * templates in the form that their own routes answer with, so the page meets one shape for both.
 */
import { PREDEFINED_SOUNDS } from '@/admin/model/notifications'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { companyPermissions, roles } from '../../core/staff'
import { noticeTemplates } from '../../shell/noticeTemplates'
import { pushChoices } from '../../shell/webPush'
import { MAY } from '../permissions'
import { triggers } from '../records'
import { shownCategories } from './categories'
import { shownTemplates } from './templates'

export default get('admin.notificaciones.index', { permission: MAY.configureNotices }, ({ user }) => {
  // Read once, since the list and two of the figures come from it.
  const categorias = shownCategories()
  // Templates are ordered by `updated_at` compared as text, newest first, and cut to five. The
  // permissions offered are those of the user's own company.
  return page('admin/notifications/NotificationSystemIndex', {
    categorias,
    templatesRecientes: shownTemplates()
      .toSorted((one, other) => other.updated_at.localeCompare(one.updated_at))
      .slice(0, 5),
    stats: {
      total_templates: noticeTemplates.count(),
      total_categorias: categorias.length,
      categorias_con_sonido: categorias.filter(({ sonido_archivo }) => sonido_archivo).length,
      total_usuarios_preferencias: pushChoices.count(),
    },
    sonidosPredefinidos: PREDEFINED_SOUNDS,
    triggers: triggers.all(),
    roles: roles.all().map(({ name }) => name),
    permisos: companyPermissions(user.id_empresa_pertenece),
  })
})
