/*
 * Offers a template workbook for companies and imports the sheet that people send back. Each row
 * has its names turned into keys, goes through the same rules as the company form, and is compared
 * with the companies already there and with the rows before it. A bad row is reported with its
 * line and reason while the others are still created. The column titles serve both directions: the
 * template writes the first title of each field, and the reader accepts them all.
 */
import type { CrmCompany } from '@/crm/model/companies'
import type { CompanyImportResult } from '@/crm/model/companyImport'
import { counted, formatNumber } from '@/lib/format'
import { countries } from '../../accounts/geography/records'
import { complaintOf, readRows } from '../../core/readRows'
import type { New } from '../../core/records'
import { invalid } from '../../core/refusals'
import { back } from '../../core/replies'
import { get, post } from '../../core/routes'
import { fold } from '../../core/text'
import { transaction } from '../../core/transaction'
import { file, max, required, validate } from '../../core/validation'
import { workbook } from '../../core/workbooks'
import { companyStateEntries } from '../catalogueRecords'
import { MAY } from '../permissions'
import { companies } from '../records'
import { companyLabels, companyRules } from './companyRules'

/** The titles that people give the columns; the first one heads those of the example. */
const TITLES = {
  nombre_empresa: ['Nombre', 'Empresa', 'Nombre empresa', 'nombre_empresa'],
  nombre_legal: ['Razón social', 'Nombre legal'],
  rut: ['RUT', 'Identificación tributaria'],
  giro: ['Giro'],
  industria: ['Industria', 'Rubro'],
  tamaño: ['Tamaño'],
  estado: ['Estado'],
  origen: ['Origen'],
  pais: ['País'],
  comuna: ['Comuna'],
  direccion: ['Dirección'],
  telefono: ['Teléfono', 'Fono'],
  email: ['Correo', 'Email'],
  sitio_web: ['Sitio web', 'Web'],
  contacto_facturacion: ['Contacto de facturación'],
} as const
type Field = keyof typeof TITLES

/**
 * Fills the one row of the template. The import refuses this company by name and number, so
 * changing it here changes what is refused, and rows left over from older templates would then be
 * imported.
 */
const EXAMPLE = {
  nombre_empresa: 'Vinos del Maule',
  nombre_legal: 'Vinos del Maule SpA',
  rut: '76.123.456-0',
  giro: 'Elaboración de vinos',
  industria: 'Alimentos',
  tamaño: 'mediana',
  estado: 'Prospecto',
  origen: 'Evento',
  pais: 'Chile',
  comuna: 'Talca',
  direccion: '1 Sur 1240',
  telefono: '+56712234567',
  email: 'contacto@vinosdelmaule.test',
  sitio_web: 'www.vinosdelmaule.test',
  contacto_facturacion: 'Rosa Leiva',
} satisfies Partial<Record<Field, string>>

const MOST_ROWS = 5000
const MOST_KB = 20 * 1024

/** People write the names of states and countries, records hold their keys. */
function withKeys({ estado, pais, ...rest }: Record<Field, string>) {
  // A state may be given by its key or its name: both "en_litigio" and "En litigio" lead to the
  // slug en_litigio.
  const state = companyStateEntries.first(entry =>
    [entry.slug, entry.nombre].some(name => fold(name) === fold(estado)),
  )
  const country = countries.first(({ nombre_pais }) => fold(nombre_pais) === fold(pais))
  // A blank cell is fine, an unknown name is not. The error thrown here becomes the reason shown
  // for this row and does not end the import.
  if (pais && !country) throw invalid({ pais: `No hay un país llamado «${pais}».` })
  if (estado && !state) throw invalid({ estado: `No hay un estado llamado «${estado}».` })
  // A blank state becomes lead and a blank country null. The country's name is replaced by
  // id_pais, the field that the rules check.
  return { ...rest, estado: state?.slug ?? 'lead', id_pais: country?.id ?? null, habilitado: true }
}

/** Whoever sends a mended file again sends its good rows too. */
const nameAndNumber = ({ nombre_empresa, rut }: Pick<CrmCompany, 'nombre_empresa' | 'rut'>) =>
  `${fold(nombre_empresa)} ${fold(rut).replace(/[^a-z0-9]/g, '')}`

export default [
  get('crm.empresas.import.template', { permission: MAY.seeCompanies }, () =>
    workbook(
      'plantilla_empresas',
      (Object.keys(TITLES) as Field[]).map(field => ({
        title: TITLES[field][0],
        value: (row: typeof EXAMPLE) => row[field],
      })),
      [EXAMPLE],
    ),
  ),

  post('crm.empresas.import.excel', { permission: MAY.seeCompanies }, async () => {
    // The upload is renamed to sent because file is already the name of the validation rule.
    const { file: sent } = validate({ file: [required, file, max(MOST_KB)] }, { labels: { file: 'archivo' } })
    // Problems with the sheet as a whole, such as a missing name column, are reported on the field
    // file and stop the import before a row is created.
    const rows = await readRows(sent, TITLES, { needs: ['nombre_empresa'], most: MOST_ROWS, field: 'file' })
    if (rows.length === 0) throw invalid({ file: 'El archivo no tiene filas.' })

    // Built once, so that a row costs one lookup instead of a pass over all companies. Dots and
    // dashes in the number do not count: 76.123.456-0 and 76123456-0 both end in 761234560. Two
    // companies with the same name but different numbers are both let in.
    const known = new Set(companies.all().map(nameAndNumber))
    const result: CompanyImportResult = { creadas: 0, rechazadas: [] }
    transaction(() => {
      for (const { line, fields, cells } of rows) {
        const motivo = complaintOf(() => {
          // Runs before the comparison, so the name and number compared are the validated ones
          // that will be stored.
          const company = validate(companyRules, { input: withKeys(fields), labels: companyLabels })
          const name = nameAndNumber(company)
          if (name === nameAndNumber(EXAMPLE))
            throw invalid({ nombre_empresa: 'Es la empresa de ejemplo de la plantilla.' })
          if (known.has(name)) throw invalid({ nombre_empresa: 'Esta empresa ya está en el CRM.' })
          // Makes a second copy within the same file fail like one that was in the CRM before. It
          // comes after the checks, so a refused row does not block a corrected one further down.
          known.add(name)
          companies.create(company as New<CrmCompany>)
        })
        // complaintOf gives the reason when the row was refused and nothing when it went in. The
        // original cells travel along with the reason.
        if (motivo) result.rechazadas.push({ fila: line, motivo, datos: cells })
        else result.creadas++
      }
    })
    const { creadas, rechazadas } = result
    const message = counted(creadas, 'empresa importada', 'empresas importadas')
    // One imported row is enough for the message to count as a success; it is a warning when none
    // came in.
    return back().with({
      [creadas ? 'success' : 'warning']: rechazadas.length
        ? `${message}, ${formatNumber(rechazadas.length)} con problemas.`
        : `${message}.`,
      import_result: result,
    })
  }),
]
