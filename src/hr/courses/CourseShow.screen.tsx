/*
 * Shows one course on two cards, with the people signed up listed below when there are any. The
 * props give the course and whether it has ended, and the places taken and the limit are compared
 * here to tell whether it is full. These facts choose between a sign-up button and a badge saying
 * why there is none. The second card lists dates, place and platform, chosen by the course's
 * modality.
 */
import { Head } from '@inertiajs/react'
import { GraduationCap, Pencil } from 'lucide-react'
import { Chip } from '@/hr/ContentCard'
import { CourseModalityBadge } from '@/hr/courses/modalityIcon'
import type { CourseRecord } from '@/hr/model/courses'
import { PeopleList } from '@/hr/PeopleList'
import { SignUpButton } from '@/hr/SignUpButton'
import { counted, formatDateTime } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { OutsideLink } from '@/ui/OutsideLink'

type CourseShowProps = {
  curso: CourseRecord
  /**
   * Taken as given: nothing here compares fecha_fin with the clock, so a course can show an end
   * date and still be open.
   */
  haTerminado: boolean
  /** For those who run the courses. */
  inscritos?: { id: number; nombre: string }[]
  /**
   * Adds the edit link to the header and changes nothing else on the page.
   */
  canEdit?: boolean
}

export default function CourseShow({ curso, haTerminado, inscritos = [], canEdit = false }: CourseShowProps) {
  // A missing count reads as zero, so a course with 20 places and no count shows "0 / 20" and
  // isn't full.
  const { id, titulo, inscrito = false, inscripciones_count = 0, cupos_totales } = curso
  // A limit of null, undefined or 0 means no limit, which the Boolean test settles before any
  // comparison. With a limit of 20, 19 sign-ups leave the course open and 20 fill it.
  const isFull = Boolean(cupos_totales) && inscripciones_count >= Number(cupos_totales)
  // Someone already signed up keeps the button on a full course, since it is also their way to
  // leave. Once the course has ended nobody gets it, and the badge tells those who took part from
  // the rest. The modality tests exclude one value each, so a hybrid course can show both a place
  // and a platform. Only an explicit false in activo brings the inactive badge; a missing value
  // doesn't.
  return (
    <AppLayout
      header={
        <PageHeader
          title={titulo}
          subtitle={curso.categoria}
          icon={<GraduationCap />}
          actions={[
            backAction(route('rrhh.cursos.index')),
            ...(canEdit ? [{ label: 'Editar', icon: <Pencil />, href: route('rrhh.cursos.edit', id) }] : []),
          ]}
        />
      }
    >
      <Head title={`${titulo} - RRHH`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[2fr_1fr]">
        <Card title="El curso" className="flex flex-col gap-4">
          <div className="flex flex-wrap gap-1.5">
            <CourseModalityBadge modality={curso.modalidad} />
            <Chip>{curso.categoria}</Chip>
            {curso.obligatorio && <Badge tone="error">Obligatorio</Badge>}
            {curso.certificado && <Badge tone="success">Con certificado</Badge>}
            {curso.activo === false && <Badge>Inactivo</Badge>}
          </div>
          <p className="whitespace-pre-line">{curso.descripcion || 'Sin descripción'}</p>
          {!haTerminado && (inscrito || !isFull) ? (
            <SignUpButton
              title={titulo}
              isIn={inscrito}
              joinHref={route('rrhh.cursos.inscribir', id)}
              leaveHref={route('rrhh.cursos.desinscribir', id)}
              leaveText="Cancelar inscripción"
              className="self-start"
            />
          ) : (
            <Badge className="self-start">
              {!haTerminado ? 'Sin cupos' : inscrito ? 'Participaste en este curso' : 'El curso ya terminó'}
            </Badge>
          )}
        </Card>
        <Card title="Cuándo y dónde">
          <Facts
            facts={[
              ['Inicio', formatDateTime(curso.fecha_inicio)],
              ['Término', curso.fecha_fin ? formatDateTime(curso.fecha_fin) : false],
              ['Duración', curso.duracion_horas ? counted(curso.duracion_horas, 'hora') : false],
              ['Instructor', curso.instructor || false],
              ['Lugar', (curso.modalidad !== 'online' && curso.nombre_ubicacion) || false],
              ['Dirección', (curso.modalidad !== 'online' && curso.ubicacion) || false],
              [
                'Plataforma',
                curso.modalidad !== 'presencial' && curso.url_plataforma ? (
                  <OutsideLink key="plataforma" address={curso.url_plataforma} />
                ) : (
                  false
                ),
              ],
              ['Inscritos', `${inscripciones_count}${cupos_totales ? ` / ${cupos_totales}` : ''}`],
            ]}
          />
        </Card>
      </div>
      {inscritos.length > 0 && <PeopleList title="Inscritos" people={inscritos} />}
    </AppLayout>
  )
}
