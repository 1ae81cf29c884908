/*
 * Moves contacts to and from spreadsheets. The export writes the list as it is filtered, the
 * template offers the same columns without rows, and the import reads a file back into contacts.
 * An imported row is either made into a contact, together with its company if that is new, or
 * returned with the reason for its rejection. One bad row therefore doesn't stop the others.
 */
import type { ContactImport } from '@/crm/model/contactImport'
import type { CrmContact } from '@/crm/model/contacts'
import { nowIso } from '../../core/clock'
import { filtered } from '../../core/lists'
import { type ImportRow, readRows } from '../../core/readRows'
import { invalid } from '../../core/refusals'
import { back } from '../../core/replies'
import { get, post } from '../../core/routes'
import { personName } from '../../core/staff'
import { fold } from '../../core/text'
import { transaction } from '../../core/transaction'
import { file, fileOf, required, validate } from '../../core/validation'
import { type SheetColumn, workbook } from '../../core/workbooks'
import { contactStages, contactTypes } from '../catalogueRecords'
import { MAY } from '../permissions'
import { companies, contacts } from '../records'
import { LIST, shownContact } from './records'

/**
 * Falls back to the slug when the catalogue has no such entry, so the cell still says something.
 */
const nameIn = (entries: { slug: string; nombre: string }[], slug: string | null | undefined) =>
  entries.find(entry => entry.slug === slug)?.nombre ?? slug

/** In the order of the sheet: an exported list can be imported elsewhere. */
function columns(): SheetColumn<CrmContact>[] {
  // Read once for the whole sheet, not once per row.
  const stages = [...contactStages.all()]
  const types = [...contactTypes.all()]
  // Each title here must also appear in TITLES, or the import wouldn't recognise the column of an
  // exported file.
  return [
    { title: 'Nombre', value: ({ nombre }) => nombre, width: 20 },
    { title: 'Apellido', value: ({ apellido }) => apellido, width: 24 },
    { title: 'Email', value: ({ email }) => email, width: 30 },
    { title: 'Teléfono', value: ({ telefono }) => telefono, width: 16 },
    { title: 'WhatsApp', value: ({ whatsapp }) => whatsapp, width: 16 },
    { title: 'Cargo', value: ({ cargo }) => cargo, width: 22 },
    { title: 'RUT', value: ({ rut }) => rut, width: 14 },
    { title: 'Empresa', value: contact => shownContact(contact).crm_empresa?.nombre_empresa, width: 28 },
    { title: 'Etapa', value: ({ etapa }) => nameIn(stages, etapa), width: 16 },
    { title: 'Tipo', value: ({ tipo_contacto }) => nameIn(types, tipo_contacto), width: 18 },
  ]
}

/**
 * Kept apart because the import has no use for them: they are left out of the template.
 */
const onlyExported: SheetColumn<CrmContact>[] = [
  { title: 'Principal', value: ({ es_principal }) => es_principal },
  { title: 'Asignado a', value: ({ usuario_asignado_id }) => personName(usuario_asignado_id) },
  { title: 'Último contacto', value: ({ ultimo_contacto_at }) => ultimo_contacto_at },
  { title: 'Creado', value: contact => (contact as CrmContact).created_at },
]

/** As people call the columns in files of their own. */
const TITLES = {
  nombre: ['Nombre', 'Nombres'],
  apellido: ['Apellido', 'Apellidos'],
  email: ['Email', 'E-mail', 'Correo', 'Correo electrónico'],
  telefono: ['Teléfono', 'Fono', 'Celular', 'Móvil'],
  whatsapp: ['WhatsApp'],
  cargo: ['Cargo'],
  rut: ['RUT'],
  empresa: ['Empresa', 'Nombre empresa'],
  etapa: ['Etapa'],
  tipo: ['Tipo', 'Tipo de contacto'],
} as const
type Row = ImportRow<keyof typeof TITLES>

/** Without an address, one person is known by all the rest that a sheet says of them. */
const traits = (...said: (string | null | undefined)[]) => said.map(text => fold(text ?? '')).join('|')

/** Makes contacts of the rows that can be one, and says of each other row why it can't. */
function importRows(rows: Row[]): ContactImport {
  const result: ContactImport = { creados: 0, empresas_nuevas: 0, rechazados: [] }
  // Folded like the addresses of the rows, so that both sides compare in the same form.
  const known = new Set(contacts.all().flatMap(({ email }) => (email ? [fold(email)] : [])))
  const names = new Map(companies.all().map(({ id, nombre_empresa }) => [id, nombre_empresa]))
  // The order of the traits must match the one used for each row below, since they are joined into
  // one text. Contacts with an email are included, so a row without one can still be recognised as
  // a person who has one.
  const people = new Set(
    contacts
      .all()
      .map(one =>
        traits(
          one.nombre,
          one.apellido,
          one.telefono,
          one.whatsapp,
          one.rut,
          names.get(one.crm_empresa_id ?? 0),
        ),
      ),
  )
  const company = new Map(companies.all().map(({ id, nombre_empresa }) => [fold(nombre_empresa), id]))
  // A cell may hold either the slug or the name of an entry; both lead to the slug, which is what
  // a contact stores.
  const slugs = (entries: readonly { slug: string; nombre: string }[]) =>
    new Map(
      entries.flatMap(({ slug, nombre }) => [[fold(slug), slug] as const, [fold(nombre), slug] as const]),
    )
  const stages = slugs(contactStages.all())
  const types = slugs(contactTypes.all())

  // One time for all: the list shows them in the order of the sheet.
  const created_at = nowIso()
  for (const { line, cells, fields } of rows) {
    const { nombre, apellido, email, telefono, whatsapp, rut, empresa, etapa, tipo } = fields
    const person = traits(nombre, apellido, telefono, whatsapp, rut, empresa)
    // The first complaint wins, so a row without a name and with a malformed email is told only
    // about the name. The lengths come last; when none is exceeded, the list is empty, its first
    // element is undefined and the row passes.
    const complaint =
      (!nombre && 'Falta el nombre') ||
      (email && !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email) && `El correo "${email}" no es válido`) ||
      (email && known.has(fold(email)) && `Ya existe un contacto con el correo ${email}`) ||
      (!email && people.has(person) && 'Ya existe un contacto con los mismos datos') ||
      (etapa && !stages.has(fold(etapa)) && `No hay una etapa "${etapa}"`) ||
      (tipo && !types.has(fold(tipo)) && `No hay un tipo de contacto "${tipo}"`) ||
      LIMITS.flatMap(([name, most]) => (fields[name].length > most ? `El campo ${name} es muy largo` : []))[0]
    if (complaint) {
      // The cells go back along with the row's number, so that the person can find and correct it.
      result.rechazados.push({ fila: line, motivo: complaint, datos: cells })
      continue
    }
    // Comes after the complaints, so a rejected row leaves no company behind. The new id joins the
    // map at once: three rows that name the same new company create it once and count it once.
    if (empresa && !company.has(fold(empresa))) {
      company.set(
        fold(empresa),
        companies.create({ nombre_empresa: empresa, habilitado: true, estado: 'lead' }).id,
      )
      result.empresas_nuevas++
    }
    // Rows are compared with earlier rows of the same file too: of two with the same address, the
    // second is rejected.
    if (email) known.add(fold(email))
    people.add(person)
    // Blank cells are stored as null. Nobody is imported as main contact, so no company's present
    // one has to give way.
    contacts.create({
      nombre,
      apellido: apellido || null,
      email: email || null,
      telefono: telefono || null,
      whatsapp: whatsapp || null,
      cargo: fields.cargo || null,
      rut: rut || null,
      crm_empresa_id: company.get(fold(empresa)) ?? null,
      etapa: stages.get(fold(etapa)) ?? null,
      tipo_contacto: types.get(fold(tipo)) ?? null,
      es_principal: false,
      valores_custom: [],
      created_at,
    })
    result.creados++
  }
  return result
}

/**
 * The most that each field may have: a name of 100 characters passes, one of 101 doesn't.
 */
const LIMITS: [name: keyof typeof TITLES, most: number][] = [
  ['nombre', 100],
  ['apellido', 100],
  ['email', 150],
  ['telefono', 30],
  ['whatsapp', 30],
  ['cargo', 100],
  ['rut', 20],
  ['empresa', 200],
]

export default [
  get('crm.contactos.export.excel', { permission: MAY.seeContacts }, () =>
    workbook('contactos', [...columns(), ...onlyExported], filtered(contacts.all(), LIST)),
  ),
  get('crm.contactos.import.template', { permission: MAY.seeContacts }, () =>
    workbook('plantilla_contactos', columns(), []),
  ),
  post('crm.contactos.import.excel', { permission: MAY.seeContacts }, async () => {
    // Checks the file itself; its rows are judged later, one by one.
    const sent = validate(
      { file: [required, file, fileOf('xlsx', 'xls', 'csv')] },
      { labels: { file: 'archivo' } },
    )
    // Reading is awaited before the transaction opens, so importRows can run in it without a
    // pause.
    const rows = await readRows(sent.file, TITLES, { needs: ['nombre'], field: 'file' })
    if (!rows.length) throw invalid({ file: 'El archivo no tiene filas.' })
    const result = transaction(() => importRows(rows))
    return back().with({ import_result: result })
  }),
]
