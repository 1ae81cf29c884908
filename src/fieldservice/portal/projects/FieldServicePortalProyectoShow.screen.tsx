/*
 * Shows one project in the field service portal: the shared page does the work, with this portal's
 * list route fixed.
 */
import { ProjectPage, type ProjectPageProps } from '@/projects/model/portal/ProjectPage'
import { FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'

export default function FieldServicePortalProyectoShow(props: ProjectPageProps) {
  return <ProjectPage {...props} index="fieldservice.portal.proyectos" />
}
FieldServicePortalProyectoShow.layout = FieldServicePortalLayout
