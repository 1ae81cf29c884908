/*
 * Hands its props to ProjectForm, which creates when proyecto is empty.
 */
import { ProjectForm, type ProjectFormProps } from '@/projects/admin/ProjectForm'

export default function ProjectCreate(props: ProjectFormProps) {
  return <ProjectForm {...props} />
}
