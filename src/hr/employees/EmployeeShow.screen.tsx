/*
 * Shows one person's employee file in folding sections, edited in place by those who may, beside a
 * card with the main facts and the payroll calculation. `stored` holds what the server sent and
 * `fields` what is being typed; each field picks one of the two by mode and by right. `save` sends
 * the form and, when refused, opens the sections at fault, while `cancel` goes back to the stored
 * record. Payroll runs on its own through `usePayroll` and touches none of the form.
 */
import { Head, Link, router } from '@inertiajs/react'
import { Calculator, IdCard, Pencil, Save, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { UserRecord } from '@/accounts/model/users'
import { FileField } from '@/hr/employees/FileField'
import {
  editedFile,
  FILE_SECTIONS,
  type FileLists,
  optionsOf,
  type SectionKey,
} from '@/hr/employees/fileFields'
import { useBankLists } from '@/hr/employees/useBankLists'
import {
  choiceOf,
  type FileRights,
  mayWrite,
  STUDY_LEVELS,
  STUDY_STATES,
  seniority,
} from '@/hr/model/employeeChoices'
import type { EmployeeDocument, EmployeeFileRecord, EmployeeStudy } from '@/hr/model/employees'
import { PayrollResultView } from '@/hr/payroll/PayrollResultView'
import { usePayroll } from '@/hr/payroll/usePayroll'
import { formatDay, toDate, today } from '@/lib/format'
import { fullName } from '@/lib/people'
import { AppLayout } from '@/shell/AppLayout'
import { FileCard } from '@/shell/files/FileCard'
import { Gallery } from '@/shell/files/Gallery'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { FoldingSection } from '@/ui/FoldingSection'

type Employee = UserRecord & {
  cargo?: { nombre_cargo: string } | null
  ficha_empleado?: Partial<EmployeeFileRecord>
  documentos?: (EmployeeDocument & { tipo?: string | null })[]
}
type EmployeeShowProps = FileLists &
  Partial<FileRights> & {
    colaborador: Employee
    calcularColaboradorUrl?: string | null
    /** Of "marzo 2025", the month before, where the server works that out too. */
    liquidacionAnterior?: { mes: string; url: string }
    /** The contract is over, and the account isn't closed: where that is done, for those who may. */
    cuentaAbierta?: { url: string | null } | false
  }

export default function EmployeeShow(props: EmployeeShowProps) {
  const { colaborador, calcularColaboradorUrl = null, liquidacionAnterior, cuentaAbierta } = props
  // A right that isn't sent counts as refused here, whereas the registration page takes the pay
  // and pension rights as given.
  const { canEdit = false, canEditPrevisional = false, canEditSalario = false } = props
  const rights = { canEdit, canEditPrevisional, canEditSalario }
  // Somebody with an account but no file gets an empty object. `file.id` is then missing too, and
  // that is what brings up the notice that saving creates the file.
  const held = colaborador.ficha_empleado ?? {}
  // The account knows the first day of work before there is a file.
  const file: Partial<EmployeeFileRecord> = {
    ...held,
    fecha_ingreso: held.fecha_ingreso || colaborador.fecha_ingreso,
  }
  // The same object under a looser type, so that it can be read by whatever field names
  // `FILE_SECTIONS` lists.
  const stored = file as Record<string, string | number | boolean | null | undefined>
  // Seeded from `file` and not from `held`, so the form starts with the account's first day of
  // work where the file has none.
  const form = useWriteForm(() => editedFile(file), { of: colaborador.id, isEdit: true })
  const { fields, errors, change, send, busy } = form
  // Only half of the answer: a draft turns editing on as well, so setting this to false doesn't
  // end it while `form.draft` is there.
  const [isChosen, setChosen] = useState(false)
  // What an earlier visit left is there to be gone on with.
  const isEditing = isChosen || form.draft !== undefined
  // Serves both buttons of the side card. The one for the earlier month hands its own address to
  // `calculate`, and as they share `busy`, neither can be pressed while the other is running.
  const payroll = usePayroll(calcularColaboradorUrl)
  const name = fullName(colaborador)
  const { lists, gears } = useBankLists(props)
  const options = Object.fromEntries(
    FILE_SECTIONS.flatMap(section => section.fields).map(field => [field.name, optionsOf(field, lists)]),
  )
  // Holds only the sections that somebody, or a refused save, has opened or closed. A missing key
  // means no choice yet and differs from false: the section then follows the default worked out
  // below.
  const [opened, setOpened] = useState<Partial<Record<SectionKey, boolean>>>({})
  // One function for as long as the page lives, so the fields don't get a new `onChange` on each
  // draw. The outer arrow is needed because `useState` calls what it is given and keeps the
  // result, here the inner function.
  const [edit] = useState(() => (name: string, value: string | boolean) => change({ [name]: value }))

  const save = async () => {
    const outcome = await send('PUT', route('rrhh.colaboradores.update', colaborador.id), {
      queuedAs: { title: `Ficha de ${name}`, href: route('rrhh.colaboradores.show', colaborador.id) },
    })
    // Editing goes on after any outcome that `isDone` doesn't accept, so that what was typed stays
    // in the inputs.
    if (isDone(outcome)) setChosen(false)
    if (outcome.kind !== 'refused') return
    // Whatever is to be mended has to be in sight.
    const { errors } = outcome
    // Reads the errors of this outcome. Those from the form outside belong to the draw in which
    // `save` was called, before the answer came.
    const refused = FILE_SECTIONS.filter(({ fields }) => fields.some(({ name }) => name in errors))
    // The refused sections are spread last and win over an earlier choice: `uniformes: false`
    // becomes true if one of its fields was refused, and sections without errors stay as they
    // were.
    setOpened(now => ({ ...now, ...Object.fromEntries(refused.map(({ key }) => [key, true])) }))
  }
  // Drops the edits and asks the server for the person again, so the page shows the record as it
  // is now. Inertia's reload keeps the component's state, so folded sections and a calculated
  // payroll stay on screen.
  const cancel = () => {
    setChosen(false)
    form.reset()
    router.reload({ only: ['colaborador'] })
  }
  // Any one of the three rights brings up the button. Which fields can then be written is decided
  // for each of them by `mayWrite`.
  const mayEdit = canEdit || canEditPrevisional || canEditSalario
  // While editing, both buttons are off during a save, so the form can't be reset or sent a second
  // time before the answer is in.
  const actions: PageHeaderAction[] = isEditing
    ? [
        { label: 'Cancelar', icon: <X />, variant: 'outline', disabled: busy, onClick: cancel },
        {
          label: busy ? 'Guardando...' : 'Guardar',
          icon: <Save />,
          disabled: busy,
          onClick: () => void save(),
        },
      ]
    : mayEdit
      ? [{ label: 'Editar', icon: <Pencil />, onClick: () => setChosen(true) }]
      : []

  const { licencia_conducir_foto_frente: front, licencia_conducir_foto_reverso: reverse } = file
  // These three sections show things that aren't ordinary fields. Without this, one that held
  // nothing but studies would count as empty, carry the note "Sin datos" and start folded.
  const filled: Partial<Record<SectionKey, boolean>> = {
    uniformes: Boolean(front || reverse),
    estudios: Boolean(file.estudios?.length),
    documentos: Boolean(colaborador.documentos?.length),
  }
  // What follows the ordinary fields. Studies come with the file, but the documents hang on the
  // person, so they can be there even when there is no file. All three are for reading only, also
  // while editing.
  const more: Partial<Record<SectionKey, ReactNode>> = {
    uniformes: (front || reverse) && (
      <div className="col-span-full max-w-xs">
        <Gallery photos={[front, reverse]} name="Licencia" />
      </div>
    ),
    estudios: <Studies studies={file.estudios ?? []} />,
    documentos: <Documents documents={colaborador.documentos ?? []} />,
  }
  // The length of service is counted from the stored first day or, failing that, from the one in
  // the form. Only the first ten characters are used, so `2024-03-01T00:00:00` reaches `toDate` as
  // `2024-03-01`.
  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          subtitle={colaborador.cargo?.nombre_cargo}
          icon={<IdCard />}
          backHref={route('rrhh.colaboradores.index')}
          actions={actions}
        />
      }
    >
      <Head title={`${name} - RRHH`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <div className="flex min-w-0 flex-col gap-4">
          {form.draft && <DraftNotice {...form.draft} />}
          {cuentaAbierta && (
            <Alert tone="warning">
              Su contrato terminó el {formatDay(file.fecha_termino)}, y todavía puede entrar a Velora.{' '}
              {cuentaAbierta.url ? (
                <Link href={cuentaAbierta.url} className="font-medium underline">
                  Cerrar su cuenta
                </Link>
              ) : (
                'Pide a quien administra los usuarios que cierre su cuenta.'
              )}
            </Alert>
          )}
          {!file.id && <Alert tone="warning">Todavía no tiene ficha: al guardar se crea.</Alert>}
          {FILE_SECTIONS.map(({ key, title, icon: Icon, fields: own }) => {
            // Values are tested by truth, so a section holding only null, false or 0 counts as
            // empty, and a single filled text is enough to make it count as filled.
            const isEmpty = !filled[key] && !own.some(({ name }) => stored[name])
            // Nobody scrolls past screens of dashes.
            const isOpen = opened[key] ?? (isEditing || !isEmpty)
            // A choice is recorded only when it differs from what is shown. Otherwise a mere
            // report of the present state would pin the section, and an empty one would no longer
            // unfold by itself when editing starts.
            return (
              <FoldingSection
                key={key}
                open={isOpen}
                onOpenChange={next => next !== isOpen && setOpened(now => ({ ...now, [key]: next }))}
                aside={isEmpty && <span className="text-muted-foreground text-sm">Sin datos</span>}
                title={
                  <span className="flex items-center gap-2">
                    <Icon className="size-4 text-muted-foreground" aria-hidden /> {title}
                  </span>
                }
                className="grid gap-4 phone:grid-cols-2 xl:grid-cols-3"
              >
                {own
                  .filter(({ only }) => only !== 'new')
                  .map(field => {
                    // While editing, a field the user has no right to still shows its stored value
                    // and can't be changed; only the writable ones show what is in the form.
                    // Fields marked `new` were left out just above, as they belong to the
                    // registration.
                    const isWritten = isEditing && mayWrite(field.name, rights)
                    return (
                      <FileField
                        key={field.name}
                        {...field}
                        isEditing={isEditing}
                        editable={isWritten}
                        value={isWritten ? fields[field.name] : stored[field.name]}
                        options={options[field.name]}
                        gear={gears[field.name]}
                        error={errors[field.name]}
                        onChange={edit}
                      />
                    )
                  })}
                {more[key]}
              </FoldingSection>
            )
          })}
        </div>
        <div className="flex min-w-0 flex-col gap-4 max-lg:order-first">
          <Card>
            <div className="flex items-center gap-3 pb-4">
              <Avatar name={name} src={colaborador.foto_perfil_url} className="size-14 text-lg" />
              <div className="min-w-0">
                <p className="font-semibold">{name}</p>
                <p className="text-muted-foreground">{colaborador.cargo?.nombre_cargo ?? 'Sin cargo'}</p>
              </div>
            </div>
            <Facts
              facts={[
                ['RUT', colaborador.numero_documento],
                ['Correo', colaborador.email_corporativo],
                ['Teléfono', colaborador.telefono_corporativo],
                ['Ingreso', formatDay(file.fecha_ingreso, '-')],
                [
                  'Antigüedad',
                  seniority(toDate((file.fecha_ingreso || String(fields.fecha_ingreso ?? '')).slice(0, 10))),
                ],
              ]}
            />
            {calcularColaboradorUrl && (
              <Button
                variant="outline"
                className="mt-4 w-full"
                disabled={payroll.busy}
                onClick={() => void payroll.calculate()}
              >
                <Calculator /> {payroll.busy ? 'Calculando...' : 'Calcular liquidación'}
              </Button>
            )}
            {liquidacionAnterior && (
              <Button
                variant="ghost"
                className="mt-1 w-full text-primary-ink"
                disabled={payroll.busy}
                onClick={() => void payroll.calculate({}, liquidacionAnterior.url)}
              >
                Calcular la de {liquidacionAnterior.mes}
              </Button>
            )}
          </Card>
          {payroll.error && <Alert tone="error">{payroll.error}</Alert>}
          <PayrollResultView resultado={payroll.result} />
        </div>
      </div>
    </AppLayout>
  )
}

/**
 * The index can serve as the key because the entries are only read here and hold no state; a list
 * that could be edited would need a key of its own per study.
 */
function Studies({ studies }: { studies: EmployeeStudy[] }) {
  if (studies.length === 0) return <p className="text-muted-foreground">Sin estudios registrados</p>
  // Missing parts vanish together with their separators, first within the years and then in the
  // whole line. With 2018 and 2022 the years read "2018 - 2022"; without the second, just "2018".
  // The heading falls back from the title obtained to the level's label and then to "Estudio".
  return studies.map(({ nivel, institucion, titulo_obtenido, anio_inicio, anio_termino, estado }, index) => (
    <div key={index}>
      <p className="font-medium">{titulo_obtenido || choiceOf(STUDY_LEVELS, nivel)?.label || 'Estudio'}</p>
      <p className="text-muted-foreground">
        {[
          institucion,
          [anio_inicio, anio_termino].filter(Boolean).join(' - '),
          choiceOf(STUDY_STATES, estado)?.label,
        ]
          .filter(Boolean)
          .join(' · ')}
      </p>
    </div>
  ))
}

/**
 * Expiry is judged by comparing days as text, which works as long as both are written year first:
 * `2025-03-09` comes before `2025-03-10`, so on the tenth the first reads "venció". A document
 * that expires today still reads "vence". Without an expiry date the note is the type alone.
 */
function Documents({ documents }: { documents: (EmployeeDocument & { tipo?: string | null })[] }) {
  if (documents.length === 0) return <p className="text-muted-foreground">Sin documentos</p>
  return (
    <ul className="col-span-full flex flex-col gap-2">
      {documents.map(({ id, nombre_archivo, archivo, tipo, fecha_vencimiento }) => (
        <li key={id}>
          <FileCard
            name={nombre_archivo}
            stored={archivo}
            note={[
              tipo,
              fecha_vencimiento &&
                `${fecha_vencimiento.slice(0, 10) < today() ? 'venció' : 'vence'} el ${formatDay(fecha_vencimiento)}`,
            ]
              .filter(Boolean)
              .join(' · ')}
          />
        </li>
      ))}
    </ul>
  )
}
