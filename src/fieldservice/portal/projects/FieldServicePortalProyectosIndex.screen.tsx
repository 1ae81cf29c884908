import { FieldServicePortalLayout } from '@/fieldservice/portal/FieldServicePortalLayout'
import { ProjectList, type ProjectListProps } from '@/projects/model/portal/ProjectList'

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
