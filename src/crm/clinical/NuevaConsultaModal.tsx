/*
 * Creates a consultation or edits an existing one, in a dialog with one tab for the visit and one
 * for the vital signs. Whether consulta is given decides the starting values, the wording, and the
 * request that is sent. Only the chosen tab is mounted, but the values of both live in
 * useWriteForm, so switching loses nothing and a save covers the two sides together. If the server
 * refuses the data, submit picks the tab where the complaints can be seen.
 */
import { useState } from 'react'
import type { Patient } from '@/crm/clinical/patient'
import { type ConsultaClinica, VITAL_SIGNS, type VitalSign } from '@/crm/model/clinical'
import { today } from '@/lib/format'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { TabList } from '@/ui/Tabs'

type NuevaConsultaModalProps = {
  open: boolean
  onClose: () => void
  contacto: Patient
  /** None for a new one. */
  consulta?: ConsultaClinica
}

const STATES = [
  { value: 'programada', label: 'Programada' },
  { value: 'completada', label: 'Completada' },
  { value: 'cancelada', label: 'Cancelada' },
]
/**
 * The cast gives back the key names that Object.entries widens to string, so they can index
 * signos_vitales and its fields.
 */
const VITALS = Object.entries(VITAL_SIGNS) as [keyof typeof VITAL_SIGNS, VitalSign][]

/**
 * Starting values for either case: those of the record, or today's date and the state 'completada'
 * for a new one. The date is cut to its first ten characters, since a date input takes only year,
 * month and day and not a time. Each vital sign gets an entry, '' if it was not measured, so that
 * its input is controlled from the start.
 */
const fieldsOf = (consulta?: ConsultaClinica) => ({
  fecha_consulta: consulta?.fecha_consulta.slice(0, 10) ?? today(),
  especialidad: consulta?.especialidad ?? '',
  medico_nombre: consulta?.medico_nombre ?? '',
  estado: consulta?.estado ?? 'completada',
  motivo_consulta: consulta?.motivo_consulta ?? '',
  diagnostico: consulta?.diagnostico ?? '',
  indicaciones: consulta?.indicaciones ?? '',
  signos_vitales: Object.fromEntries(
    VITALS.map(([name]) => [name, consulta?.signos_vitales?.[name] ?? '']),
  ) as Record<keyof typeof VITAL_SIGNS, string>,
})

export function NuevaConsultaModal({ open, onClose, contacto, consulta }: NuevaConsultaModalProps) {
  const form = useWriteForm(() => fieldsOf(consulta), { of: consulta?.id, isEdit: consulta !== undefined })
  const { fields, errors, change, send, busy } = form
  const [tab, setTab] = useState('consulta')
  // Joins a control to the field of the same name. The vital signs are excluded because they form
  // a nested object; their inputs write a copy of that object with one entry replaced, so the
  // other readings survive.
  const text = (name: Exclude<keyof typeof fields, 'signos_vitales'>) => ({
    value: fields[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })
  // An update is addressed by the id of the consultation, a new one by the id of the contact it
  // will belong to. The dialog closes only once the outcome is 'recorded'.
  const submit = async () => {
    const outcome = consulta
      ? await send('PUT', route('crm.historia-clinica.consultas.update', consulta.id))
      : await send('POST', route('crm.historia-clinica.consultas.store', contacto.id))
    if (outcome.kind === 'recorded') return onClose()
    // The complaint may stand on the other side.
    if (outcome.kind === 'refused') {
      const refused = Object.keys(outcome.errors)
      // True only if each complaint concerns a vital sign. The length is tested first because
      // every() is true for an empty list, which would open the vital signs without cause. With
      // complaints on both sides, say 'motivo_consulta' and one under 'signos_vitales', the result
      // is false.
      const isVital = refused.length > 0 && refused.every(name => name.startsWith('signos_vitales'))
      // The first tab therefore wins in mixed cases; the complaints about vital signs show once
      // the user changes over.
      setTab(isVital ? 'signos' : 'consulta')
    }
  }
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={consulta ? 'Editar Consulta' : 'Nueva Consulta'}
      description="Registra la atención y los signos vitales"
      submitText={consulta ? 'Actualizar' : 'Guardar Consulta'}
      busy={busy}
      onSubmit={submit}
    >
      <TabList
        value={tab}
        onChange={setTab}
        className="border-border border-b"
        items={[
          { value: 'consulta', label: 'Consulta' },
          { value: 'signos', label: 'Signos Vitales' },
        ]}
      />
      {tab === 'consulta' ? (
        <>
          <div className="grid grid-cols-2 gap-4">
            <Field label="Fecha" required error={errors.fecha_consulta}>
              <Input type="date" required {...text('fecha_consulta')} />
            </Field>
            <Field label="Estado" error={errors.estado}>
              <NativeSelect options={STATES} {...text('estado')} />
            </Field>
            <Field label="Especialidad" error={errors.especialidad}>
              <Input placeholder="Ej: Medicina General" {...text('especialidad')} />
            </Field>
            <Field label="Médico" error={errors.medico_nombre}>
              <Input placeholder="Nombre del profesional" {...text('medico_nombre')} />
            </Field>
          </div>
          <Field label="Motivo de la Consulta" required error={errors.motivo_consulta}>
            <Textarea rows={2} required {...text('motivo_consulta')} />
          </Field>
          <Field label="Diagnóstico" error={errors.diagnostico}>
            <Textarea {...text('diagnostico')} />
          </Field>
          <Field label="Indicaciones" error={errors.indicaciones}>
            <Textarea placeholder="Tratamiento, receta, próximo control..." {...text('indicaciones')} />
          </Field>
        </>
      ) : (
        <div className="grid grid-cols-2 gap-4">
          {VITALS.map(([name, { label, unit, example }]) => (
            <Field
              key={name}
              label={`${label} (${unit})`}
              error={(errors as Record<string, string | undefined>)[`signos_vitales.${name}`]}
            >
              <Input
                inputMode={name === 'presion_arterial' ? undefined : 'decimal'}
                placeholder={example}
                value={fields.signos_vitales[name]}
                onChange={({ target }) =>
                  change(now => ({ signos_vitales: { ...now.signos_vitales, [name]: target.value } }))
                }
              />
            </Field>
          ))}
        </div>
      )}
    </FormDialog>
  )
}
