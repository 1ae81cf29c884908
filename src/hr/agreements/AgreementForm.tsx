/*
 * Creates or edits a benefit agreement, with its conditions, a picture and a document. fieldsOf
 * makes the starting values, useWriteForm holds them together with errors, draft and busy state,
 * and each control sends back just its own field through `change`. Whether `convenio` is present
 * settles the rest: the titles, the button text, and whether submitting sends a PUT to that record
 * or a POST for a new one. Conditions is a controlled list without state for its texts: it hands a
 * whole new array up on every edit.
 */
import { Head } from '@inertiajs/react'
import { Gift, Plus, Trash2 } from 'lucide-react'
import { AGREEMENT_CATEGORIES, type BenefitAgreementRecord } from '@/hr/model/agreements'
import { useLineKeys } from '@/lib/useLineKeys'
import { AppLayout } from '@/shell/AppLayout'
import { FilesField } from '@/shell/files/FilesField'
import { PhotoField } from '@/shell/files/PhotoField'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/**
 * Both are optional: no `convenio` means a new agreement, and no categories leave the select with
 * its placeholder alone. A category without an entry in AGREEMENT_CATEGORIES is shown by its raw
 * value.
 */
type AgreementFormProps = { convenio?: BenefitAgreementRecord; categorias?: string[] }

/**
 * The discount is kept as text for its input: 15 becomes '15', a missing one becomes '', and 0
 * stays '0' because `??` doesn't replace it. Picture and document begin as null even when the
 * record has them, since these fields hold only a newly picked File. The stored picture is passed
 * to its field separately, and a stored document merely changes the label. The conditions are the
 * record's own array, not a copy, so they must never be changed in place.
 */
const fieldsOf = (agreement?: BenefitAgreementRecord) => ({
  titulo: agreement?.titulo ?? '',
  empresa_convenio: agreement?.empresa_convenio ?? '',
  categoria: agreement?.categoria ?? '',
  beneficio: agreement?.beneficio ?? '',
  descripcion: agreement?.descripcion ?? '',
  descuento_porcentaje: String(agreement?.descuento_porcentaje ?? ''),
  codigo_descuento: agreement?.codigo_descuento ?? '',
  url_convenio: agreement?.url_convenio ?? '',
  fecha_termino: agreement?.fecha_termino ?? '',
  telefono: agreement?.telefono ?? '',
  email: agreement?.email ?? '',
  condiciones: agreement?.condiciones ?? [],
  imagen_url: null as File | null,
  documento: null as File | null,
})

export function AgreementForm({ convenio, categorias = [] }: AgreementFormProps) {
  // The starting values are given as a function, so the form hook decides when to build them.
  const form = useWriteForm(() => fieldsOf(convenio), { isEdit: convenio !== undefined })
  // `draft` and `waiting` aren't used here; they go on to the FormCard as they are.
  const { fields, errors, change, send, busy, draft, waiting } = form
  // Where both the back action in the header and the cancel link lead.
  const list = route('rrhh.convenios.index')
  const title = convenio ? 'Editar Convenio' : 'Nuevo Convenio'
  // Takes no fields as arguments: `send` belongs to the form and knows them. The id is read only
  // in the branch where a record exists, so a new agreement never asks for one.
  const submit = () =>
    convenio
      ? send('PUT', route('rrhh.convenios.update', convenio.id))
      : send('POST', route('rrhh.convenios.store'))
  return (
    <AppLayout
      header={
        <PageHeader title={title} subtitle={convenio?.titulo} icon={<Gift />} actions={[backAction(list)]} />
      }
    >
      <Head title={`${title} - RRHH`} />
      <FormCard
        waiting={waiting}
        title="Información del Convenio"
        draft={draft}
        onSubmit={() => void submit()}
        footer={
          <SubmitBar cancelHref={list} submitText={convenio ? 'Actualizar' : 'Crear Convenio'} busy={busy} />
        }
      >
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Título" required error={errors.titulo} className="phone:col-span-2">
            <Input value={fields.titulo} onChange={event => change({ titulo: event.target.value })} />
          </Field>
          <Field label="Empresa" required error={errors.empresa_convenio}>
            <Input
              value={fields.empresa_convenio}
              onChange={event => change({ empresa_convenio: event.target.value })}
            />
          </Field>
          <Field label="Categoría" required error={errors.categoria}>
            <NativeSelect
              value={fields.categoria}
              onChange={event => change({ categoria: event.target.value })}
              placeholder="Seleccionar categoría"
              options={categorias.map(value => ({ value, label: AGREEMENT_CATEGORIES[value] ?? value }))}
            />
          </Field>
          <Field label="Beneficio" error={errors.beneficio} className="phone:col-span-2">
            <Textarea
              rows={2}
              value={fields.beneficio}
              onChange={event => change({ beneficio: event.target.value })}
            />
          </Field>
          <Field label="Descripción" error={errors.descripcion} className="phone:col-span-2">
            <Textarea
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
          <Field label="Descuento (%)" error={errors.descuento_porcentaje}>
            <AmountInput
              value={fields.descuento_porcentaje}
              onValueChange={descuento_porcentaje => change({ descuento_porcentaje })}
            />
          </Field>
          <Field label="Código de descuento" error={errors.codigo_descuento}>
            <Input
              value={fields.codigo_descuento}
              onChange={event => change({ codigo_descuento: event.target.value })}
            />
          </Field>
          <Field label="Sitio web" error={errors.url_convenio}>
            <Input
              type="url"
              placeholder="https://"
              value={fields.url_convenio}
              onChange={event => change({ url_convenio: event.target.value })}
            />
          </Field>
          <Field label="Vigente hasta" error={errors.fecha_termino}>
            <Input
              type="date"
              value={fields.fecha_termino}
              onChange={event => change({ fecha_termino: event.target.value })}
            />
          </Field>
          <Field label="Teléfono" error={errors.telefono}>
            <Input
              type="tel"
              value={fields.telefono}
              onChange={event => change({ telefono: event.target.value })}
            />
          </Field>
          <Field label="Correo" error={errors.email}>
            <Input
              type="email"
              value={fields.email}
              onChange={event => change({ email: event.target.value })}
            />
          </Field>
        </div>
        <Conditions
          rows={fields.condiciones}
          error={errors.condiciones}
          onChange={condiciones => change({ condiciones })}
        />
        <PhotoField
          label="Imagen"
          value={fields.imagen_url}
          stored={convenio?.imagen_url}
          maxMB={10}
          error={errors.imagen_url}
          onChange={imagen_url => change({ imagen_url })}
        />
        <FilesField
          label={convenio?.documento ? 'Reemplazar documento' : 'Documento'}
          accept=".pdf,.jpg,.jpeg,.png,.webp"
          maxMB={10}
          most={1}
          files={fields.documento ? [fields.documento] : []}
          error={errors.documento}
          onChange={([documento = null]) => change({ documento })}
        />
      </FormCard>
    </AppLayout>
  )
}

/**
 * `onChange` receives the complete list after the edit, not the row that changed.
 */
type ConditionsProps = { rows: string[]; error?: string; onChange: (rows: string[]) => void }

/**
 * Edits the conditions as one input per row. Each action builds a new array: `with` replaces one
 * row, `toSpliced` drops one, and the spread adds an empty one at the end. From ['a', 'b', 'c'],
 * removing the second gives ['a', 'c'] and leaves the old array untouched, which matters as it may
 * still be the record's own. Blank rows aren't filtered out here, so an added row that is never
 * filled stays in the list.
 */
function Conditions({ rows, error, onChange }: ConditionsProps) {
  // The rows are bare strings without an id, and two may be equal, such as two blank ones, so the
  // text can't be the key. The index wouldn't do either: after a removal in the middle, the
  // following rows would take over the inputs, and the focus, of their predecessors.
  const keys = useLineKeys(rows)
  return (
    <Field label="Condiciones" error={error} hint="Lo que hay que mostrar o hacer para usar el beneficio.">
      {rows.map((row, index) => (
        <span key={keys[index]} className="flex gap-1">
          <Input
            value={row}
            aria-label={`Condición ${index + 1}`}
            onChange={event => onChange(rows.with(index, event.target.value))}
          />
          <Button
            variant="ghost"
            size="icon"
            aria-label={`Quitar la condición ${index + 1}`}
            onClick={() => onChange(rows.toSpliced(index, 1))}
          >
            <Trash2 />
          </Button>
        </span>
      ))}
      <Button variant="outline" size="small" className="self-start" onClick={() => onChange([...rows, ''])}>
        <Plus /> Agregar condición
      </Button>
    </Field>
  )
}
