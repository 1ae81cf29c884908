/*
 * Takes the forms of a patient's record: general data, consultations and notes. Each handler finds
 * the contact or the row first, validates what was sent, writes it and returns to the patient's
 * page. Consultations and notes use one set of rules for creating and editing, and an edit also
 * hands over the stored row. Adding, editing and removing each need a permission of their own.
 */
import { type ConsultaClinica, VITAL_SIGNS, type VitalSign } from '@/crm/model/clinical'
import { redirect } from '../../core/replies'
import { del, post, put } from '../../core/routes'
import {
  date,
  flag,
  list,
  max,
  min,
  number,
  oneOf,
  optional,
  type Rule,
  required,
  validate,
} from '../../core/validation'
import { MAY } from '../permissions'
import { contacts } from '../records'
import { BLOOD_GROUPS, clinicalNotes, clinicalRecords, consultations, NOTE_KINDS } from './records'

/**
 * Leads to the page in page.ts, which reads everything anew and so shows the change.
 */
const toRecord = (contacto: number) => redirect('crm.historia-clinica.show', { contacto })

/**
 * Reads a list of short texts, trimmed and without blanks: [' Látex ', ''] becomes ['Látex'].
 * Where the list rule gives nothing, this gives nothing either. The check returns false when every
 * text fits and the message when one is too long.
 */
const texts = (most: number): Rule<string[]> => ({
  read: sent =>
    list
      .read?.(sent)
      ?.map(text => String(text).trim())
      .filter(Boolean),
  check: value =>
    (value as string[]).some(text => text.length > most) && `Cada texto admite ${most} caracteres.`,
})

/**
 * Like the rule above, its check gives false for a good value and a message for a bad one.
 */
const vitalSign = ({ label, least, most }: VitalSign): Rule => ({
  check: value => {
    // A sign without both limits is read as a pair, like blood pressure: '120/80' and '148 / 94'
    // pass, '120' alone doesn't.
    if (least === undefined || most === undefined)
      return !/^\d{2,3}\s*\/\s*\d{2,3}$/.test(String(value)) && `${label}: escribe, por ejemplo, 120/80.`
    // Accepts a decimal comma: '36,5' is compared as 36.5. Only the comparison uses the number.
    const figure = Number(String(value).replace(',', '.'))
    // Asks whether the figure is inside the limits and negates that, so text that isn't a number
    // fails too; asking whether it is outside would let NaN through.
    return !(figure >= least && figure <= most) && `${label}: debe estar entre ${least} y ${most}.`
  },
})

/**
 * Without a record it reads a new consultation; with one, an edit of it.
 */
function sentConsultation(record?: ConsultaClinica) {
  const vital = (name: keyof typeof VITAL_SIGNS) => [optional, vitalSign(VITAL_SIGNS[name])] as const
  // The dotted names arrive together as signos_vitales, taken apart here to be cleaned before
  // saving.
  const { signos_vitales, ...sent } = validate(
    {
      fecha_consulta: [required, date],
      especialidad: [optional, max(100)],
      estado: [required, oneOf('programada', 'completada', 'cancelada')],
      motivo_consulta: [required, max(1000)],
      diagnostico: [optional, max(5000)],
      indicaciones: [optional, max(5000)],
      medico_nombre: [optional, max(150)],
      'signos_vitales.presion_arterial': vital('presion_arterial'),
      'signos_vitales.frecuencia_cardiaca': vital('frecuencia_cardiaca'),
      'signos_vitales.temperatura': vital('temperatura'),
      'signos_vitales.saturacion': vital('saturacion'),
      'signos_vitales.peso_kg': vital('peso_kg'),
      'signos_vitales.altura_cm': vital('altura_cm'),
    },
    { record, labels: { fecha_consulta: 'fecha', motivo_consulta: 'motivo', medico_nombre: 'médico' } },
  )
  // Keeps just the readings that were filled in: a pressure of '148/94' with an empty temperature
  // stores the pressure alone. With none at all the result is {}.
  const taken = Object.entries(signos_vitales ?? {}).filter(([, value]) => value)
  return { ...sent, signos_vitales: Object.fromEntries(taken) }
}

/**
 * Both flags are required, so a note can't be saved without saying whether it is important and
 * whether the patient may see it.
 */
const sentNote = (record?: { id: number }) =>
  validate(
    {
      titulo: [required, max(200)],
      contenido: [required, max(10_000)],
      tipo: [required, oneOf(...(Object.keys(NOTE_KINDS) as (keyof typeof NOTE_KINDS)[]))],
      importante: [required, flag],
      visible_paciente: [required, flag],
    },
    { record, labels: { titulo: 'título' } },
  )

export default [
  put(
    'crm.historia-clinica.datos.update',
    { path: '/crm/historia-clinica/{contacto}/datos', permission: MAY.editPatients },
    ({ params }) => {
      // Must come before the next step, which would otherwise create clinical data for a contact
      // that doesn't exist.
      const { id: crm_contacto_id } = contacts.findOrFail(params.contacto)
      // From the first data on, so that two people who fill them in at once read of each other.
      const known = clinicalRecords.first({ crm_contacto_id }) ?? clinicalRecords.create({ crm_contacto_id })
      // Gets the stored row to compare with, so that a list which changed after the page was made
      // is refused, not overwritten. Each medicine needs a name, while dose and frequency may be
      // missing.
      const sent = validate(
        {
          tipo_sangre: [optional, oneOf(...BLOOD_GROUPS)],
          peso_kg: [optional, number, min(0.2), max(500)],
          altura_cm: [optional, number, min(20), max(260)],
          sexo_biologico: [optional, oneOf('femenino', 'masculino', 'intersexual')],
          alergias: [optional, texts(100)],
          enfermedades_cronicas: [optional, texts(100)],
          'medicamentos_actuales.*.nombre': [required, max(150)],
          'medicamentos_actuales.*.dosis': [optional, max(100)],
          'medicamentos_actuales.*.frecuencia': [optional, max(100)],
          antecedentes_personales: [optional, max(10_000)],
          antecedentes_familiares: [optional, max(10_000)],
          contacto_emergencia_nombre: [optional, max(150)],
          contacto_emergencia_relacion: [optional, max(100)],
          contacto_emergencia_telefono: [optional, max(30)],
        },
        { record: known, labels: { peso_kg: 'peso', altura_cm: 'altura' } },
      )
      // When no medicine is sent there is no such key, and the empty list stands for that: taking
      // away the last one really clears them.
      const values = { ...sent, medicamentos_actuales: sent.medicamentos_actuales ?? [] }
      clinicalRecords.update(known.id, values)
      return toRecord(crm_contacto_id).with({ success: 'Datos médicos actualizados.' })
    },
  ),

  post(
    'crm.historia-clinica.consultas.store',
    { path: '/crm/historia-clinica/{contacto}/consultas', permission: MAY.createPatients },
    ({ params }) => {
      const { id: crm_contacto_id } = contacts.findOrFail(params.contacto)
      // The patient is set after the sent fields, so it comes from the address and not from the
      // form.
      consultations.create({ ...sentConsultation(), crm_contacto_id })
      return toRecord(crm_contacto_id).with({ success: 'Consulta registrada.' })
    },
  ),
  put(
    'crm.historia-clinica.consultas.update',
    { path: '/crm/historia-clinica/consultas/{consulta}', permission: MAY.editPatients },
    ({ params }) => {
      // The address names just the consultation; its row tells whose page to return to.
      const consultation = consultations.findOrFail(params.consulta)
      const { id, crm_contacto_id } = consultation
      consultations.update(id, sentConsultation(consultation))
      return toRecord(crm_contacto_id).with({ success: 'Consulta actualizada.' })
    },
  ),

  post(
    'crm.historia-clinica.notas.store',
    { path: '/crm/historia-clinica/{contacto}/notas', permission: MAY.createPatients },
    ({ params, user }) => {
      const { id: crm_contacto_id } = contacts.findOrFail(params.contacto)
      // The author is whoever is signed in, not a field of the form.
      clinicalNotes.create({ ...sentNote(), crm_contacto_id, creador_id: user.id })
      return toRecord(crm_contacto_id).with({ success: 'Nota guardada.' })
    },
  ),
  put(
    'crm.historia-clinica.notas.update',
    { path: '/crm/historia-clinica/notas/{nota}', permission: MAY.editPatients },
    ({ params }) => {
      const note = clinicalNotes.findOrFail(params.nota)
      const { id, crm_contacto_id } = note
      // The author isn't among the form's fields, so a note keeps its first one when somebody else
      // edits it.
      clinicalNotes.update(id, sentNote(note))
      return toRecord(crm_contacto_id).with({ success: 'Nota actualizada.' })
    },
  ),
  del(
    'crm.historia-clinica.notas.destroy',
    { path: '/crm/historia-clinica/notas/{nota}', permission: MAY.removePatients },
    ({ params }) => {
      // The patient is read before the note goes, as the redirect needs it.
      const { id, crm_contacto_id } = clinicalNotes.findOrFail(params.nota)
      clinicalNotes.remove(id)
      return toRecord(crm_contacto_id).with({ success: 'Nota eliminada.' })
    },
  ),
]
