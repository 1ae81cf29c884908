/*
 * Lists projects in the field service portal through the shared list, fixing the portal's route
 * names and Spanish texts. They follow the spread, so a prop of the same name cannot replace them.
 */
import { ProjectList, type ProjectListProps } from '@/projects/model/portal/ProjectList'
import { FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'

export default function FieldServicePortalProyectosIndex(props: ProjectListProps) {
  return (
    <ProjectList
      {...props}
      index="fieldservice.portal.proyectos"
      show="fieldservice.portal.proyectos.show"
      headTitle="Mis Proyectos - Portal"
      subtitle="Consulta el avance y detalle de los proyectos."
      emptyText="Cuando haya proyectos asociados, aparecerán aquí."
    />
  )
}
FieldServicePortalProyectosIndex.layout = FieldServicePortalLayout
