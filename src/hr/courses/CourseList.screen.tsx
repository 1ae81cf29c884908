/*
 * Lists one page of courses as cards, with sign-up, details and, where allowed, editing and
 * deletion. The courses pass through useDeletion first, and the cards are drawn from the list it
 * returns. A card holds no state: it reports a press on delete to the page, which hands the whole
 * course to the deletion.
 */
import { Head } from '@inertiajs/react'
import { CalendarDays, Clock, Eye, GraduationCap, MapPin, Plus, Users, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Chip, ContentCard, ContentGrid, WritingButtons } from '@/hr/ContentCard'
import { type CourseRecord, courseModalities } from '@/hr/model/courses'
import { SignUpButton } from '@/hr/SignUpButton'
import { counted, formatDate, formatNumber } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { useFreshProps } from '@/shell/useFreshProps'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'

type CourseListProps = {
  cursos: PaginatedData<CourseRecord>
  /**
   * The three permissions are off unless they are passed, so a button without its permission isn't
   * offered.
   */
  canCreate?: boolean
  canEdit?: boolean
  canDelete?: boolean
}

export default function CourseList({
  cursos,
  canCreate = false,
  canEdit = false,
  canDelete = false,
}: CourseListProps) {
  // Names the one prop that changes while the page is open; the permissions aren't asked for
  // again.
  useFreshProps('cursos')
  // Only the id is needed for the address, but the confirmation and the queued entry name the
  // course by its title, so remove takes the full record.
  const { list, remove } = useDeletion(cursos, {
    address: id => route('rrhh.cursos.destroy', id),
    question: () => '¿Eliminar curso?',
    description: ({ titulo }: CourseRecord) => `Se eliminará "${titulo}".`,
    queuedAs: ({ titulo }: CourseRecord) => ({ title: `Eliminar el curso ${titulo}` }),
  })
  // The empty state goes by the list from useDeletion, so it follows what is really drawn, while
  // the pagination reads the page data as it came from the server.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Cursos y Capacitaciones"
          subtitle="Formación y desarrollo profesional"
          icon={<GraduationCap />}
          actions={
            canCreate ? [{ label: 'Nuevo Curso', icon: <Plus />, href: route('rrhh.cursos.create') }] : []
          }
        />
      }
    >
      <Head title="Cursos - RRHH" />
      {list.data.length === 0 ? (
        <div className="card">
          <EmptyList
            icon={GraduationCap}
            none="No hay cursos disponibles"
            purpose="Publica cursos y capacitaciones para que tu gente se inscriba."
          />
        </div>
      ) : (
        <ContentGrid>
          {list.data.map(course => (
            <CourseCard
              key={course.id}
              course={course}
              canEdit={canEdit}
              canDelete={canDelete}
              onDelete={() => void remove(course)}
            />
          ))}
        </ContentGrid>
      )}
      <Pagination data={cursos} />
    </AppLayout>
  )
}

/**
 * Sizes the icon from here, so callers pass it bare. min-w-0 lets the text shrink inside the flex
 * row; without it a long address would widen the card instead of being cut off.
 */
const Line = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <p className="flex items-center gap-2 text-muted-foreground [&>svg]:size-4 [&>svg]:shrink-0">
    {icon}
    <span className="min-w-0 truncate">{children}</span>
  </p>
)

/**
 * onDelete takes no argument because the page has already bound it to this course.
 */
type CourseCardProps = { course: CourseRecord; canEdit: boolean; canDelete: boolean; onDelete: () => void }

function CourseCard({ course, canEdit, canDelete, onDelete }: CourseCardProps) {
  // Fields used once are read from course directly below.
  const { id, titulo, modalidad, instructor, duracion_horas, ubicacion, cupos_totales } = course
  // term is called only for a modality that is known; another gets a neutral badge with its raw
  // text. Inactivo needs an explicit false, so a record without activo shows no badge, and a
  // missing inscrito counts as not signed up. The duration is tested with a ternary because 0 &&
  // would print the 0. With 20 seats the count of sign-ups is followed by "/ 20"; with null or 0
  // seats nothing follows it.
  return (
    <ContentCard
      title={titulo}
      badges={
        <>
          <Badge tone={courseModalities.has(modalidad) ? courseModalities.term(modalidad).tone : 'neutral'}>
            {modalidad}
          </Badge>
          <Chip>{course.categoria}</Chip>
          {course.activo === false && <Badge>Inactivo</Badge>}
        </>
      }
      footer={
        <>
          <SignUpButton
            title={titulo}
            isIn={course.inscrito === true}
            joinHref={route('rrhh.cursos.inscribir', id)}
            leaveHref={route('rrhh.cursos.desinscribir', id)}
            leaveText={
              <>
                <X /> Cancelar
              </>
            }
          />
          <ButtonLink
            variant="ghost"
            size="icon"
            href={route('rrhh.cursos.show', id)}
            aria-label={`Ver ${titulo}`}
            title="Ver detalle"
          >
            <Eye />
          </ButtonLink>
          <WritingButtons
            of={titulo}
            canEdit={canEdit}
            canDelete={canDelete}
            editHref={route('rrhh.cursos.edit', id)}
            onDelete={onDelete}
          />
        </>
      }
    >
      {instructor && <p className="truncate">👨‍🏫 {instructor}</p>}
      <Line icon={<CalendarDays />}>{formatDate(course.fecha_inicio)}</Line>
      {duracion_horas ? <Line icon={<Clock />}>{formatNumber(duracion_horas)} horas</Line> : null}
      {ubicacion && <Line icon={<MapPin />}>{ubicacion}</Line>}
      <Line icon={<Users />}>
        {counted(course.inscripciones_count ?? 0, 'inscrito')} {cupos_totales ? `/ ${cupos_totales}` : ''}
      </Line>
    </ContentCard>
  )
}
