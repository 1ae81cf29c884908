/*
 * Shows one project in the support portal's layout, telling ProjectPage which route is its list.
 */
import { ProjectPage, type ProjectPageProps } from '@/projects/model/portal/ProjectPage'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'

export default function Proyecto(props: ProjectPageProps) {
  return <ProjectPage {...props} index="soporte.cliente.proyectos.index" />
}
Proyecto.layout = SoporteClienteLayout
