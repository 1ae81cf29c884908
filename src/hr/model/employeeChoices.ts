/*
 * Holds the choices offered for an employee's file and the rules for reading and writing its
 * fields. Stored texts are matched to a choice without regard to letter case, and each field name
 * is mapped to one of three rights that decide whether it may be written. The lists for bonus,
 * health system and savings regime come from the payroll model, so both use the same values. A
 * separate helper words the time since a first day.
 */
import { GRATIFICATIONS, HEALTH_SYSTEMS, SAVINGS_REGIMES } from '@/hr/model/payroll'

export type Choice = { value: string; label: string }
/**
 * For lists whose stored value is the very text on screen: rewording such a label also changes the
 * value, and files that hold the old wording no longer match it.
 */
const same = (...labels: string[]): Choice[] => labels.map(label => ({ value: label, label }))

/** Words of the employees' files. Older files have them in other letter cases. */
export const CHOICES = {
  sexo: same('Femenino', 'Masculino', 'Otro'),
  estado_civil: same('Soltero/a', 'Casado/a', 'Conviviente civil', 'Divorciado/a', 'Viudo/a'),
  tipo_contrato: same('Indefinido', 'Plazo fijo', 'Por obra', 'Honorarios'),
  modalidad_contrato: same('Directo', 'Subcontrato', 'Servicios transitorios'),
  modalidad_trabajo: [
    { value: 'presencial', label: 'Presencial' },
    { value: 'remoto', label: 'Remoto' },
    { value: 'hibrido', label: 'Híbrido' },
  ],
  jornada_laboral: same('Completa', 'Parcial', 'Por turnos', 'Sin control de horario'),
  tipo_sueldo: [
    { value: 'mensual', label: 'Mensual' },
    { value: 'semanal', label: 'Semanal' },
    { value: 'diario', label: 'Diario' },
    { value: 'por_hora', label: 'Por hora' },
  ],
  gratificacion: GRATIFICATIONS,
  forma_pago: [
    { value: 'transferencia', label: 'Transferencia' },
    { value: 'vale_vista', label: 'Vale vista' },
    { value: 'cheque', label: 'Cheque' },
    { value: 'efectivo', label: 'Efectivo' },
  ],
  moneda_pago: [
    { value: 'CLP', label: 'Pesos (CLP)' },
    { value: 'USD', label: 'Dólares (USD)' },
    { value: 'UF', label: 'UF' },
  ],
  sistema_salud: HEALTH_SYSTEMS,
  fonasa_tramo: same('A', 'B', 'C', 'D'),
  apv_regimen: SAVINGS_REGIMES,
  licencia_conducir_clase: same('A1', 'A2', 'A3', 'A4', 'A5', 'B', 'C', 'D', 'E', 'F'),
} satisfies Record<string, Choice[]>

export const STUDY_LEVELS: Choice[] = [
  { value: 'basica', label: 'Educación Básica' },
  { value: 'media', label: 'Educación Media' },
  { value: 'tecnica', label: 'Técnico Profesional' },
  { value: 'universitaria', label: 'Universitaria' },
  { value: 'postgrado', label: 'Postgrado / Magíster' },
  { value: 'doctorado', label: 'Doctorado' },
  { value: 'diplomado', label: 'Diplomado' },
  { value: 'curso', label: 'Curso / Certificación' },
]
export const STUDY_STATES: Choice[] = [
  { value: 'cursando', label: 'Cursando' },
  { value: 'completo', label: 'Completo' },
  { value: 'incompleto', label: 'Incompleto' },
  { value: 'egresado', label: 'Egresado' },
  { value: 'titulado', label: 'Titulado' },
]

/** "Mensual" is "mensual": the choice that a stored text means, whatever its letter case. */
export const choiceOf = (choices: readonly Choice[], stored: unknown): Choice | undefined => {
  // Null and undefined become an empty text, which matches none of the lists here, so the result
  // is undefined rather than a first choice.
  const wanted = String(stored ?? '').toLowerCase()
  return choices.find(({ value }) => value.toLowerCase() === wanted)
}

/** Which right each field takes: pay and pension are nobody's who may only correct a phone number. */
const PAY_FIELDS = [
  'sueldo_base',
  'tipo_sueldo',
  'gratificacion',
  'forma_pago',
  'id_banco',
  'id_tipo_cuenta_banco',
  'banco_numero_cuenta',
  'moneda_pago',
]
const PENSION_FIELDS = [
  'sistema_salud',
  'fonasa_tramo',
  'id_isapre',
  'isapre_plan',
  'isapre_cotizacion_uf',
  'id_afp',
  'tiene_apv',
  'apv_monto',
  'apv_regimen',
  'id_mutual',
  'seguro_cesantia',
]

export type FileRights = { canEdit: boolean; canEditPrevisional: boolean; canEditSalario: boolean }

/**
 * The three rights don't imply one another: `sueldo_base` asks only for `canEditSalario`, `id_afp`
 * only for `canEditPrevisional`, and `talla_camisa` for `canEdit`. A name in neither list falls
 * under `canEdit`, so a new pay or pension field has to be added to its list to be held back.
 */
export function mayWrite(field: string, rights: FileRights): boolean {
  if (PAY_FIELDS.includes(field)) return rights.canEditSalario
  return PENSION_FIELDS.includes(field) ? rights.canEditPrevisional : rights.canEdit
}

const YEAR = 365.25 * 86_400_000
/**
 * Twelve of these months make 365.28 days, slightly more than `YEAR`, so the months left over
 * never reach 12.
 */
const MONTH = 30.44 * 86_400_000

/** "3 años, 2 meses"; "-" without a first day, and before it. */
export function seniority(start: Date | null, now = Date.now()): string {
  // A missing start takes the same way as one in the future: both give a negative span.
  const span = start ? now - start.getTime() : -1
  if (span < 0) return '-'
  // Average lengths, not calendar dates: 400 days are one year with 34.75 days left, hence "1
  // años, 1 meses".
  return `${Math.floor(span / YEAR)} años, ${Math.floor((span % YEAR) / MONTH)} meses`
}
