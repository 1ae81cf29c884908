/*
 * Renders one form for both creating and editing a course; whether a course is passed in decides
 * the request, the texts and some of the fields. The record is first turned into values that
 * inputs can hold, and useWriteForm then keeps them, along with the errors, the draft and the
 * sending. Each input writes its change back through change. The modality decides whether the
 * fields for the place and for the platform are shown, but hiding them doesn't empty them.
 */
import { Head } from '@inertiajs/react'
import { GraduationCap } from 'lucide-react'
import { useId } from 'react'
import { type CourseRecord, courseModalities } from '@/hr/model/courses'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { AddressField } from '@/shell/places/AddressField'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/** As a field for date and time takes it: "2025-03-10T09:30" */
const localTime = (stored: string | null | undefined) => stored?.replace(' ', 'T').slice(0, 16) ?? ''

/**
 * Numbers become strings and missing values become empty ones, so that every input is controlled
 * from the first render. A duration of 0 stays "0", because ?? replaces only null and undefined.
 * The modality uses || instead, so an empty one also becomes presencial. A stored start of
 * "2025-03-10 09:30:00" gets its T and is cut to 16 characters, "2025-03-10T09:30"; the seconds
 * are lost. A course without activo counts as active, while certificado and obligatorio start as
 * false.
 */
const fieldsOf = (course?: CourseRecord) => ({
  titulo: course?.titulo ?? '',
  descripcion: course?.descripcion ?? '',
  categoria: course?.categoria ?? '',
  instructor: course?.instructor ?? '',
  fecha_inicio: localTime(course?.fecha_inicio),
  fecha_fin: localTime(course?.fecha_fin),
  duracion_horas: String(course?.duracion_horas ?? ''),
  modalidad: course?.modalidad || 'presencial',
  nombre_ubicacion: course?.nombre_ubicacion ?? '',
  ubicacion: course?.ubicacion ?? '',
  latitud: String(course?.latitud ?? ''),
  longitud: String(course?.longitud ?? ''),
  url_plataforma: course?.url_plataforma ?? '',
  cupos_totales: String(course?.cupos_totales ?? ''),
  imagen_url: course?.imagen_url ?? '',
  activo: course?.activo ?? true,
  certificado: course?.certificado ?? false,
  obligatorio: course?.obligatorio ?? false,
})

/**
 * The presence of curso is the only switch between the two modes. Some fields are marked as
 * required only for a new course, among them the modality and the start, so an older record
 * lacking them isn't marked as incomplete while it is edited.
 */
export function CourseForm({ curso, categorias = [] }: { curso?: CourseRecord; categorias?: string[] }) {
  // The starting values are given as a function of the course. An address and its two coordinates
  // describe one place, so they are named as a group: taken apart, the text could end up beside
  // the coordinates of another place.
  const form = useWriteForm(() => fieldsOf(curso), {
    together: [['ubicacion', 'latitud', 'longitud']],
    isEdit: curso !== undefined,
  })
  // change takes only the fields that differ, so one call can set the address and both coordinates
  // together.
  const { fields, errors, change, send, busy, draft, waiting } = form
  // The datalist is tied to its input by this id; a generated one can't clash with another on the
  // page. The list only suggests, and a category that isn't in it can still be typed.
  const suggestions = useId()
  // Serves both the back action and the cancel link, so the two lead to the same place.
  const list = route('rrhh.cursos.index')
  const title = curso ? 'Editar Curso' : 'Nuevo Curso'
  // An edit goes by PUT to the address of its course, a new one by POST to the collection. Both
  // send the same set of fields: a new course has no checkboxes, so its activo, certificado and
  // obligatorio go out with their starting values.
  const submit = () =>
    curso ? send('PUT', route('rrhh.cursos.update', curso.id)) : send('POST', route('rrhh.cursos.store'))
  // The place is hidden only for online and the platform only for presencial, so any other
  // modality shows both. An error on a hidden field brings it back: with online chosen and an
  // error on ubicacion, the place fields appear, since otherwise the message would have nowhere to
  // show. On a new course, a change of the address text empties both coordinates, so they can't
  // belong to an address typed earlier; choosing a suggested place fills them again.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={curso?.titulo}
          icon={<GraduationCap />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={`${title} - RRHH`} />
      <FormCard
        waiting={waiting}
        title="Información del Curso"
        draft={draft}
        onSubmit={() => void submit()}
        footer={<SubmitBar cancelHref={list} submitText={curso ? 'Actualizar' : 'Crear Curso'} busy={busy} />}
      >
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Título" required error={errors.titulo} className="phone:col-span-2">
            <Input value={fields.titulo} onChange={event => change({ titulo: event.target.value })} />
          </Field>
          <Field label="Categoría" required error={errors.categoria}>
            <Input
              list={suggestions}
              value={fields.categoria}
              placeholder={curso ? undefined : 'Ej: Seguridad, Liderazgo'}
              onChange={event => change({ categoria: event.target.value })}
            />
            <datalist id={suggestions}>
              {categorias.map(name => (
                <option key={name} value={name} />
              ))}
            </datalist>
          </Field>
          <Field label="Instructor" error={errors.instructor}>
            <Input value={fields.instructor} onChange={event => change({ instructor: event.target.value })} />
          </Field>
          <Field label="Modalidad" required={!curso} error={errors.modalidad}>
            <NativeSelect
              value={fields.modalidad}
              onChange={event => change({ modalidad: event.target.value })}
              options={courseModalities.options}
            />
          </Field>
          <Field label="Duración (horas)" error={errors.duracion_horas}>
            <Input
              type="number"
              min={curso ? undefined : 1}
              value={fields.duracion_horas}
              onChange={event => change({ duracion_horas: event.target.value })}
            />
          </Field>
          <Field label="Fecha Inicio" required={!curso} error={errors.fecha_inicio}>
            <Input
              type="datetime-local"
              value={fields.fecha_inicio}
              onChange={event => change({ fecha_inicio: event.target.value })}
            />
          </Field>
          <Field label="Fecha Fin" error={errors.fecha_fin}>
            <Input
              type="datetime-local"
              value={fields.fecha_fin}
              onChange={event => change({ fecha_fin: event.target.value })}
            />
          </Field>
          <Field label="Cupos Totales" error={errors.cupos_totales}>
            <Input
              type="number"
              min={1}
              value={fields.cupos_totales}
              onChange={event => change({ cupos_totales: event.target.value })}
            />
          </Field>
          {(fields.modalidad !== 'online' || errors.ubicacion || errors.nombre_ubicacion) && (
            <>
              <Field label="Nombre del lugar" error={errors.nombre_ubicacion}>
                <Input
                  value={fields.nombre_ubicacion}
                  placeholder="Ej: Sala de Capacitación Norte"
                  onChange={event => change({ nombre_ubicacion: event.target.value })}
                />
              </Field>
              <Field label="Dirección" error={errors.ubicacion} className="phone:col-span-2">
                <AddressField
                  name="ubicacion"
                  value={fields.ubicacion}
                  placeholder="Buscar dirección..."
                  // An edit often only words the address better: its place on the map stays.
                  onChange={(_, ubicacion) =>
                    change({ ubicacion, ...(!curso && { latitud: '', longitud: '' }) })
                  }
                  onPlaceSelected={({ location }) =>
                    change({ latitud: String(location.lat), longitud: String(location.lng) })
                  }
                />
              </Field>
            </>
          )}
          {/* What a hidden field still holds goes out too, and may be refused. */}
          {(fields.modalidad !== 'presencial' || errors.url_plataforma) && (
            <Field label="URL Plataforma" error={errors.url_plataforma} className="phone:col-span-2">
              <Input
                type="url"
                value={fields.url_plataforma}
                placeholder="https://"
                onChange={event => change({ url_plataforma: event.target.value })}
              />
            </Field>
          )}
          <Field label="Descripción" error={errors.descripcion} className="phone:col-span-2">
            <Textarea
              rows={4}
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
        </div>
        {curso && (
          <div className="flex flex-wrap gap-x-6 gap-y-2">
            <CheckboxField
              label="Activo"
              checked={fields.activo}
              onCheckedChange={activo => change({ activo })}
            />
            <CheckboxField
              label="Con certificado"
              checked={fields.certificado}
              onCheckedChange={certificado => change({ certificado })}
            />
            <CheckboxField
              label="Obligatorio"
              checked={fields.obligatorio}
              onCheckedChange={obligatorio => change({ obligatorio })}
            />
          </div>
        )}
      </FormCard>
    </AppLayout>
  )
}
