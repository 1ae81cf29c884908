/*
 * Shows the courses on offer as a sideways row of cards with their facts and a button to sign up
 * or leave. The section frames a CardRow in a PortalCard and makes the list items; the contents of
 * a card are drawn separately. Facts that a course lacks leave no line behind.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { ModalityIcon } from '@/hr/courses/modalityIcon'
import { courseModalities } from '@/hr/model/courses'
import type { PortalCourse } from '@/hr/model/portal'
import { CardRow } from '@/hr/portal/CardRow'
import { PortalCard } from '@/hr/portal/PortalCard'
import { SignUpButton } from '@/hr/SignUpButton'
import { formatNumber } from '@/lib/format'
import { Badge } from '@/ui/Badge'

/** From so few on people should hurry. */
const FEW_SEATS = 3

export function PortalCoursesSection({ items }: { items: PortalCourse[] }) {
  // Without courses the section disappears entirely, heading and link included.
  if (!items.length) return null
  // CardRow supplies the padding, so the card gives up its own.
  return (
    <PortalCard
      title="Cursos y Capacitaciones"
      description="Oportunidades de aprendizaje disponibles"
      href={route('rrhh.cursos.index')}
      className="p-0!"
    >
      <CardRow>
        {items.map(course => (
          <li
            key={course.id}
            className="flex w-64 shrink-0 snap-start flex-col gap-2 rounded-md border border-border p-3"
          >
            <CourseContents course={course} />
          </li>
        ))}
      </CardRow>
    </PortalCard>
  )
}

/**
 * Returns a fragment because the li around it is the flex column: the gaps and the mt-auto that
 * pushes the last line to the bottom need these elements as its direct children.
 */
function CourseContents({ course }: { course: PortalCourse }) {
  const { id, titulo, modalidad, cupos_restantes, inscrito, tiene_cupos } = course
  // Hours use a ternary, since 0 && would print a bare 0. Seats are compared with null instead, so
  // that 0 seats still shows: 3 or fewer are highlighted, 4 are not, and null drops the line.
  // Being enrolled is tested along with free seats, so somebody enrolled in a full course can
  // still leave it; the note about missing seats is for those who are neither enrolled nor have a
  // seat to take.
  return (
    <>
      <span className="flex flex-wrap gap-1.5">
        <Badge tone={courseModalities.term(modalidad).tone} icon={<ModalityIcon modality={modalidad} />}>
          {course.modalidad_label}
        </Badge>
        {course.obligatorio && <Badge tone="error">Obligatorio</Badge>}
      </span>
      <Link
        href={route('rrhh.cursos.show', id)}
        className="wrap-anywhere line-clamp-2 font-semibold hover:underline"
      >
        {titulo}
      </Link>
      {course.descripcion && (
        <p className="wrap-anywhere line-clamp-2 text-muted-foreground">{course.descripcion}</p>
      )}
      <div className="text-sm">
        {course.instructor && <p className="truncate">👨‍🏫 {course.instructor}</p>}
        {course.fecha_inicio && <p>📅 {course.fecha_inicio}</p>}
        {course.duracion_horas ? <p>⏱️ {formatNumber(course.duracion_horas)} horas</p> : null}
        {cupos_restantes !== null && (
          <p className={clsx(cupos_restantes <= FEW_SEATS && 'font-medium text-warning-ink')}>
            🎟️ {cupos_restantes} cupos
          </p>
        )}
      </div>
      <span className="mt-auto flex items-center justify-between gap-2">
        {course.certificado && (
          <Badge icon={null} tone="success">
            🎓 Certificado
          </Badge>
        )}
        <span className="ml-auto">
          {inscrito || tiene_cupos ? (
            <SignUpButton
              title={titulo}
              isIn={inscrito}
              joinHref={route('rrhh.cursos.inscribir', id)}
              leaveHref={route('rrhh.cursos.desinscribir', id)}
            />
          ) : (
            <Badge>Sin cupos</Badge>
          )}
        </span>
      </span>
    </>
  )
}
