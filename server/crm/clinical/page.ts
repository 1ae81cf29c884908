/*
 * Shows a patient's whole clinical record on one page. The route finds the contact, wholeRecord
 * gathers the rows that share its id, and the choices for the forms go along with what the user
 * may do.
 */
import { formatFileSize } from '@/lib/format'
import { fullName } from '@/lib/people'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { permissionsOf, users } from '../../core/staff'
import { MAY } from '../permissions'
import { contacts } from '../records'
import {
  BLOOD_GROUPS,
  bodyMass,
  clinicalFiles,
  clinicalNotes,
  clinicalRecords,
  consultations,
  FILE_CATEGORIES,
  NOTE_KINDS,
} from './records'

/** Of the same day, what was entered last. */
const newestFirst =
  <Row extends { id: number }>(dateOf: (row: Row) => string) =>
  (a: Row, b: Row) =>
    dateOf(b).localeCompare(dateOf(a)) || b.id - a.id

/**
 * Works without general data too: own is then undefined and spreads to nothing, the index is null
 * and the lists still come. Files are sorted by document date, or by entry date if they have none;
 * their storage path is held back and their size is sent as text.
 */
function wholeRecord(crm_contacto_id: number) {
  const own = clinicalRecords.first({ crm_contacto_id })
  return {
    ...own,
    ...bodyMass(own?.peso_kg, own?.altura_cm),
    consultas: consultations.where({ crm_contacto_id }).sort(newestFirst(one => one.fecha_consulta)),
    notas: clinicalNotes
      .where({ crm_contacto_id })
      .sort(newestFirst(note => note.created_at))
      .map(({ creador_id, ...note }) => {
        // An author who can't be found gives null, and the note is still shown.
        const author = users.find(creador_id)
        return { ...note, creador: author ? { nombre: fullName(author) } : null }
      }),
    archivos: clinicalFiles
      .where({ crm_contacto_id })
      .sort(newestFirst(file => file.fecha_documento || file.created_at))
      .map(({ ruta: _, bytes, ...file }) => ({ ...file, tamano_formateado: formatFileSize(bytes) })),
  }
}

/**
 * The writes and uploads redirect here by this name with a contacto parameter, so both must stay
 * in step with them.
 */
export default get(
  'crm.historia-clinica.show',
  { path: '/crm/historia-clinica/{contacto}', permission: MAY.seePatients },
  ({ params, user }) => {
    const { id, nombre, apellido, rut, telefono, email } = contacts.findOrFail(params.contacto)
    // Tells the page what to offer; the routes that write check the same permissions themselves.
    const held = permissionsOf(user)
    return page('crm/clinical/ClinicalRecordShow', {
      contacto: {
        id,
        nombre,
        apellido,
        nombre_completo: fullName({ nombre, apellido }),
        rut,
        telefono,
        email,
      },
      historiaClinica: wholeRecord(id),
      tiposSangre: BLOOD_GROUPS,
      categoriasArchivo: FILE_CATEGORIES,
      tiposNota: NOTE_KINDS,
      puedeCrear: held.includes(MAY.createPatients),
      puedeEditar: held.includes(MAY.editPatients),
      puedeEliminar: held.includes(MAY.removePatients),
    }).confidential()
  },
)
