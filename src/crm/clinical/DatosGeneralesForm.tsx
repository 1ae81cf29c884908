/*
 * Edits the general medical data of a patient and sends it with a single PUT. The record is turned
 * into form fields by fieldsOf, edited through the change function of useWriteForm, and reshaped
 * by sentFields on its way out. TextsField and MedicationFields hold no field values of their own:
 * they get their part of the fields and hand back a whole new value, so the form is the one owner
 * of the data. Both leaving and a recorded save end in onCancel.
 */
import { Plus, X } from 'lucide-react'
import type { Patient } from '@/crm/clinical/patient'
import type { HistoriaClinica, Medicamento } from '@/crm/model/clinical'
import { useLineKeys } from '@/lib/useLineKeys'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { ListError } from '@/shell/forms/ListError'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type DatosGeneralesFormProps = {
  historiaClinica: HistoriaClinica
  contacto: Patient
  tiposSangre: string[]
  onCancel: () => void
}

/**
 * The fields that are plain text in the record and in the form. As a const tuple it also gives the
 * types their names, so a field added here is filled by fieldsOf and accepted by the text helper
 * at once.
 */
const TEXTS = [
  'tipo_sangre',
  'sexo_biologico',
  'antecedentes_personales',
  'antecedentes_familiares',
  'contacto_emergencia_nombre',
  'contacto_emergencia_relacion',
  'contacto_emergencia_telefono',
] as const

/** Short texts, and the one that is being typed: it counts without being added first. */
type Texts = { listed: string[]; typed: string }

/**
 * Starts with nothing typed; a null or missing list becomes an empty one.
 */
const textsOf = (listed?: string[] | null): Texts => ({ listed: listed ?? [], typed: '' })

/**
 * The list with the pending text joined to it. With 'Polen' listed and ' Penicilina ' typed it
 * gives 'Polen' and 'Penicilina'; with 'Polen' typed again the list comes back unchanged. The add
 * button and the sending both go through here, so they follow the same rule.
 */
const allOf = ({ listed, typed }: Texts) => {
  // Trimmed before the comparison, so that spaces around a text neither create a second copy nor
  // count as an entry by themselves.
  const text = typed.trim()
  // The match is exact and respects case: 'polen' is added beside 'Polen'. Keeping the list free
  // of repeats matters because TextsField uses the text itself as the React key and removes by it.
  return text && !listed.includes(text) ? [...listed, text] : listed
}

/**
 * Inputs need strings, so null and missing values become '' and numbers become their text: a
 * weight of 70.5 turns into '70.5' and null into '', while 0 stays '0'. Of each medication only
 * the three editable properties are copied.
 */
const fieldsOf = (record: HistoriaClinica) => ({
  ...(Object.fromEntries(TEXTS.map(name => [name, record[name] ?? ''])) as Record<
    (typeof TEXTS)[number],
    string
  >),
  peso_kg: String(record.peso_kg ?? ''),
  altura_cm: String(record.altura_cm ?? ''),
  alergias: textsOf(record.alergias),
  enfermedades_cronicas: textsOf(record.enfermedades_cronicas),
  medicamentos_actuales: (record.medicamentos_actuales ?? []).map(({ nombre, dosis, frecuencia }) => ({
    nombre,
    dosis: dosis ?? '',
    frecuencia: frecuencia ?? '',
  })),
})

/**
 * Turns the fields into what is sent: each pair of listed and typed becomes one flat list, so a
 * text that was typed but never added is still saved. Medication rows with all three inputs empty
 * are dropped, while a row with only a dose is kept and goes to the server. Weight and height
 * leave as strings.
 */
const sentFields = (fields: ReturnType<typeof fieldsOf>) => ({
  ...fields,
  alergias: allOf(fields.alergias),
  enfermedades_cronicas: allOf(fields.enfermedades_cronicas),
  medicamentos_actuales: fields.medicamentos_actuales.filter(
    ({ nombre, dosis, frecuencia }) => nombre || dosis || frecuencia,
  ),
})

/**
 * The stored value stays in lower case and only the label gets a capital, as in 'femenino' shown
 * as 'Femenino'.
 */
const SEXES = ['femenino', 'masculino', 'intersexual'].map(value => ({
  value,
  label: value.charAt(0).toUpperCase() + value.slice(1),
}))

export function DatosGeneralesForm(props: DatosGeneralesFormProps) {
  const { historiaClinica, contacto, tiposSangre, onCancel } = props
  const form = useWriteForm(() => fieldsOf(historiaClinica), { isEdit: true })
  const { fields, errors, change, send, busy } = form
  // Binds an input to the field of the same name: spread into a control, it supplies the current
  // value and the handler that writes it back. It fits only fields whose value is a string, hence
  // the narrow type of the name.
  const text = (name: (typeof TEXTS)[number] | 'peso_kg' | 'altura_cm') => ({
    value: fields[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })

  // The record is addressed by the id of the contact, not by one of the history. The form closes
  // only when the outcome is 'recorded'; after any other outcome it stays open with what was
  // typed.
  const submit = async () => {
    const address = route('crm.historia-clinica.datos.update', contacto.id)
    // sentFields goes along as a function, so the typed and listed parts stay separate in the
    // form's own fields.
    const outcome = await send('PUT', address, { data: sentFields })
    if (outcome.kind === 'recorded') onCancel()
  }
  return (
    <form
      className="flex max-w-3xl flex-col gap-4"
      onSubmit={event => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault()
        void submit()
      }}
    >
      {form.draft && <DraftNotice {...form.draft} />}
      <Card title="Información Médica Básica" className="grid grid-cols-2 gap-4 phone:grid-cols-4">
        <Field label="Tipo de Sangre" error={errors.tipo_sangre}>
          <NativeSelect
            placeholder="No registrado"
            options={tiposSangre.map(group => ({ value: group, label: group }))}
            {...text('tipo_sangre')}
          />
        </Field>
        <Field label="Sexo Biológico" error={errors.sexo_biologico}>
          <NativeSelect placeholder="No registrado" options={SEXES} {...text('sexo_biologico')} />
        </Field>
        <Field label="Peso (kg)" error={errors.peso_kg}>
          <AmountInput value={fields.peso_kg} onValueChange={peso_kg => change({ peso_kg })} />
        </Field>
        <Field label="Altura (cm)" error={errors.altura_cm}>
          <AmountInput value={fields.altura_cm} onValueChange={altura_cm => change({ altura_cm })} />
        </Field>
      </Card>
      <Card title="Alergias y Medicamentos" className="flex flex-col gap-4">
        <TextsField
          label="Alergias"
          placeholder="Ej: Penicilina"
          texts={fields.alergias}
          onChange={alergias => change({ alergias })}
          error={errors.alergias}
        />
        <TextsField
          label="Enfermedades Crónicas"
          placeholder="Ej: Diabetes tipo 2"
          texts={fields.enfermedades_cronicas}
          onChange={enfermedades_cronicas => change({ enfermedades_cronicas })}
          error={errors.enfermedades_cronicas}
        />
        <MedicationFields
          rows={fields.medicamentos_actuales}
          onChange={medicamentos_actuales => change({ medicamentos_actuales })}
          errors={errors}
        />
      </Card>
      <Card title="Antecedentes" className="grid gap-4 phone:grid-cols-2">
        <Field label="Antecedentes Personales" error={errors.antecedentes_personales}>
          <Textarea rows={5} {...text('antecedentes_personales')} />
        </Field>
        <Field label="Antecedentes Familiares" error={errors.antecedentes_familiares}>
          <Textarea rows={5} {...text('antecedentes_familiares')} />
        </Field>
      </Card>
      <Card title="Contacto de Emergencia" className="grid gap-4 phone:grid-cols-3">
        <Field label="Nombre" error={errors.contacto_emergencia_nombre}>
          <Input {...text('contacto_emergencia_nombre')} />
        </Field>
        <Field label="Relación" error={errors.contacto_emergencia_relacion}>
          <Input placeholder="Ej: Hermana" {...text('contacto_emergencia_relacion')} />
        </Field>
        <Field label="Teléfono" error={errors.contacto_emergencia_telefono}>
          <Input type="tel" {...text('contacto_emergencia_telefono')} />
        </Field>
      </Card>
      <div className="flex justify-end gap-2 max-phone:flex-col-reverse">
        <Button variant="outline" disabled={busy} onClick={onCancel}>
          Cancelar
        </Button>
        <SubmitButton busy={busy}>Guardar Datos</SubmitButton>
      </div>
    </form>
  )
}

type TextsFieldProps = {
  label: string
  placeholder: string
  /**
   * Controlled by the parent, the unfinished text included, which is how sentFields can still find
   * it when the form is saved.
   */
  texts: Texts
  onChange: (texts: Texts) => void
  error?: string
}

/** Each text has a way to take it out again. */
function TextsField({ label, placeholder, texts, onChange, error }: TextsFieldProps) {
  const { listed, typed } = texts
  // The typed text is cleared in every case, also when it was blank or already listed and the list
  // stays the same.
  const add = () => onChange({ listed: allOf(texts), typed: '' })
  return (
    <Field label={label} error={error}>
      {listed.length > 0 && (
        <ul className="flex flex-wrap gap-1.5">
          {listed.map(text => (
            <li
              key={text}
              className="inline-flex items-center gap-1 rounded-sm bg-muted py-0.5 pr-0.5 pl-2 font-medium"
            >
              {text}
              <button
                type="button"
                aria-label={`Quitar ${text}`}
                className="rounded-sm p-1 text-muted-foreground hover:text-foreground max-phone:p-3"
                onClick={() => onChange({ listed: listed.filter(other => other !== text), typed })}
              >
                <X className="size-3.5" />
              </button>
            </li>
          ))}
        </ul>
      )}
      <div className="flex gap-1.5">
        <Input
          placeholder={placeholder}
          value={typed}
          onChange={event => onChange({ listed, typed: event.target.value })}
          onKeyDown={event => {
            // Enter adds the text to the list. The default has to be stopped, because Enter in a
            // text input would otherwise submit the whole form.
            if (event.key !== 'Enter') return
            event.preventDefault()
            add()
          }}
        />
        <Button variant="outline" size="icon" aria-label={`Agregar a ${label}`} onClick={add}>
          <Plus />
        </Button>
      </div>
    </Field>
  )
}

/**
 * The same keys as a medication, but with each value a string, since inputs cannot hold null.
 */
type Row = Record<keyof Medicamento, string>
type MedicationFieldsProps = {
  rows: Row[]
  onChange: (rows: Row[]) => void
  /**
   * Keyed by path, with the row number in the middle: 'medicamentos_actuales.0.dosis' belongs to
   * the dose of the first row.
   */
  errors: Record<string, string | undefined>
}

function MedicationFields({ rows, onChange, errors }: MedicationFieldsProps) {
  // Rows have no id, and two may be equal while they are still blank, so their React keys come
  // from this hook instead of their contents.
  const keys = useLineKeys(rows)
  // Draws one input of one row. An edit copies the array and the row with only the named property
  // changed; the rows that came in are never altered in place. The index must be that of an
  // existing row, which holds because it is called only from the map over rows.
  const input = (index: number, name: keyof Row, label: string, placeholder: string) => (
    <Field label={label} error={errors[`medicamentos_actuales.${index}.${name}`]}>
      <Input
        placeholder={placeholder}
        value={rows[index]![name]}
        onChange={event => onChange(rows.with(index, { ...rows[index]!, [name]: event.target.value }))}
      />
    </Field>
  )
  return (
    <section className="flex flex-col gap-2">
      <h4 className="font-medium text-muted-foreground text-sm">Medicamentos Actuales</h4>
      <ListError errors={errors} list="medicamentos_actuales" />
      {rows.map((row, index) => (
        <div
          key={keys[index]}
          className="grid grid-cols-[minmax(0,1fr)_auto] items-end gap-2 rounded-md border border-border p-2.5"
        >
          <div className="grid gap-2 phone:grid-cols-3">
            {input(index, 'nombre', 'Nombre', 'Ej: Losartán')}
            {input(index, 'dosis', 'Dosis', 'Ej: 50 mg')}
            {input(index, 'frecuencia', 'Frecuencia', 'Ej: cada 24 horas')}
          </div>
          <Button
            variant="ghost"
            size="icon"
            aria-label={`Quitar ${row.nombre || 'medicamento'}`}
            onClick={() => onChange(rows.toSpliced(index, 1))}
          >
            <X />
          </Button>
        </div>
      ))}
      <Button
        variant="outline"
        size="small"
        className="self-start"
        onClick={() => onChange([...rows, { nombre: '', dosis: '', frecuencia: '' }])}
      >
        <Plus /> Agregar Medicamento
      </Button>
    </section>
  )
}
