/*
 * Holds the clinical data in four collections joined by the contact's id, with the choices that
 * forms offer and the body-mass calculation. General data is read as one row per patient, while
 * consultations, notes and files may be many.
 */
import type { ArchivoClinico, ConsultaClinica, HistoriaClinica, NotaClinica } from '@/crm/model/clinical'
import { type Collection, collection } from '../../core/records'

type OfPatient = { id: number; crm_contacto_id: number }
/**
 * Leaves out what the page gathers from the other collections or calculates from weight and
 * height.
 */
type Own = Omit<HistoriaClinica, 'consultas' | 'notas' | 'archivos' | 'imc' | 'imc_clasificacion'>

export const clinicalRecords = collection<Own & OfPatient>('crm_historias_clinicas')
export const consultations = collection<ConsultaClinica & OfPatient>('crm_consultas_clinicas')
/**
 * Stores the author's id; the name is looked up when the note is shown.
 */
export const clinicalNotes = collection<Omit<NotaClinica, 'creador'> & OfPatient & { creador_id: number }>(
  'crm_notas_clinicas',
)
/**
 * Keeps the size in bytes and the storage path; the page formats the one and leaves out the other.
 */
export const clinicalFiles = collection<
  Omit<ArchivoClinico, 'tamano_formateado'> & OfPatient & { ruta: string; bytes: number }
>('crm_archivos_clinicos')

/** Whoever has a note, a consultation or a file is a patient, even if nobody has filled in the general data. */
export const hasHistory = (crm_contacto_id: number): boolean =>
  [clinicalRecords, consultations, clinicalNotes, clinicalFiles].some(
    records => (records as Collection<OfPatient>).first({ crm_contacto_id }) !== undefined,
  )

export const BLOOD_GROUPS = ['A+', 'A-', 'B+', 'B-', 'AB+', 'AB-', 'O+', 'O-']
/**
 * The keys are what notes store and what the form accepts; the texts are for display.
 */
export const NOTE_KINDS = {
  nota_clinica: 'Nota Clínica',
  recordatorio: 'Recordatorio',
  alerta: 'Alerta',
  seguimiento: 'Seguimiento',
}
export const FILE_CATEGORIES = {
  examen_laboratorio: 'Examen de Laboratorio',
  imagen_diagnostica: 'Imagen Diagnóstica',
  receta: 'Receta',
  informe: 'Informe Médico',
  consentimiento: 'Consentimiento',
  otro: 'Otro',
}

/** Body-mass index and its class, by the limits of the World Health Organization. */
export function bodyMass(weight: number | null | undefined, height: number | null | undefined) {
  // Zero counts as missing too, which avoids dividing by it.
  if (!weight || !height) return { imc: null, imc_clasificacion: null }
  // Centimetres become metres and one decimal is kept: 74.5 / 1.65² = 27.36, so 27.4.
  const imc = Math.round((weight / (height / 100) ** 2) * 10) / 10
  // Judges the rounded figure, and each limit belongs to the class above: 24.96 becomes 25 and is
  // 'Sobrepeso'.
  const imc_clasificacion =
    imc < 18.5 ? 'Bajo peso' : imc < 25 ? 'Normal' : imc < 30 ? 'Sobrepeso' : 'Obesidad'
  return { imc, imc_clasificacion }
}
