/*
 * Opens the course form with an existing course, which makes it update that one.
 */
import { CourseForm } from '@/hr/courses/CourseForm'
import type { CourseRecord } from '@/hr/model/courses'

const CourseEdit = (props: { curso: CourseRecord; categorias?: string[] }) => <CourseForm {...props} />
export default CourseEdit
