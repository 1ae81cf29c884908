/*
 * Describes an employee's file as data: which sections it has, which fields each one holds, and
 * where a select finds its choices. The small builders make the definitions in `FILE_SECTIONS`,
 * which name a catalogue list without holding it. `optionsOf` joins a definition with the lists
 * once a screen has them, and `editedFile` walks the same definitions to pick the starting values
 * out of a stored file. A field added to a section therefore reaches the edit values without
 * further work, unless it is marked for new files only.
 */
import {
  Banknote,
  Briefcase,
  FileText,
  GraduationCap,
  type LucideIcon,
  MessageSquareText,
  Phone,
  ScrollText,
  ShieldCheck,
  Shirt,
  User,
  UserCheck,
} from 'lucide-react'
import { CHOICES, type Choice } from '@/hr/model/employeeChoices'
import { fullName } from '@/lib/people'
import type { BankEntry } from '@/shell/catalogue/bankCatalogues'

/**
 * The shape `optionsOf` relies on: an id to store and the parts of a name to show.
 */
type Named = { id: number; nombre: string; apellido?: string | null }

/** The lists behind the selects, as both screens receive them. */
export type FileLists = {
  afps?: Named[]
  isapres?: Named[]
  mutuales?: Named[]
  bancos?: BankEntry[]
  tiposCuenta?: BankEntry[]
  causalesTermino?: Named[]
  horariosTrabajo?: Named[]
  centrosCosto?: Named[]
  supervisores?: Named[]
}

/**
 * A definition may leave its kind out, as those made by `text` do; `FileField` then takes it as
 * 'text'.
 */
export type FieldKind = 'text' | 'select' | 'date' | 'number' | 'textarea' | 'checkbox'
type FieldDefinition = {
  /**
   * The key under which `editedFile` reads the stored value, so it has to match the stored file's
   * property exactly.
   */
  name: string
  label: string
  type?: FieldKind
  /**
   * Choices fixed in the code. They count only when `list` is absent, since `optionsOf` looks at
   * `list` first.
   */
  options?: Choice[]
  /**
   * The name of a catalogue, not its content, because the definitions are built when the module
   * loads and the lists arrive later.
   */
  list?: keyof FileLists
  /** The list's names are stored, not its ids. */
  byName?: boolean
  /** Only a new file asks for it, or only a stored one. */
  only?: 'new' | 'stored'
}

/**
 * A key needs an entry in `FILE_SECTIONS` as well to be a section; the order of this union has no
 * effect.
 */
export type SectionKey =
  | 'usuario'
  | 'datosPersonales'
  | 'emergencia'
  | 'laboral'
  | 'contrato'
  | 'remuneracion'
  | 'prevision'
  | 'uniformes'
  | 'estudios'
  | 'documentos'
  | 'observaciones'

export type FileSection = {
  key: SectionKey
  title: string
  icon: LucideIcon
  required?: boolean
  /**
   * May be empty, as for studies and documents, whose rows aren't single values. Such a section
   * adds nothing to what `editedFile` returns.
   */
  fields: FieldDefinition[]
}

/**
 * Leaves out what the builders set themselves, so that spreading `rest` last can't replace a name,
 * label or kind.
 */
type Rest = Omit<FieldDefinition, 'name' | 'label' | 'type'>
const text = (name: string, label: string, rest?: Rest): FieldDefinition => ({ name, label, ...rest })
const date = (name: string, label: string, rest?: Rest): FieldDefinition => ({
  name,
  label,
  type: 'date',
  ...rest,
})
const number = (name: string, label: string): FieldDefinition => ({ name, label, type: 'number' })
const checkbox = (name: string, label: string): FieldDefinition => ({ name, label, type: 'checkbox' })
/**
 * Takes only names that are keys of `CHOICES`, so a misspelt one fails to compile instead of
 * giving an empty select. The field's name and its list's key are thus the same word.
 */
const choice = (name: keyof typeof CHOICES, label: string): FieldDefinition => ({
  name,
  label,
  type: 'select',
  options: CHOICES[name],
})
/**
 * For choices that come from a catalogue. The field's name and its list differ, as with
 * 'supervisor_id' and 'supervisores', so both are given.
 */
const listed = (name: string, label: string, list: keyof FileLists, rest?: Rest): FieldDefinition => ({
  name,
  label,
  type: 'select',
  list,
  ...rest,
})

/** An employee's file, in the order in which its forms ask for it. */
export const FILE_SECTIONS: FileSection[] = [
  {
    key: 'usuario',
    title: 'Colaborador',
    icon: UserCheck,
    required: true,
    fields: [text('numero_ficha', 'N° de ficha')],
  },
  {
    key: 'datosPersonales',
    title: 'Datos Personales',
    icon: User,
    fields: [
      text('apellido_materno', 'Apellido materno'),
      date('fecha_nacimiento', 'Fecha de nacimiento'),
      choice('sexo', 'Sexo'),
      choice('estado_civil', 'Estado civil'),
      text('nacionalidad', 'Nacionalidad'),
      text('region', 'Región', { only: 'stored' }),
      text('comuna', 'Comuna', { only: 'stored' }),
      text('titulo_profesional', 'Título profesional'),
    ],
  },
  {
    key: 'emergencia',
    title: 'Contacto de Emergencia',
    icon: Phone,
    fields: [
      text('contacto_emergencia_nombre', 'Nombre'),
      text('contacto_emergencia_telefono', 'Teléfono'),
      text('contacto_emergencia_parentesco', 'Parentesco'),
    ],
  },
  {
    key: 'laboral',
    title: 'Información Laboral',
    icon: Briefcase,
    fields: [
      date('fecha_ingreso', 'Fecha de ingreso'),
      choice('modalidad_trabajo', 'Modalidad de trabajo'),
      choice('jornada_laboral', 'Jornada'),
      listed('id_horario_trabajo', 'Horario', 'horariosTrabajo'),
      number('horas_semanales', 'Horas semanales'),
      listed('supervisor_id', 'Supervisor', 'supervisores'),
      listed('centro_costo_id', 'Centro de costo', 'centrosCosto', { only: 'new' }),
      text('centro_costo', 'Centro de costo', { only: 'stored' }),
      text('sucursal', 'Sucursal'),
      text('anexo_telefono', 'Anexo'),
    ],
  },
  {
    key: 'contrato',
    title: 'Contrato',
    icon: ScrollText,
    fields: [
      choice('tipo_contrato', 'Tipo de contrato'),
      choice('modalidad_contrato', 'Modalidad de contrato'),
      date('fecha_inicio_contrato', 'Inicio del contrato'),
      date('fecha_renovacion', 'Renovación'),
      date('fecha_termino', 'Término'),
      listed('causal_termino', 'Causal de término', 'causalesTermino', { byName: true }),
    ],
  },
  {
    key: 'remuneracion',
    title: 'Remuneración',
    icon: Banknote,
    fields: [
      number('sueldo_base', 'Sueldo base'),
      choice('tipo_sueldo', 'Tipo de sueldo'),
      choice('gratificacion', 'Gratificación'),
      choice('forma_pago', 'Forma de pago'),
      listed('id_banco', 'Banco', 'bancos'),
      listed('id_tipo_cuenta_banco', 'Tipo de cuenta', 'tiposCuenta'),
      text('banco_numero_cuenta', 'Número de cuenta'),
      choice('moneda_pago', 'Moneda de pago'),
    ],
  },
  {
    key: 'prevision',
    title: 'Previsión, Vacaciones y Cargas',
    icon: ShieldCheck,
    fields: [
      choice('sistema_salud', 'Sistema de salud'),
      choice('fonasa_tramo', 'Tramo Fonasa'),
      listed('id_afp', 'AFP', 'afps'),
      listed('id_isapre', 'Isapre', 'isapres'),
      text('isapre_plan', 'Plan de Isapre'),
      number('isapre_cotizacion_uf', 'Plan en UF'),
      listed('id_mutual', 'Mutual', 'mutuales'),
      checkbox('tiene_apv', 'Tiene APV'),
      number('apv_monto', 'Monto del APV'),
      choice('apv_regimen', 'Régimen del APV'),
      checkbox('seguro_cesantia', 'Seguro de cesantía'),
      number('dias_vacaciones_base', 'Vacaciones al año'),
      number('dias_vacaciones_progresivos', 'Días progresivos'),
      number('dias_vacaciones_pendientes', 'Días pendientes'),
      date('fecha_ultima_vacacion', 'Últimas vacaciones', { only: 'stored' }),
      number('cargas_simples', 'Cargas simples'),
      number('cargas_maternales', 'Cargas maternales'),
      number('cargas_invalidas', 'Cargas inválidas'),
    ],
  },
  {
    key: 'uniformes',
    title: 'Uniforme, Licencia y Acceso',
    icon: Shirt,
    fields: [
      text('talla_camisa', 'Talla de camisa'),
      text('talla_pantalon', 'Talla de pantalón'),
      text('talla_zapato', 'Talla de zapato'),
      choice('licencia_conducir_clase', 'Licencia de conducir'),
      date('licencia_conducir_vencimiento', 'Vence la licencia'),
      text('codigo_tarjeta_acceso', 'Tarjeta de acceso'),
    ],
  },
  { key: 'estudios', title: 'Estudios', icon: GraduationCap, fields: [] },
  { key: 'documentos', title: 'Documentos', icon: FileText, fields: [] },
  {
    key: 'observaciones',
    title: 'Observaciones',
    icon: MessageSquareText,
    fields: [{ name: 'observaciones', label: 'Observaciones', type: 'textarea' }],
  },
]

/**
 * Gives the choices of one field. A field with neither `options` nor `list` gets an empty array,
 * and so does one whose list hasn't been passed, so callers needn't check for undefined.
 */
export function optionsOf({ options, list, byName }: FieldDefinition, lists: FileLists): Choice[] {
  if (!list) return options ?? []
  return (lists[list] ?? []).map(entry => {
    // The label is also the value when `byName` is set: an entry with id 2 and the label
    // 'Renuncia' gives 'Renuncia' as its value, where another field would store '2'. Ids become
    // strings because a select's values are strings.
    const label = fullName(entry)
    return { value: byName ? label : String(entry.id), label }
  })
}

/** Where a file that lacks a value begins its edit, other than empty. */
const FALLBACKS: Record<string, string | number | boolean> = {
  horas_semanales: 45,
  dias_vacaciones_base: 15,
  dias_vacaciones_progresivos: 0,
  dias_vacaciones_pendientes: 0,
  cargas_simples: 0,
  cargas_maternales: 0,
  cargas_invalidas: 0,
  tipo_sueldo: 'Mensual',
  forma_pago: 'Transferencia',
  moneda_pago: 'CLP',
  tiene_apv: false,
}

type EditedFile = Record<string, string | number | boolean>

/** What the edit form of a stored file starts from. */
export function editedFile(file: Record<string, unknown>): EditedFile {
  // Fields for new files only are dropped. That keeps `centro_costo_id` out and `centro_costo` in;
  // both carry the label 'Centro de costo', one for each kind of file.
  const fields = FILE_SECTIONS.flatMap(section => section.fields).filter(({ only }) => only !== 'new')
  return Object.fromEntries(
    fields.map(({ name }) => {
      // The cast checks nothing at run time; it trusts the file to hold plain values under these
      // names. Properties that no definition names don't reach the result.
      const stored = file[name] as string | number | boolean | null | undefined
      // Only a stored false turns this off. A file that lacks the value, or holds null, starts
      // with true, which the general rule below couldn't tell apart from false.
      if (name === 'seguro_cesantia') return [name, stored !== false]
      // A null or empty value takes its fallback: `horas_semanales` starts at 45, and
      // `apellido_materno`, which has none, at ''. The inner `??` matters because a fallback may
      // itself be 0 or false and has to survive.
      return [name, stored || (FALLBACKS[name] ?? '')]
    }),
  )
}
