/*
 * Holds the one form used both to create a project and to change one; whether proyecto is there
 * decides which. fieldsOf turns the record into values the controls can show, useWriteForm takes
 * them as the starting state, and the controls read fields and report through change. Submitting
 * goes through save, which picks the method and the address. The dialog for defining a custom
 * field is opened by a button in the form but stands beside the form card, not inside it.
 */
import { Head } from '@inertiajs/react'
import { FolderKanban, Plus } from 'lucide-react'
import { useState } from 'react'
import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { CampoPersonalizadoDialog } from '@/projects/admin/CampoPersonalizadoDialog'
import { CatalogoSelect } from '@/projects/admin/CatalogoSelect'
import { CATALOGUES } from '@/projects/admin/catalogues'
import { type FormMember, MemberPicker } from '@/projects/admin/MemberPicker'
import {
  type Person,
  PROJECT_COLOR,
  type ProjectCatalogValue,
  type ProjectRecord,
  projectStates,
} from '@/projects/model/projects'
import { AppLayout } from '@/shell/AppLayout'
import { CustomFieldsSection } from '@/shell/customFields/CustomFieldsSection'
import type { CustomField } from '@/shell/customFields/customField'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

export type ProjectFormProps = {
  /**
   * Null or missing means a new project. Its miembros are replaced by pairs of user id and role,
   * the shape that MemberPicker takes and gives back.
   */
  proyecto?: (Omit<ProjectRecord, 'miembros'> & { miembros: FormMember[] }) | null
  /**
   * Feeds two controls: the options for the person in charge and the people listed by
   * MemberPicker.
   */
  usuarios: Person[]
  tipos: ProjectCatalogValue[]
  categorias: ProjectCatalogValue[]
  /**
   * Only the definitions; what is filled in lives in campos_custom, keyed by id.
   */
  campos: (CustomField & { id: number })[]
  tiposCampo: Record<string, string>
}

/**
 * Keeps the first ten characters, the length of yyyy-mm-dd, because a date input stays blank when
 * its value also has a time part. Null or missing gives '', an empty input.
 */
const day = (value: string | null | undefined) => value?.slice(0, 10) ?? ''

/**
 * Builds the starting values, with a default wherever the record has null or nothing; ?? lets a
 * stored empty string stand. A new project thus starts as 'planificacion', with priority 'media'
 * and PROJECT_COLOR. The id of the person in charge becomes text, 7 turning into '7', because the
 * select's options are text too, and '' stands for nobody. campos is copied into a fresh object,
 * and spreading a missing one gives {}.
 */
const fieldsOf = (project: ProjectFormProps['proyecto']) => ({
  nombre: project?.nombre ?? '',
  codigo: project?.codigo ?? '',
  descripcion: project?.descripcion ?? '',
  objetivos: project?.objetivos ?? '',
  alcance: project?.alcance ?? '',
  color: project?.color ?? PROJECT_COLOR,
  estado: project?.estado ?? 'planificacion',
  prioridad: project?.prioridad ?? 'media',
  fecha_inicio: day(project?.fecha_inicio),
  fecha_fin_estimada: day(project?.fecha_fin_estimada),
  fecha_fin_real: day(project?.fecha_fin_real),
  responsable_id: String(project?.responsable_id ?? ''),
  catalogos: { tipo: project?.catalogos?.tipo ?? '', categoria: project?.catalogos?.categoria ?? '' },
  campos_custom: { ...project?.campos } as Record<string, string>,
  miembros: project?.miembros ?? ([] as FormMember[]),
})

/** A new project, or an old one to change: the same page. */
export function ProjectForm(props: ProjectFormProps) {
  const { proyecto, usuarios, tipos, categorias, campos, tiposCampo } = props
  const [isDefining, setDefining] = useState(false)
  const form = useWriteForm(() => fieldsOf(proyecto), { isEdit: Boolean(proyecto) })
  const { fields, change, busy } = form
  // Read as a plain dictionary because some keys are paths, such as 'catalogos.tipo', and not
  // names of fields.
  const errors = form.errors as Record<string, string | undefined>
  // Where both the back action and Cancel lead: the project's own page when editing, the list
  // otherwise.
  const back = proyecto ? route('proyectos.show', proyecto.id) : route('proyectos.index')
  const title = proyecto ? 'Editar proyecto' : 'Nuevo proyecto'
  // Sends PUT to the project's address or POST to the collection. The queuedAs title carries the
  // nombre as typed at that moment, not the stored one.
  const save = () =>
    form.send(
      proyecto ? 'PUT' : 'POST',
      proyecto ? route('proyectos.update', proyecto.id) : route('proyectos.store'),
      { queuedAs: { title: `Proyecto ${fields.nombre}` } },
    )
  // Called as a function, not rendered as a component: a component defined in here would be a new
  // type on each render, so React would remount the textarea and the focus would be lost while
  // typing. One name picks the value, the error and the key to change, so it must match a key of
  // fieldsOf.
  const text = (name: 'objetivos' | 'alcance' | 'descripcion', label: string) => (
    <Field label={label} error={errors[name]}>
      <Textarea value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
    </Field>
  )
  // Works like text above. The call for fecha_fin_real is made only when there is a proyecto; a
  // new project still holds that field as ''.
  const date = (name: 'fecha_inicio' | 'fecha_fin_estimada' | 'fecha_fin_real', label: string) => (
    <Field label={label} error={errors[name]}>
      <Input type="date" value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
    </Field>
  )
  // Simple fields pass change an object, but catalogos and campos_custom are nested, so they pass
  // a function of the current fields and spread the old object. Without that spread, choosing a
  // tipo would drop the categoria: from tipo 'a' and categoria 'b', picking 'c' has to give 'c'
  // and 'b'. miembros needs no spread, as MemberPicker hands over the full array.
  return (
    <AppLayout header={<PageHeader title={title} icon={<FolderKanban />} actions={[backAction(back)]} />}>
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        onSubmit={() => void save()}
        draft={form.draft}
        footer={
          <SubmitBar
            cancelHref={back}
            submitText={proyecto ? 'Guardar cambios' : 'Crear proyecto'}
            busy={busy}
          />
        }
      >
        <Card title="Proyecto" className="flex flex-col gap-4">
          <div className="grid grid-cols-1 gap-4 phone:grid-cols-[minmax(0,1fr)_10rem]">
            <Field label="Nombre" required error={errors.nombre}>
              <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
            </Field>
            <Field label="Código" required error={errors.codigo}>
              <Input
                value={fields.codigo}
                placeholder="RED-01"
                onChange={event => change({ codigo: event.target.value })}
              />
            </Field>
          </div>
          {text('descripcion', 'Descripción')}
          <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
            <Field label="Estado" required error={errors.estado}>
              <NativeSelect
                value={fields.estado}
                options={projectStates.options}
                onChange={event => change({ estado: event.target.value })}
              />
            </Field>
            <Field label="Prioridad" required error={errors.prioridad}>
              <NativeSelect
                value={fields.prioridad}
                options={priorities.options}
                onChange={event => change({ prioridad: event.target.value })}
              />
            </Field>
            <CatalogoSelect
              {...CATALOGUES.tipo}
              items={tipos}
              value={fields.catalogos.tipo}
              error={errors['catalogos.tipo']}
              onChange={tipo => change(now => ({ catalogos: { ...now.catalogos, tipo } }))}
            />
            <CatalogoSelect
              {...CATALOGUES.categoria}
              items={categorias}
              value={fields.catalogos.categoria}
              error={errors['catalogos.categoria']}
              onChange={categoria => change(now => ({ catalogos: { ...now.catalogos, categoria } }))}
            />
          </div>
          <ColorField
            label="Color"
            value={fields.color}
            error={errors.color}
            usual={PROJECT_COLOR}
            onChange={color => change({ color })}
          />
        </Card>
        <Card title="Plazos y responsable" className="grid grid-cols-1 gap-4 phone:grid-cols-2">
          {date('fecha_inicio', 'Inicio')}
          {date('fecha_fin_estimada', 'Fin estimado')}
          {proyecto && date('fecha_fin_real', 'Fin real')}
          <Field label="Responsable" error={errors.responsable_id}>
            <SearchableSelect
              placeholder="Sin asignar"
              value={fields.responsable_id}
              options={[
                { value: '', label: 'Sin asignar' },
                ...usuarios.map(person => ({ value: String(person.id), label: fullName(person) })),
              ]}
              onValueChange={responsable_id => change({ responsable_id })}
            />
          </Field>
        </Card>
        <Card title="Propósito" className="flex flex-col gap-4">
          {text('objetivos', 'Objetivos')}
          {text('alcance', 'Alcance')}
        </Card>
        <Card className="flex flex-col gap-3">
          <CustomFieldsSection
            fields={campos}
            values={fields.campos_custom}
            errors={errors}
            editor={
              <Button variant="ghost" size="small" onClick={() => setDefining(true)}>
                <Plus /> Nuevo campo
              </Button>
            }
            empty="Agrega los datos que tu empresa anota en cada proyecto."
            onChange={(id, value) =>
              change(now => ({ campos_custom: { ...now.campos_custom, [id]: value } }))
            }
          />
        </Card>
        <Card title={`Miembros${fields.miembros.length ? ` (${fields.miembros.length})` : ''}`}>
          <MemberPicker
            usuarios={usuarios}
            miembros={fields.miembros}
            onChange={miembros => change({ miembros })}
          />
          {errors.miembros && (
            <p role="alert" className="mt-2 text-error-ink text-xs">
              {errors.miembros}
            </p>
          )}
        </Card>
      </FormCard>
      <CampoPersonalizadoDialog open={isDefining} onOpenChange={setDefining} tiposCampo={tiposCampo} />
    </AppLayout>
  )
}
