/*
 * Describes each master table of the HR settings: its title, group and icon, the collection with
 * its rows, and the columns shown and edited. The settings routes read these descriptions, so a
 * new entry in `TABLES` is enough to get a section with a list, a form and validation. What sets a
 * table apart goes in optional parts: a test for rows in use, a message for tables that are only
 * shown, and another source for the rows. Most of those tests look for the row's id in files or
 * documents, but termination causes are looked up by name, as that is what a file stores.
 */
import { STUDY_LEVELS } from '@/hr/model/employeeChoices'
import type { HrMasterTableColumn } from '@/hr/model/masterTables'
import { WEEKDAYS } from '@/hr/model/schedules'
import type { Collection, Stored } from '../../core/records'
import { isAccountKindUsed, isBankUsed } from '../../finance/catalogues/catalogues'
import { accountKinds, banks, costCentres } from '../../finance/records'
import { keptIndicators, payIndicators } from '../indicators'
import {
  academicTitles,
  accidentInsurers,
  documentKinds,
  employeeDocuments,
  employeeFiles,
  healthInsurers,
  pensionFunds,
  terminationCauses,
  weekdayEntries,
} from '../records'

/**
 * The three optional parts change what the routes do: `isUsed` can refuse a removal, `mensaje`
 * makes the section read-only, and `rows` replaces the list that is shown. Writes go to `records`
 * whatever `rows` gives.
 */
type Table = {
  nombre: string
  grupo: string
  icono: string
  records: Collection<Stored>
  /**
   * Order matters: the first column is the one whose value must be unique, provided it is text or
   * a date. That is why `centros_costo` and `indicadores` don't start with `nombre`.
   */
  columnas: HrMasterTableColumn[]
  /** Something in the files points to the row. */
  isUsed?: (id: number) => boolean
  /** Kept elsewhere: why, and where. */
  mensaje?: string
  /** Where it isn't simply what is stored. */
  rows?: () => readonly Stored[]
}

/**
 * Takes the field first and gives back the test for an id: `inFiles('id_afp')(3)` is true as soon
 * as one file has `id_afp` 3.
 */
const inFiles = (field: 'id_afp' | 'id_isapre' | 'id_mutual') => (id: number) =>
  employeeFiles.first(file => file[field] === id) !== undefined

/**
 * This object and the next are shared by several tables, so a change to either shows in all that
 * list it.
 */
const nombre: HrMasterTableColumn = { key: 'nombre', label: 'Nombre' }
const codigo: HrMasterTableColumn = { key: 'codigo', label: 'Código', opcional: true }

/**
 * `T` is dropped by the cast, so that collections of different records fit in one `TABLES`.
 * Nothing ties the keys of `columnas` to the fields of `T`, so a misspelt key isn't caught by the
 * compiler here.
 */
const table = <T extends Stored>(
  grupo: string,
  title: string,
  icono: string,
  records: Collection<T>,
  columnas: HrMasterTableColumn[],
  rest: Pick<Table, 'isUsed' | 'mensaje' | 'rows'> = {},
): Table => ({
  nombre: title,
  grupo,
  icono,
  records: records as unknown as Collection<Stored>,
  columnas,
  ...rest,
})

/** The lists behind the employees' forms, by the name that their page's address has. */
export const TABLES: Record<string, Table> = {
  afps: table(
    'Previsión',
    'AFP',
    'shield-check',
    pensionFunds,
    [nombre, { key: 'comision', label: 'Comisión (%)', type: 'number' }],
    { isUsed: inFiles('id_afp') },
  ),
  isapres: table('Previsión', 'Isapres', 'heart', healthInsurers, [nombre, codigo], {
    isUsed: inFiles('id_isapre'),
  }),
  mutuales: table(
    'Previsión',
    'Mutuales',
    'shield-exclamation',
    accidentInsurers,
    [nombre, { key: 'tasa', label: 'Tasa (%)', type: 'number' }],
    { isUsed: inFiles('id_mutual') },
  ),
  indicadores: table(
    'Pagos',
    'Indicadores',
    'chart-bar',
    payIndicators,
    [
      { key: 'desde', label: 'Desde', type: 'date' },
      { key: 'uf', label: 'UF', type: 'number', maximo: 1_000_000 },
      { key: 'utm', label: 'UTM', type: 'number', maximo: 1_000_000 },
      { key: 'sueldo_minimo', label: 'Sueldo mínimo', type: 'number', maximo: 100_000_000 },
      { key: 'tope_afp_uf', label: 'Tope AFP (UF)', type: 'number', maximo: 1000 },
      { key: 'tope_cesantia_uf', label: 'Tope AFC (UF)', type: 'number', maximo: 1000 },
      { key: 'sis', label: 'SIS (%)', type: 'number' },
    ],
    // The latest stands on top.
    { rows: () => keptIndicators().toSorted((one, other) => other.desde.localeCompare(one.desde)) },
  ),
  bancos: table('Pagos', 'Bancos', 'building-library', banks, [nombre, codigo], {
    isUsed: isBankUsed,
  }),
  tipos_cuenta: table('Pagos', 'Tipos de Cuenta', 'credit-card', accountKinds, [nombre, codigo], {
    isUsed: isAccountKindUsed,
  }),
  centros_costo: table(
    'Pagos',
    'Centros de Costo',
    'calculator',
    costCentres,
    [{ key: 'codigo', label: 'Código' }, nombre, { key: 'activo', label: 'Activo', type: 'boolean' }],
    { mensaje: 'Los centros de costo se administran en Finanzas.' },
  ),
  causales_termino: table(
    'Contratos',
    'Causales de Término',
    'x-circle',
    terminationCauses,
    [nombre, { key: 'articulo', label: 'Artículo', opcional: true }],
    {
      // The files keep its name.
      isUsed: id =>
        employeeFiles.first({ causal_termino: terminationCauses.find(id)?.nombre ?? '' }) !== undefined,
    },
  ),
  dias_laborales: table('Contratos', 'Días Laborales', 'clipboard-document', weekdayEntries, [
    nombre,
    {
      key: 'dia',
      label: 'Día',
      type: 'number',
      maximo: 7,
      opciones: WEEKDAYS.map(({ label }, index) => ({ value: String(index + 1), label })),
    },
    { key: 'descripcion', label: 'Descripción', opcional: true },
    { key: 'activo', label: 'Activo', type: 'boolean' },
  ]),
  titulos: table(
    'Antecedentes',
    'Títulos Académicos',
    'academic-cap',
    academicTitles,
    [
      nombre,
      {
        key: 'nivel',
        label: 'Nivel',
        opciones: STUDY_LEVELS,
      },
    ],
    {
      // Titles are nested in the list of studies, so each file's list is searched. A file without
      // `estudios` counts as not using the title.
      isUsed: id =>
        employeeFiles.first(({ estudios }) =>
          Boolean(estudios?.some(({ id_titulo_academico }) => id_titulo_academico === id)),
        ) !== undefined,
    },
  ),
  tipos_documento: table(
    'Antecedentes',
    'Tipos de Documento',
    'document-check',
    documentKinds,
    [nombre, { key: 'requiere_vencimiento', label: 'Pide vencimiento', type: 'boolean' }],
    { isUsed: id => employeeDocuments.first({ id_tipo_documento: id }) !== undefined },
  ),
}
