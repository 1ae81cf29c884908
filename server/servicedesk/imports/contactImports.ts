/*
 * Imports the contacts of merchants from an uploaded workbook and shows past imports. `store`
 * reads the file, keeps a private copy, lets `takeContacts` write the rows into
 * `merchantContacts`, and then records the outcome in `contactImports`, which the list, detail and
 * download routes read. It all happens within one request, so the record is created after the rows
 * are done. A faulty row does not stop the others; it is noted with its line and reason. TITLES
 * serves both the reading and the template, which keeps the two in step.
 */
import { samePhone } from '@/lib/phones'
import type {
  ContactImportRecord,
  ContactImportResult,
  RowError,
} from '@/servicedesk/imports/contacts/contactImport'
import type { Visit } from '../../core/context'
import { filtered, linked, sentFilters } from '../../core/lists'
import { complaintOf, eachRow, type ImportRow, readRows } from '../../core/readRows'
import { collection, type Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { fold } from '../../core/text'
import { privateFile } from '../../core/uploads'
import { fileOf, max, required, validate } from '../../core/validation'
import { workbook } from '../../core/workbooks'
import { byKey } from '../exports/columns'
import { merchantContacts, merchantOf } from '../merchants/records'
import { MAY } from '../permissions'
import { authorOf } from './merchantImports'

const PREFIX = '/qpl/contactos-import'
/** The upload page of the merchants' side, which shows the result itself. */
const MERCHANTS_SIDE = 'qpl.comercios.importar-contactos'

/**
 * The author is stored by id and turned into `usuario` when shown. `archivo` is the path in
 * private storage, while `nombre_archivo` is the name the file was uploaded under.
 */
type ContactImport = Omit<ContactImportRecord, 'usuario'> & { usuario_id: number; archivo: string }
export const contactImports = collection<ContactImport>('qpl_contactos_importaciones')

/**
 * The first title of each field heads the template's column; the rest are other headings an upload
 * may use.
 */
const TITLES = {
  codigo: ['Código de Comercio', 'Código'],
  contacto: ['Nombre Contacto', 'Nombre', 'Contacto'],
  telefono: ['Teléfono'],
  email: ['Email', 'Correo'],
  cargo: ['Cargo'],
  whatsapp: ['WhatsApp'],
} as const
type Field = keyof typeof TITLES
const FIELDS = Object.keys(TITLES) as Field[]

/**
 * The second example leaves the optional cells empty, showing that the code and the name are
 * enough.
 */
const EXAMPLES: Record<Field, string>[] = [
  {
    codigo: 'EJEMPLO-1',
    contacto: 'Ana Poblete',
    telefono: '+56912345678',
    email: 'ana@comercio.example',
    cargo: 'Encargada',
    whatsapp: '+56912345678',
  },
  {
    codigo: 'EJEMPLO-1',
    contacto: 'Jorge Riquelme',
    telefono: '+56987654321',
    email: '',
    cargo: '',
    whatsapp: '',
  },
]

type Outcome = ContactImportResult & { errores: RowError[] }

/** A row whose merchant has somebody of that name brings the person up to date; any other adds one. */
async function takeContacts(rows: ImportRow<Field>[]): Promise<Outcome> {
  // Grouped once and kept current at the end of each row, so that later rows see the people
  // earlier rows added.
  const people = byKey(merchantContacts.all(), ({ codigo_comercio }) => codigo_comercio)
  // A set, so a code that fills five rows is reported once.
  const unknown = new Set<string>()
  const outcome = { contactos_nuevos: 0, contactos_actualizados: 0, errores: [] as RowError[] }
  await eachRow(rows, ({ line, fields, cells }) => {
    const { codigo: codigo_comercio, contacto, telefono, email, cargo, whatsapp } = fields
    // A refusal thrown inside becomes the row's error. The checks all stand before the write, so a
    // refused row changes nothing.
    const error = complaintOf(() => {
      if (!codigo_comercio) throw refused('Falta el código de comercio')
      // An unknown merchant is no row error: the code goes into its own list and the row ends
      // here. Such a row counts in the total but neither as new, updated nor faulty.
      if (!merchantOf({ codigo_comercio })) return void unknown.add(codigo_comercio)
      if (!contacto) throw refused('Falta el nombre del contacto')
      // Tests the rough shape only: text, an @, and a dot with text on both sides, without spaces.
      // "ventas@" fails, and an empty cell is let through.
      if (email && !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email))
        throw refused(`El email "${email}" no es válido`)
      const there = people.get(codigo_comercio) ?? []
      // Names are compared after `fold`, and a match takes over the spelling of the row, since
      // `contacto` is among the values written.
      const known = there.find(person => fold(person.contacto) === fold(contacto))
      // The person being updated is left out of the comparison; otherwise importing the same file
      // twice would clash with its own numbers.
      if (there.some(person => person !== known && samePhone(person.telefono, telefono)))
        throw refused(`Otro contacto del comercio ya tiene el teléfono ${telefono}`)
      // Empty cells take nothing away.
      const said = Object.entries({ telefono, email, cargo, whatsapp }).filter(([, value]) => value)
      // A row that gives an existing person just a new phone leaves email, position and WhatsApp
      // as they were.
      const values = { codigo_comercio, contacto, ...Object.fromEntries(said) }
      // What was found out about the former number says nothing of this one.
      const isNewNumber = known && telefono && !samePhone(known.telefono, telefono)
      // When `isNewNumber` is falsy the spread adds nothing, so an update with the same number or
      // none keeps the `validacion` already there.
      const person = known
        ? merchantContacts.update(known.id, { ...values, ...(isNewNumber && { validacion: '' }) })
        : merchantContacts.create({ ...values, validacion: '' })
      outcome[known ? 'contactos_actualizados' : 'contactos_nuevos']++
      // Puts the saved person in place of the former one. Two rows with the same new name thus
      // count as one new and one updated, instead of creating the person twice.
      people.set(codigo_comercio, [...there.filter(other => other !== known), person])
    })
    if (error) outcome.errores.push({ fila: line, error, datos: cells })
  })
  return { ...outcome, total_procesados: rows.length, comercios_no_encontrados: [...unknown] }
}

async function store({ user }: Visit) {
  const { archivo } = validate({ archivo: [required, fileOf('xlsx', 'xls'), max(10_240)] })
  // Read before it is stored: if the reading throws, neither a file nor a record is left behind.
  const rows = await readRows(archivo, TITLES, { needs: ['codigo', 'contacto'] })
  const path = await storePrivate(archivo, 'importaciones')
  const result = await takeContacts(rows)
  const { comercios_no_encontrados: missing, errores } = result
  // Rows with errors do not change the state; they show in `errores_detectados` and, in full, in
  // `logs`. Codes without a merchant are told in `observaciones`, or null when there were none.
  const { id } = contactImports.create({
    usuario_id: user.id,
    archivo: path,
    nombre_archivo: archivo.name,
    tamano_archivo: archivo.size,
    estado: 'completado',
    contactos_nuevos: result.contactos_nuevos,
    contactos_actualizados: result.contactos_actualizados,
    errores_detectados: errores.length,
    total_registros: rows.length,
    observaciones: missing.length
      ? `Comercios no encontrados (${missing.length}), cuyas filas no se importaron:\n${missing.join(', ')}`
      : null,
    logs: errores,
  })
  // The merchants' page gets the result as props and stays where it is; an upload from anywhere
  // else leads to the page of the new import.
  const origin = back()
  return origin.url === urlOf(MERCHANTS_SIDE)
    ? origin.withProps({ result })
    : redirect('qpl.contactos-import.show', { importacion: id }).with({ success: 'Importación completada.' })
}

/**
 * Holds back the storage path and the logs, so the list stays light; the detail page adds the logs
 * again itself.
 */
function shown({ usuario_id, archivo: _, logs, ...record }: Saved<ContactImport>) {
  return { ...record, usuario: authorOf({ usuario_id }) }
}

export default [
  get('qpl.contactos-import.index', { path: PREFIX, permission: MAY.importPeople }, () => {
    const rows = filtered(contactImports.all(), {
      filters: ['estado'],
      days: { created_at: ['fecha_desde', 'fecha_hasta'] },
      sort: '-created_at',
    })
    // Only the rows are reshaped; whatever else `linked` returns goes to the page beside them
    // untouched.
    const { data, ...place } = linked(rows)
    return page('servicedesk/imports/contacts/ContactosImportIndex', {
      importaciones: { data: data.map(shown), ...place },
      filtros: sentFilters(),
    })
  }),

  get('qpl.contactos-import.create', { permission: MAY.importPeople }, () =>
    page('servicedesk/imports/contacts/ContactosImportCreate'),
  ),

  get(MERCHANTS_SIDE, { path: '/qpl/comercios/importar-contactos', permission: MAY.importPeople }, () =>
    page('servicedesk/imports/contacts/ComerciosContactosImportCreate'),
  ),

  post('qpl.contactos-import.store', { path: PREFIX, permission: MAY.importPeople }, store),

  get('qpl.contactos-import.template', { permission: MAY.importPeople }, () =>
    workbook(
      'plantilla_contactos',
      FIELDS.map(field => ({
        title: TITLES[field][0],
        value: (row: Record<Field, string>) => row[field],
        width: 24,
      })),
      EXAMPLES,
    ),
  ),

  get(
    'qpl.contactos-import.show',
    { path: `${PREFIX}/{importacion}`, permission: MAY.importPeople },
    ({ params }) => {
      // A record may have no logs at all, so the page is given an empty list instead.
      const record = contactImports.findOrFail(params.importacion)
      return page('servicedesk/imports/contacts/ContactosImportShow', {
        importacion: { ...shown(record), logs: record.logs ?? [] },
      })
    },
  ),

  get(
    'qpl.contactos-import.download',
    { path: `${PREFIX}/{importacion}/download`, permission: MAY.importPeople },
    ({ params }) => {
      // The stored path finds the file, and the name it was uploaded under goes out with it.
      const { archivo, nombre_archivo } = contactImports.findOrFail(params.importacion)
      return privateFile(archivo, nombre_archivo)
    },
  ),
]
