/*
 * Hands its props to ProjectForm, which updates the given proyecto.
 */
import { ProjectForm, type ProjectFormProps } from '@/projects/admin/ProjectForm'

export default function ProjectEdit(props: ProjectFormProps) {
  return <ProjectForm {...props} />
}
