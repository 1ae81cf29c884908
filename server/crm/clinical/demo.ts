/*
 * Gives one sample patient a clinical history: general data, three consultations, two notes and
 * two documents. PATIENT ties each row to the same contact, and dates are offsets from today, so
 * the history keeps its shape whenever it is loaded. The PDFs are generated and put in private
 * storage, so that the download address has something to send.
 */
import { inDays } from '../../core/clock'
import { dayIn } from '../../core/days'
import { grant } from '../../core/demo'
import { pdf } from '../../core/documents'
import { storePrivateBytes } from '../../core/storage'
import { MAY } from '../permissions'
import { clinicalFiles, clinicalNotes, clinicalRecords, consultations } from './records'

/**
 * The record page looks this contact up first, so without it none of these rows could be seen
 * there.
 */
const PATIENT = { crm_contacto_id: 101 }
const COORDINATOR = 3

/** A patient who has been coming for a while. */
export default function demo() {
  // These are the four rights that the clinical routes ask for: to see, add, edit and remove.
  grant('Coordinador', [MAY.seePatients, MAY.createPatients, MAY.editPatients, MAY.removePatients])
  // 74.5 kg at 165 cm makes the page show an index of 27.4, 'Sobrepeso'. The second medicine has
  // no dose, which the form also allows.
  clinicalRecords.create({
    ...PATIENT,
    id: 1,
    tipo_sangre: 'O+',
    peso_kg: 74.5,
    altura_cm: 165,
    sexo_biologico: 'femenino',
    alergias: ['Penicilina', 'Maní'],
    medicamentos_actuales: [
      { nombre: 'Losartán', dosis: '50 mg', frecuencia: 'cada 24 horas' },
      { nombre: 'Paracetamol', frecuencia: 'si hay dolor' },
    ],
    enfermedades_cronicas: ['Hipertensión arterial'],
    antecedentes_personales: 'Apendicectomía en 2011.\nNo fuma.',
    antecedentes_familiares: 'Madre con diabetes tipo 2.',
    contacto_emergencia_nombre: 'Rodrigo Riquelme',
    contacto_emergencia_relacion: 'Hermano',
    contacto_emergencia_telefono: '+56 9 8123 4567',
  })
  // Vital signs are text, written as the consultation form accepts them: '148/94' for the
  // pressure, plain figures for the others.
  consultations.create({
    ...PATIENT,
    id: 1,
    fecha_consulta: dayIn(-95),
    especialidad: 'Medicina General',
    estado: 'completada',
    motivo_consulta: 'Dolor de cabeza por las tardes',
    diagnostico: 'Hipertensión arterial leve',
    indicaciones: 'Losartán 50 mg por la mañana. Control en tres meses.',
    medico_nombre: 'Marcela Ibáñez',
    signos_vitales: { presion_arterial: '148/94', frecuencia_cardiaca: '81', temperatura: '36.5' },
  })
  // Cancelled, so it has neither diagnosis nor vital signs; the form requires just date, state and
  // reason.
  consultations.create({
    ...PATIENT,
    id: 2,
    fecha_consulta: dayIn(-40),
    especialidad: 'Nutrición',
    estado: 'cancelada',
    motivo_consulta: 'Plan de alimentación',
  })
  // Still to come, so it stands first on the page, which lists the latest date on top.
  consultations.create({
    ...PATIENT,
    id: 3,
    fecha_consulta: dayIn(6),
    especialidad: 'Cardiología',
    estado: 'programada',
    motivo_consulta: 'Control de presión',
    medico_nombre: 'Andrés Llanos',
  })
  // Shared by both notes. The page turns creador_id into the author's name.
  const note = { ...PATIENT, creador_id: COORDINATOR, visible_paciente: false }
  clinicalNotes.create({
    ...note,
    id: 1,
    titulo: 'Alergia grave',
    contenido: 'Reacción a la penicilina en 2019, con hospitalización.',
    tipo: 'alerta',
    importante: true,
    created_at: inDays(-95),
  })
  clinicalNotes.create({
    ...note,
    id: 2,
    titulo: 'Traer registro de presión',
    contenido: 'Dos mediciones al día durante la semana previa al control.',
    tipo: 'recordatorio',
    importante: false,
    created_at: inDays(-12),
  })
  // The position gives both id and date: the first document is 1, from 90 days ago, and the second
  // is 2, from 88 days ago.
  for (const [index, [titulo, categoria, institucion]] of [
    ['Perfil lipídico', 'examen_laboratorio', 'Laboratorio Quilín'],
    ['Receta de losartán', 'receta', 'Centro Médico Irarrázaval'],
  ].entries()) {
    // The same bytes are stored and measured, so the recorded size matches the file.
    const bytes = pdf({ title: titulo!, facts: [['Paciente', 'Amparo Riquelme']] })
    // Keeps the path that storage returns, as an upload does. Both were entered 88 days ago, so
    // neither document is dated after its upload.
    clinicalFiles.create({
      ...PATIENT,
      id: index + 1,
      titulo: titulo!,
      categoria: categoria!,
      institucion,
      fecha_documento: dayIn(-90 + index * 2),
      extension: 'pdf',
      ruta: storePrivateBytes(bytes, 'historias-clinicas', '.pdf'),
      bytes: bytes.length,
      created_at: inDays(-88),
    })
  }
}
