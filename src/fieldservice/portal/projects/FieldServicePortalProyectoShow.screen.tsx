import { FieldServicePortalLayout } from '@/fieldservice/portal/FieldServicePortalLayout'
import { ProjectPage, type ProjectPageProps } from '@/projects/model/portal/ProjectPage'

export default function FieldServicePortalProyectoShow(props: ProjectPageProps) {
  return <ProjectPage {...props} index="fieldservice.portal.proyectos" />
}
FieldServicePortalProyectoShow.layout = FieldServicePortalLayout
