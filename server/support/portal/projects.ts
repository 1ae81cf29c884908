/*
 * Lists a company's projects in the customer portal and shows a single one. Both routes start from
 * the projects of the user's own company.
 */
import { notFound } from '../../core/refusals'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { projectForPortal, projectListForPortal, projectsOfCompany } from '../../projects/forPortals'
import { section } from './customers'

export default [
  get('soporte.cliente.proyectos.index', section('mis-proyectos', 'proyectos'), ({ user }) =>
    page('support/portal/projects/Proyectos', projectListForPortal(projectsOfCompany(user.crm_empresa_id))),
  ),

  get(
    'soporte.cliente.proyectos.show',
    section('mis-proyectos', 'proyectos/{proyecto}'),
    ({ user, params }) => {
      // Another company's id ends in the same 404 as an unknown one. Text such as 'abc' becomes
      // NaN, which equals no id.
      const project = projectsOfCompany(user.crm_empresa_id).find(({ id }) => id === Number(params.proyecto))
      if (!project) throw notFound()
      return page('support/portal/projects/Proyecto', projectForPortal(project))
    },
  ),
]
