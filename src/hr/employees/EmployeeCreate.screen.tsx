/*
 * Registers a new employee file for somebody who has an account but no file yet. The form's values
 * all live in `useWriteForm`, while `open` tells which sections are on the page; a closed one
 * isn't drawn, but its values stay in the form. `FILE_SECTIONS` supplies the ordinary fields, and
 * `before` and `after` add the parts that need components of their own. On submit
 * `registrationBody` shapes the data, and a refusal opens the sections its errors belong to.
 */
import { Head } from '@inertiajs/react'
import { UserPlus, X } from 'lucide-react'
import { memo, type ReactNode, useState } from 'react'
import { DocumentRows } from '@/hr/employees/DocumentRows'
import { FileField } from '@/hr/employees/FileField'
import { FILE_SECTIONS, type FileLists, optionsOf, type SectionKey } from '@/hr/employees/fileFields'
import {
  type DocumentRow,
  firstDayOf,
  registrationBody,
  type StudyRow,
  startingRegistration,
} from '@/hr/employees/registration'
import { SectionNavigator } from '@/hr/employees/SectionNavigator'
import { StudyRows } from '@/hr/employees/StudyRows'
import { useBankLists } from '@/hr/employees/useBankLists'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { PhotoField } from '@/shell/files/PhotoField'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { WaitingFields } from '@/shell/forms/WaitingFields'
import { backAction, PageHeader } from '@/shell/PageHeader'
import type { Country } from '@/shell/places/geography'
import { LocationSelector } from '@/shell/places/LocationSelector'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type EmployeeCreateProps = FileLists & {
  usuariosSinFicha?: {
    id: number
    nombre: string
    apellido: string
    numero_documento?: string | null
    fecha_ingreso?: string | null
  }[]
  /** Whose file it is to be, where a list led here. */
  elegido?: number | null
  paises?: Country[]
  titulosAcademicos?: { id: number; nombre: string; nivel: string }[]
  tiposDocumento?: { id: number; nombre: string; requiere_vencimiento?: boolean }[]
  canEditPrevisional?: boolean
  canEditSalario?: boolean
}

/**
 * One shared empty list for the defaults below. A literal `[]` there would be a new array on each
 * draw, and the memoised parts that get it would be drawn again for nothing.
 */
const NOBODY: never[] = []
const NO_ERRORS: Partial<Record<string, string>> = {}

/**
 * The section of each field that `before` and `after` draw by hand, looked up ahead of
 * `FILE_SECTIONS`. A further field of that kind needs its line here, or a refusal of it may open
 * no section.
 */
const IN_SECTIONS: Partial<Record<string, SectionKey>> = {
  user_id: 'usuario',
  id_pais: 'datosPersonales',
  id_region: 'datosPersonales',
  id_ciudad: 'datosPersonales',
  licencia_conducir_foto_frente: 'uniformes',
  licencia_conducir_foto_reverso: 'uniformes',
  estudios: 'estudios',
  documentos: 'documentos',
}
/**
 * Only the part before the first dot counts: `documentos.2.archivo` becomes `documentos`, whose
 * section is found above. A name that belongs nowhere gives undefined, which `submit` drops.
 */
const sectionOf = (field: string): SectionKey | undefined => {
  const name = field.split('.')[0]!
  return IN_SECTIONS[name] ?? FILE_SECTIONS.find(({ fields }) => fields.some(one => one.name === name))?.key
}

export default function EmployeeCreate(props: EmployeeCreateProps) {
  const { usuariosSinFicha = NOBODY, elegido = null, paises = NOBODY, titulosAcademicos = NOBODY } = props
  // Unlike on the page of an existing file, these two rights count as given unless the server says
  // false.
  const { tiposDocumento = NOBODY, canEditPrevisional = true, canEditSalario = true } = props
  // The id arrives as a number from `elegido` and as text from the form, hence `Number`. With
  // nobody chosen, null turns into 0 and matches no one, as long as no account has the id 0.
  const personWith = (id: unknown) => usuariosSinFicha.find(person => person.id === Number(id))
  // If `elegido` isn't in the list of people without a file, the form starts as though nobody had
  // been chosen.
  const form = useWriteForm(() => startingRegistration(personWith(elegido)), {
    of: elegido ?? undefined,
    together: [['id_pais', 'id_region', 'id_ciudad']],
  })
  const { fields, errors, change, send, busy, waiting } = form
  // Keys stand in the order in which they were opened, but the cards follow the order of
  // `sections`, so opening one late doesn't move it to the end.
  const [open, setOpen] = useState<SectionKey[]>(['usuario'])
  // The navigator and the cards both read this list, so a section left out here can be reached
  // from neither.
  const sections = FILE_SECTIONS.filter(
    ({ key }) => (key !== 'remuneracion' || canEditSalario) && (key !== 'prevision' || canEditPrevisional),
  )
  const list = route('rrhh.colaboradores.index')
  const { lists, gears } = useBankLists(props)
  // One lookup by field name over all sections, so that drawing a field needs no search.
  const options = Object.fromEntries(
    FILE_SECTIONS.flatMap(section => section.fields).map(field => [field.name, optionsOf(field, lists)]),
  )
  // The same for ever, so that a key typed in one field draws none of the others.
  const [edit] = useState(() => ({
    // These functions see what the first draw saw. Anything that changes later has to come in as
    // an argument or through `now`, not from `fields`.
    field: (name: string, value: string | boolean) => change({ [name]: value }),
    // Brings the person's first day of work along with the choice. If the field still holds the
    // day of the person chosen before, the new person's day replaces it; if it holds any other
    // day, only `user_id` changes. An empty field counts as not typed.
    person: (user_id: string) =>
      change(now => {
        // A day that was typed stays; that of somebody else doesn't.
        const isTyped = now.fecha_ingreso && now.fecha_ingreso !== firstDayOf(personWith(now.user_id))
        return { user_id, ...(!isTyped && { fecha_ingreso: firstDayOf(personWith(user_id)) }) }
      }),
    places: (places: Partial<Places>) => change(places),
    // The rows come from `now`, so an edit is applied to the present list and not to the one that
    // was on screen when the function was made.
    studies: (rows: (now: StudyRow[]) => StudyRow[]) => change(now => ({ estudios: rows(now.estudios) })),
    documents: (rows: (now: DocumentRow[]) => DocumentRow[]) =>
      change(now => ({ documentos: rows(now.documentos) })),
  }))
  // With no errors, the places and the rows get the same empty object on each draw, so that a
  // fresh but empty one doesn't make `memo` draw them again.
  const rowErrors = Object.keys(errors).length > 0 ? errors : NO_ERRORS

  const toggle = (key: SectionKey) => {
    if (open.includes(key)) return setOpen(open.filter(one => one !== key))
    setOpen([...open, key])
    // The card isn't in the page until React has drawn the new `open`, so the scroll waits a
    // moment. The `?.` covers a section that was closed again in the meantime.
    setTimeout(() => document.getElementById(`seccion-${key}`)?.scrollIntoView({ behavior: 'smooth' }), 100)
  }
  // Only a refusal needs work here, since its errors may lie in sections that are closed; the
  // other outcomes leave the sections as they are.
  const submit = async () => {
    const outcome = await send('POST', route('rrhh.colaboradores.store'), {
      data: registrationBody,
      queuedAs: { title: 'Nueva ficha de colaborador' },
    })
    if (outcome.kind !== 'refused') return
    // Whatever is to be mended has to be in sight.
    const refused = Object.keys(outcome.errors).flatMap(name => sectionOf(name) ?? [])
    // Adds to what is open by the time the answer comes, and the set drops doubles: with `usuario`
    // open, errors on `user_id` and `documentos.0.archivo` give `usuario` and `documentos`.
    setOpen(now => [...new Set([...now, ...refused])])
  }

  // Drawn ahead of the section's ordinary fields. These elements are made on each draw, but React
  // mounts them only where an open card places them.
  const before: Partial<Record<SectionKey, ReactNode>> = {
    usuario: (
      <PersonField
        people={usuariosSinFicha}
        value={fields.user_id}
        error={errors.user_id}
        onChange={edit.person}
      />
    ),
  }
  // Drawn behind the ordinary fields. The places and the document rows are memoised, so they get
  // the lasting functions of `edit`; an arrow written here would be new each time and undo that.
  const after: Partial<Record<SectionKey, ReactNode>> = {
    datosPersonales: (
      <div className="col-span-full">
        <PlaceFields
          countries={paises}
          id_pais={fields.id_pais}
          id_region={fields.id_region}
          id_ciudad={fields.id_ciudad}
          onChange={edit.places}
          errors={rowErrors}
        />
      </div>
    ),
    uniformes: (
      <>
        <PhotoField
          label="Licencia, frente"
          value={fields.licencia_conducir_foto_frente}
          error={errors.licencia_conducir_foto_frente}
          onChange={licencia_conducir_foto_frente => change({ licencia_conducir_foto_frente })}
        />
        <PhotoField
          label="Licencia, reverso"
          value={fields.licencia_conducir_foto_reverso}
          error={errors.licencia_conducir_foto_reverso}
          onChange={licencia_conducir_foto_reverso => change({ licencia_conducir_foto_reverso })}
        />
      </>
    ),
    estudios: (
      <div className="col-span-full flex flex-col gap-4">
        <StudyRows
          rows={fields.estudios}
          titulosAcademicos={titulosAcademicos}
          errors={rowErrors}
          onChange={edit.studies}
        />
      </div>
    ),
    documentos: (
      <div className="col-span-full flex flex-col gap-4">
        <DocumentRows
          rows={fields.documentos}
          tiposDocumento={tiposDocumento}
          errors={rowErrors}
          onChange={edit.documents}
        />
      </div>
    ),
  }
  // Fields marked `stored` are left out, as there is no stored file yet. The cast to `'sexo'` is
  // for the type checker alone: the real name is used at run time, and that key lends the type of
  // its value.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nueva Ficha"
          subtitle="Registro de un colaborador"
          icon={<UserPlus />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title="Nueva Ficha - RRHH" />
      <form
        noValidate
        className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[17rem_minmax(0,1fr)]"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a new page, and what
          // was typed would never go through `send`.
          event.preventDefault()
          void submit()
        }}
      >
        <div className="lg:sticky lg:top-4">
          <SectionNavigator
            sections={sections}
            open={open}
            onToggle={toggle}
            onAll={isOpen => setOpen(isOpen ? sections.map(({ key }) => key) : [])}
          />
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          {form.draft && <DraftNotice {...form.draft} />}
          <WaitingFields of={waiting}>
            {sections
              .filter(({ key }) => open.includes(key))
              .map(({ key, title, icon: Icon, fields: own }) => (
                <div key={key} id={`seccion-${key}`} className="scroll-mt-4">
                  <Card
                    title={
                      <span className="flex items-center gap-2">
                        <Icon className="size-4" aria-hidden /> {title}
                      </span>
                    }
                    action={
                      <Button
                        variant="ghost"
                        size="icon"
                        aria-label={`Cerrar ${title}`}
                        onClick={() => toggle(key)}
                      >
                        <X />
                      </Button>
                    }
                    className="grid gap-4 phone:grid-cols-2 xl:grid-cols-3"
                  >
                    {before[key]}
                    {own
                      .filter(({ only }) => only !== 'stored')
                      .map(field => (
                        <FileField
                          key={field.name}
                          {...field}
                          isEditing
                          editable
                          value={fields[field.name as 'sexo']}
                          options={options[field.name]}
                          gear={gears[field.name]}
                          error={errors[field.name as 'sexo']}
                          onChange={edit.field}
                        />
                      ))}
                    {after[key]}
                  </Card>
                </div>
              ))}
            <SubmitBar cancelHref={list} submitText="Crear ficha" busyText="Creando..." busy={busy} />
          </WaitingFields>
        </div>
      </form>
    </AppLayout>
  )
}

type PersonFieldProps = {
  people: NonNullable<EmployeeCreateProps['usuariosSinFicha']>
  value: string
  error?: string
  onChange: (id: string) => void
}

/**
 * `people` comes straight from the page's props and `onChange` from `edit`, so typing in another
 * field gives this one no reason to be drawn again, long as the list may be. A person without a
 * document number is labelled by name alone, with no separator left hanging.
 */
const PersonField = memo(function PersonField({ people, value, error, onChange }: PersonFieldProps) {
  const mayCreate = can(useUser(), 'crear usuarios')
  return (
    <Field
      label="Colaborador"
      required
      hint={
        mayCreate && (
          <NothingToChoose
            prop="usuariosSinFicha"
            permission="crear usuarios"
            href={route('users.create')}
            linkText="Crea primero su usuario"
          >
            ¿No está en la lista?
          </NothingToChoose>
        )
      }
      error={error}
      className="col-span-full"
    >
      <SearchableSelect
        value={value}
        placeholder="Elegir a quien no tiene ficha"
        options={people.map(person => ({
          value: String(person.id),
          label: [fullName(person), person.numero_documento].filter(Boolean).join(' · '),
        }))}
        onValueChange={onChange}
      />
    </Field>
  )
})

type Places = { id_pais: number | null; id_region: number | null; id_ciudad: number | null }
type PlaceFieldsProps = Places & {
  countries: Country[]
  onChange: (places: Partial<Places>) => void
  errors: Partial<Record<string, string>>
}

/**
 * Passes each of the three ids up by itself as a partial change, which is why `onChange` takes
 * `Partial<Places>` and not the whole set.
 */
const PlaceFields = memo(function PlaceFields(props: PlaceFieldsProps) {
  const { id_pais, id_region, id_ciudad, onChange, errors } = props
  // Kept as state because the selector can hand back a changed list of countries, which the page's
  // props know nothing of. The prop only seeds it: a new list passed in later doesn't replace what
  // is held here.
  const [countries, setCountries] = useState(props.countries)
  return (
    <LocationSelector
      paises={countries}
      idPais={id_pais}
      idRegion={id_region}
      idCiudad={id_ciudad}
      onPaisChange={id_pais => onChange({ id_pais })}
      onRegionChange={id_region => onChange({ id_region })}
      onCiudadChange={id_ciudad => onChange({ id_ciudad })}
      onPaisesUpdate={setCountries}
      errors={errors}
    />
  )
})
