/** What a new employee's file starts from. */
const START = {
  user_id: '',
  numero_ficha: '',
  apellido_materno: '',
  fecha_nacimiento: '',
  sexo: '',
  estado_civil: '',
  nacionalidad: '',
  id_pais: null as number | null,
  id_region: null as number | null,
  id_ciudad: null as number | null,
  titulo_profesional: '',
  contacto_emergencia_nombre: '',
  contacto_emergencia_telefono: '',
  contacto_emergencia_parentesco: '',
  fecha_ingreso: '',
  fecha_inicio_contrato: '',
  fecha_renovacion: '',
  fecha_termino: '',
  causal_termino: '',
  tipo_contrato: '',
  modalidad_contrato: '',
  modalidad_trabajo: '',
  jornada_laboral: '',
  id_horario_trabajo: '',
  horas_semanales: '',
  supervisor_id: '',
  centro_costo_id: '',
  sucursal: '',
  anexo_telefono: '',
  sueldo_base: '',
  tipo_sueldo: 'mensual',
  gratificacion: '',
  forma_pago: 'transferencia',
  id_banco: '',
  id_tipo_cuenta_banco: '',
  banco_numero_cuenta: '',
  moneda_pago: 'CLP',
  sistema_salud: 'fonasa',
  fonasa_tramo: '',
  id_afp: '',
  id_isapre: '',
  isapre_plan: '',
  isapre_cotizacion_uf: '',
  id_mutual: '',
  tiene_apv: false,
  apv_monto: '',
  apv_regimen: '',
  seguro_cesantia: true,
  dias_vacaciones_base: '15',
  dias_vacaciones_progresivos: '0',
  dias_vacaciones_pendientes: '0',
  cargas_simples: '0',
  cargas_maternales: '0',
  cargas_invalidas: '0',
  talla_camisa: '',
  talla_pantalon: '',
  talla_zapato: '',
  licencia_conducir_clase: '',
  licencia_conducir_vencimiento: '',
  codigo_tarjeta_acceso: '',
  observaciones: '',
}

/** `clave` tells rows apart on the screen, and isn't sent. */
export const newStudy = (clave: number) => ({
  clave,
  nivel: '',
  institucion: '',
  titulo_obtenido: '',
  id_titulo_academico: '',
  especialidad: '',
  anio_inicio: '',
  anio_termino: '',
  estado: '',
  observaciones: '',
})
/**
 * Derived from the blank row, so a field added to `newStudy` is in the type, and in the body once
 * it is filled.
 */
export type StudyRow = ReturnType<typeof newStudy>

/**
 * `clave` has to differ between rows, as for studies. Until `archivo` is set the row isn't sent,
 * whatever else it says.
 */
export const newDocument = (clave: number) => ({
  clave,
  id_tipo_documento: '',
  archivo: null as File | null,
  fecha_documento: '',
  fecha_vencimiento: '',
  observaciones: '',
})
export type DocumentRow = ReturnType<typeof newDocument>

/**
 * The plain values sit beside the rows and the two photos, and `registrationBody` treats these
 * groups differently. A new property that isn't a plain value must be taken out there too, or it
 * would be sent as its string form.
 */
export type Registration = typeof START & {
  estudios: StudyRow[]
  documentos: DocumentRow[]
  licencia_conducir_foto_frente: File | null
  licencia_conducir_foto_reverso: File | null
}

/** Somebody with an account. Their first day of work is known there already. */
type Account = { id: number; fecha_ingreso?: string | null }
/**
 * Keeps the first ten characters, so '2024-03-01T00:00:00' becomes '2024-03-01'. Without a person
 * or a date it gives '', which the body leaves out.
 */
export const firstDayOf = (person: Account | undefined) => person?.fecha_ingreso?.slice(0, 10) ?? ''

/**
 * The account's values come after the spread so that they replace the blanks in `START`. Each call
 * makes its own arrays, so two forms never share rows.
 */
export const startingRegistration = (person?: Account): Registration => ({
  ...START,
  user_id: person ? String(person.id) : '',
  fecha_ingreso: firstDayOf(person),
  estudios: [],
  documentos: [],
  licencia_conducir_foto_frente: null,
  licencia_conducir_foto_reverso: null,
})

/**
 * False and 0 count as given; a plain truth test would drop the false of `tiene_apv` from the
 * body.
 */
const isGiven = (value: unknown) => value !== null && value !== undefined && value !== ''
/**
 * `clave` is removed before the test. It is always filled, so with it every blank row would seem
 * worth sending.
 */
const studyFields = ({ clave: _, ...fields }: StudyRow) =>
  Object.entries(fields).filter(([, value]) => isGiven(value))

/** Whether a row goes out; the server counts only those. */
export const isSentStudy = (row: StudyRow) => studyFields(row).length > 0
/**
 * The file alone decides: a row with a type and dates but no file stays behind, by the same rule
 * as in `registrationBody`.
 */
export const isSentDocument = ({ archivo }: DocumentRow) => archivo !== null

/** The body as the server reads it: what is empty stays out, and rows keep their places. */
export function registrationBody(form: Registration): FormData {
  // Takes the rows and photos out first, so that `fields` holds only values that `String` can
  // write.
  const { estudios, documentos, licencia_conducir_foto_frente, licencia_conducir_foto_reverso, ...fields } =
    form
  const body = new FormData()
  for (const [name, value] of Object.entries(fields)) if (isGiven(value)) body.append(name, String(value))
  // The index is the row's place in the form, blank rows included. If the first of two studies is
  // blank, the second still goes as `estudios[1][nivel]`, and no `estudios[0]` is sent.
  for (const [index, row] of estudios.entries())
    for (const [name, value] of studyFields(row)) body.append(`estudios[${index}][${name}]`, String(value))
  // A File is appended as it is; passing it through `String` would send text instead of its
  // content.
  if (licencia_conducir_foto_frente)
    body.append('licencia_conducir_foto_frente', licencia_conducir_foto_frente)
  if (licencia_conducir_foto_reverso)
    body.append('licencia_conducir_foto_reverso', licencia_conducir_foto_reverso)
  for (const [index, { clave: _, archivo, ...document }] of documentos.entries()) {
    if (!archivo) continue
    body.append(`documentos[${index}][archivo]`, archivo)
    // Unlike a study's, a document's empty fields are sent as well, so a row with only a file
    // still carries its four other names.
    for (const [name, value] of Object.entries(document)) body.append(`documentos[${index}][${name}]`, value)
  }
  return body
}

type Title = { id: number; nombre: string; nivel: string }
/** Without a level every title can be chosen. */
export const titlesFor = (titles: readonly Title[], nivel: string) =>
  titles
    .filter(title => !nivel || title.nivel === nivel)
    .map(({ id, nombre }) => ({ value: String(id), label: nombre }))

type Kind = { id: number; nombre: string; requiere_vencimiento?: boolean }
/**
 * `chosen` is a select's string, so it is parsed before the comparison. An empty one gives NaN,
 * which equals no id, and the result is false; so it is for an unknown id or a kind without the
 * flag.
 */
export const mustExpire = (kinds: readonly Kind[], chosen: string): boolean =>
  kinds.find(({ id }) => id === Number.parseInt(chosen, 10))?.requiere_vencimiento === true
