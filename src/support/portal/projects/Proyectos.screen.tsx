/*
 * Shows the customer's projects in the support portal's layout, giving ProjectList its routes and
 * texts.
 */
import { ProjectList, type ProjectListProps } from '@/projects/model/portal/ProjectList'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'

export default function Proyectos(props: ProjectListProps) {
  // The server's props are spread first, so the routes and texts named here win over any of the
  // same name.
  return (
    <ProjectList
      {...props}
      index="soporte.cliente.proyectos.index"
      show="soporte.cliente.proyectos.show"
      headTitle="Mis Proyectos - Portal de Clientes"
      subtitle="Consulta el avance y detalle de los proyectos de tu empresa."
      emptyText="Cuando tu empresa tenga proyectos asociados, aparecerán aquí."
    />
  )
}
Proyectos.layout = SoporteClienteLayout
