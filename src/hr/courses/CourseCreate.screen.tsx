/*
 * Opens the course form without a course, which makes it create one.
 */
import { CourseForm } from '@/hr/courses/CourseForm'

const CourseCreate = ({ categorias }: { categorias?: string[] }) => <CourseForm categorias={categorias} />
export default CourseCreate
