import { ProjectPage, type ProjectPageProps } from '@/support/portal/projects/ProjectPage'
import { SoporteClienteLayout } from '@/support/portal/SoporteClienteLayout'

export default function Proyecto(props: ProjectPageProps) {
  return <ProjectPage {...props} index="soporte.cliente.proyectos.index" />
}
Proyecto.layout = SoporteClienteLayout
