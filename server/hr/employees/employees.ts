/*
 * Runs the employees' personnel files: the list, creating, showing and editing a file, its private
 * documents, the monthly payslip and a free pay calculator. A person and their file are separate
 * records joined by user_id, so somebody can work here without a file and fileOf() may find none.
 * Pay is computed on request by payrollOf() from the file, the approved overtime and the day's
 * indicators, and isn't stored here. Beside the routes, a save hook and a daily job warn when a
 * contract has ended but the account can still sign in.
 */
import { periodName } from '@/hr/model/billing'
import type { EmployeeFileRecord, EmployeeStudy } from '@/hr/model/employees'
import { fullWeek } from '@/hr/model/payroll'
import { fullName } from '@/lib/people'
import { storageUrl } from '@/lib/storageUrl'
import type { BankEntry } from '@/shell/catalogue/bankCatalogues'
import { cities, countries, regions } from '../../accounts/geography/records'
import { MAY as ACCOUNTS } from '../../accounts/permissions'
import { type Person, people, sentPerson } from '../../accounts/users/records'
import { dayIn, dayOf, shownDay, today } from '../../core/days'
import { daily } from '../../core/due'
import type { Fields } from '../../core/fields'
import { guardedFiles } from '../../core/guardedFiles'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { type FieldErrors, invalid, refused } from '../../core/refusals'
import { json, page, redirect } from '../../core/replies'
import { get, post, put, urlOf } from '../../core/routes'
import { permissionsOf, type StaffUser, staffWith } from '../../core/staff'
import { storePrivate } from '../../core/storage'
import {
  date,
  file,
  fileOf as fileKinds,
  idOf,
  image,
  max,
  min,
  number,
  optional,
  required,
  validate,
} from '../../core/validation'
import { accountKinds, banks, costCentres } from '../../finance/records'
import { notify } from '../../shell/notify'
import { approvedOvertime, schedules } from '../attendance/records'
import { indicatorsOn } from '../indicators'
import { daysPaid, payrollOf } from '../payroll'
import { MAY } from '../permissions'
import {
  academicTitles,
  accidentInsurers,
  documentKinds,
  employeeDocuments,
  employeeFiles,
  fileOf,
  healthInsurers,
  pensionFunds,
  terminationCauses,
} from '../records'
import { LABELS, rightsOf, STUDIES, sentFile } from './input'

const KILOBYTES = 10_240
const DOCUMENTS = fileKinds('pdf', 'jpg', 'jpeg', 'png', 'webp')

/**
 * An account without tipo_usuario counts as an employee; any other type than 'colaborador'
 * doesn't, nor does an inactive account.
 */
const isEmployee = ({ estado_usuario, tipo_usuario }: Person) =>
  estado_usuario === 'Activo' && (tipo_usuario ?? 'colaborador') === 'colaborador'

/** Those who work here, with a file or without one. */
const employees = () => people.where(isEmployee)

const named = <Row extends { id: number; nombre: string }>(rows: readonly Row[]) =>
  rows.map(({ id, nombre }) => ({ id, nombre }))

/** Who may change these lists does so from within the file: with all that their entries hold. */
const coded = (rows: readonly BankEntry[]) => rows.map(({ id, nombre, codigo }) => ({ id, nombre, codigo }))

/** What can be chosen, with what the file has already. */
const choices = (own?: EmployeeFileRecord) => ({
  afps: named(pensionFunds.all()),
  isapres: named(healthInsurers.all()),
  mutuales: named(accidentInsurers.all()),
  bancos: coded(banks.all()),
  tiposCuenta: coded(accountKinds.all()),
  causalesTermino: named(terminationCauses.all()),
  horariosTrabajo: named(schedules.where(({ id, activo }) => activo || id === own?.id_horario_trabajo)),
  centrosCosto: named(costCentres.where({ activo: true })),
  supervisores: people
    .where(person => isEmployee(person) || person.id === own?.supervisor_id)
    .map(({ id, nombre, apellido }) => ({ id, nombre, apellido })),
})

/** A stored file is edited by the names of places and cost centres; a new one chooses them. */
function inWords({ id_region, id_ciudad, centro_costo_id }: Partial<EmployeeFileRecord>) {
  // Each name is null when its id is missing or unknown. The store route spreads this after the
  // sent values, so the names looked up here win.
  return {
    region: regions.find(id_region)?.nombre ?? null,
    comuna: cities.find(id_ciudad)?.nombre_ciudad ?? null,
    centro_costo: costCentres.find(centro_costo_id)?.nombre ?? null,
  }
}

/** Rows of a form whose numbers have gaps come as a record. */
const rowsOf = (sent: unknown): unknown[] =>
  typeof sent === 'object' && sent !== null ? Object.values(sent as Fields) : []

/**
 * Checks all the rows before it stores a single file, so a refused form leaves no documents
 * behind. Returns rows ready to be created, with the stored path in archivo; the caller adds the
 * user_id.
 */
async function sentDocuments(input: Fields) {
  const { documentos = [] } = validate(
    {
      'documentos.*.archivo': [required, file, DOCUMENTS, max(KILOBYTES)],
      'documentos.*.id_tipo_documento': [required, idOf(documentKinds)],
      'documentos.*.fecha_documento': [optional, date],
      'documentos.*.fecha_vencimiento': [optional, date],
      'documentos.*.observaciones': [optional, max(1000)],
    },
    { input, labels: { 'documentos.*.id_tipo_documento': 'tipo de documento' } },
  )
  // The default above covers a missing list; this covers one that came as null.
  const rows = documentos ?? []
  const errors: FieldErrors = {}
  // Whether the expiry date is required depends on the kind of document, which the rules above
  // can't express. The faults are gathered and thrown together: a second row without its date
  // gives 'documentos.1.fecha_vencimiento'.
  for (const [index, { id_tipo_documento, fecha_vencimiento }] of rows.entries())
    if (!fecha_vencimiento && documentKinds.find(id_tipo_documento)?.requiere_vencimiento)
      errors[`documentos.${index}.fecha_vencimiento`] = 'Este documento vence: indica cuándo.'
  if (Object.keys(errors).length) throw invalid(errors)
  // The original name is kept beside the stored path, because the download route hands it back as
  // the name of the file.
  return Promise.all(
    rows.map(async ({ archivo, ...document }) => ({
      ...document,
      nombre_archivo: archivo.name,
      archivo: await storePrivate(archivo, 'documentos-empleados'),
    })),
  )
}

/** Whoever works here no longer goes on signing in, until somebody closes the account. */
const isStillOpen = (own: EmployeeFileRecord | undefined) => {
  // Without an end date until is '', which would sort before today, so it is excluded first. A
  // contract that ends today isn't over yet. That first test also guards the own! that follows.
  const until = dayOf(own?.fecha_termino)
  return until !== '' && until < today() && people.find(own!.user_id)?.estado_usuario === 'Activo'
}

/**
 * Called by the save hook and by the daily job, which share the work: a past date is reported when
 * it is entered, a future one on the morning after it. Does nothing while the contract runs or
 * once the account is closed.
 */
function tellOpenAccount(own: EmployeeFileRecord) {
  if (!isStillOpen(own)) return
  const person = people.findOrFail(own.user_id)
  // Everyone who may edit accounts gets a notice of their own, with a link to the account that is
  // to be closed.
  for (const { id } of staffWith(ACCOUNTS.editUsers))
    notify({
      usuario_id: id,
      tipo: 'alerta',
      titulo: 'Cuenta abierta después del contrato',
      mensaje: `El contrato de ${fullName(person)} terminó el ${shownDay(own.fecha_termino)}, y todavía puede entrar.`,
      url: urlOf('users.edit', { user: person.id }),
    })
}

employeeFiles.whenSaved(({ action, record, before }) => {
  // Compares with the record as it was, so later edits to the same file don't repeat the warning.
  // Removing a file warns nobody.
  if (action !== 'removed' && record.fecha_termino !== before?.fecha_termino) tellOpenAccount(record)
})
daily('rrhh.contratos-terminados', '08:00', () => {
  // Tests for yesterday exactly, not for any earlier day: a contract that ended on the 10th is
  // reported on the 11th and not each morning after.
  for (const own of employeeFiles.all()) if (dayOf(own.fecha_termino) === dayIn(-1)) tellOpenAccount(own)
})

/** Pay is corrected after its month, too. */
const endOfLastMonth = () => dayIn(-1, `${today().slice(0, 7)}-01`)
const monthName = (day: string) => {
  // The day is ignored, so '2024-02-29' gives month 2 of 2024.
  const [anio, mes] = day.split('-').map(Number) as [number, number]
  return periodName({ mes, anio })
}

/**
 * Offers two links: one for the current month, without a parameter, and one for the month before.
 * On 2024-03-15 the latter carries mes=2024-02, which the payslip route recognises.
 */
function payslipAddresses(colaborador: number) {
  const address = (more = {}) => urlOf('rrhh.colaboradores.liquidacion', { colaborador, ...more })
  const before = endOfLastMonth()
  return {
    calcularColaboradorUrl: address(),
    liquidacionAnterior: { mes: monthName(before).toLowerCase(), url: address({ mes: before.slice(0, 7) }) },
  }
}

/**
 * The guards of both private folders rest on this one; a visitor without a session is turned away
 * before permissions are read.
 */
const seesFiles = (user: StaffUser | null) => user !== null && permissionsOf(user).includes(MAY.seeEmployees)

export default [
  get('rrhh.colaboradores.index', { permission: MAY.seeEmployees }, visit => {
    // Indexed by person once, since both the filter and each row need to know whether there is a
    // file.
    const files = new Map(employeeFiles.all().map(one => [one.user_id, one]))
    // The files of those who left are still needed: for their last papers, and by law.
    const known = visit.query.ficha === 'antes' ? people.where(person => !isEmployee(person)) : employees()
    // 'sin' keeps people without a file, every other value those with one. So 'antes' works twice:
    // it picks those who left above, and here it drops the ones who never had a file.
    const rows = filtered(known, {
      search: ['nombre', 'apellido', 'numero_documento', 'email'],
      filters: [{ ficha: (person, wanted) => files.has(person.id) === (wanted !== 'sin') }],
      sort: 'nombre',
    })
    const { data, ...place } = paginated(rows, { size: 25 })
    return page('hr/employees/EmployeeIndex', {
      colaboradores: {
        ...place,
        data: data.map(person => {
          const { id, nombre, apellido, numero_documento, cargo, foto_perfil_url, fecha_ingreso } =
            sentPerson(person)
          // The hiring date in the file goes before the one on the account, which is the fallback
          // for people without a file.
          const own = files.get(id)
          return {
            id,
            nombre,
            apellido,
            numero_documento,
            foto_perfil_url,
            cargo: cargo?.nombre_cargo ?? null,
            fecha_ingreso: own?.fecha_ingreso ?? fecha_ingreso,
            tiene_ficha: own !== undefined,
          }
        }),
      },
      filters: sentFilters(),
      canCreate: rightsOf(visit).canEdit,
    })
  }),

  get('rrhh.colaboradores.create', { permission: MAY.editEmployees }, visit => {
    // People who have a file are taken out of the choice, as the store route would refuse them.
    const known = new Set(employeeFiles.all().map(({ user_id }) => user_id))
    const { canEditPrevisional, canEditSalario } = rightsOf(visit)
    // elegido preselects a person from the address: usuario=12 gives 12, while a missing value or
    // one that isn't a number gives null.
    return page('hr/employees/EmployeeCreate', {
      usuariosSinFicha: employees()
        .filter(({ id }) => !known.has(id))
        .map(({ id, nombre, apellido, numero_documento, fecha_ingreso }) => ({
          id,
          nombre,
          apellido,
          numero_documento,
          fecha_ingreso,
        })),
      elegido: Number(visit.query.usuario) || null,
      ...choices(),
      paises: countries.all(),
      titulosAcademicos: academicTitles.all().map(({ id, nombre, nivel }) => ({ id, nombre, nivel })),
      tiposDocumento: documentKinds
        .all()
        .map(({ id, nombre, requiere_vencimiento }) => ({ id, nombre, requiere_vencimiento })),
      canEditPrevisional,
      canEditSalario,
    })
  }),

  post('rrhh.colaboradores.store', { permission: MAY.editEmployees }, async visit => {
    const { user_id, licencia_conducir_foto_frente, licencia_conducir_foto_reverso } = validate(
      {
        user_id: [required, idOf(people)],
        licencia_conducir_foto_frente: [optional, image, max(KILOBYTES)],
        licencia_conducir_foto_reverso: [optional, image, max(KILOBYTES)],
      },
      { labels: LABELS },
    )
    // Asked early, before any upload is stored, and reported at the field itself. It is asked
    // again below, because storing takes time.
    if (fileOf(user_id)) throw invalid({ user_id: 'Esta persona ya tiene una ficha.' })
    const values = sentFile(visit)
    // Taken from the raw input and turned into plain lists, so that the '*' rules get an array:
    // rows sent as 0 and 2 become 0 and 1.
    const input = {
      estudios: rowsOf(visit.input.estudios),
      documentos: rowsOf(visit.input.documentos),
    }
    const { estudios } = validate(STUDIES, { input, labels: LABELS })
    // The studies were validated first, so faults there stop the request before any document is
    // stored.
    const documents = await sentDocuments(input)
    // A photo that wasn't sent becomes null, so both fields are written either way.
    const photo = (sent: File | null | undefined) => (sent ? storePrivate(sent, 'licencias') : null)
    const [front, reverse] = await Promise.all([
      photo(licencia_conducir_foto_frente),
      photo(licencia_conducir_foto_reverso),
    ])
    // A colleague may have opened the file while the documents were being stored.
    if (fileOf(user_id)) throw refused('Esta persona ya tiene una ficha.')
    // No await stands between the second check and this line, so within this process no other
    // request can open the same file in between. An await added here would bring that gap back.
    employeeFiles.create({
      ...values,
      ...inWords(values),
      user_id,
      estudios: (estudios ?? []) as EmployeeStudy[],
      licencia_conducir_foto_frente: front,
      licencia_conducir_foto_reverso: reverse,
    })
    // Documents hang on the person, not on the file's id; the show route finds them again by
    // user_id.
    for (const document of documents) employeeDocuments.create({ ...document, user_id })
    return redirect('rrhh.colaboradores.show', { colaborador: user_id }).with({ success: 'Ficha creada' })
  }),

  get('rrhh.colaboradores.show', { permission: MAY.seeEmployees }, visit => {
    const person = people.findOrFail(visit.params.colaborador)
    const own = fileOf(person.id)
    // Somebody without a file gets an empty object for it. choices(own) keeps the present schedule
    // and supervisor in the lists even when they are no longer active. cuentaAbierta is false or
    // an object, whose url is null for those who can't edit accounts. The payslip links are added
    // just for those who may calculate pay.
    return page('hr/employees/EmployeeShow', {
      colaborador: {
        ...sentPerson(person),
        ficha_empleado: own ?? {},
        documentos: employeeDocuments.where({ user_id: person.id }).map(document => ({
          ...document,
          tipo: documentKinds.find(document.id_tipo_documento)?.nombre ?? null,
        })),
      },
      ...choices(own),
      ...rightsOf(visit),
      cuentaAbierta: isStillOpen(own) && {
        url: permissionsOf(visit.user).includes(ACCOUNTS.editUsers)
          ? urlOf('users.edit', { user: person.id })
          : null,
      },
      ...(permissionsOf(visit.user).includes(MAY.calculatePay) && payslipAddresses(person.id)),
    })
  }),

  put(
    'rrhh.colaboradores.update',
    { permission: [MAY.editEmployees, MAY.editPension, MAY.editPay] },
    visit => {
      const { id } = people.findOrFail(visit.params.colaborador)
      const known = fileOf(id)
      // known may be undefined, for a person without a file. Then an empty one is created and
      // updated at once, so the save hook still sees the end date change from nothing to what was
      // sent.
      const values = sentFile(visit, known)
      // A new one begins empty, so that two people who fill it in at once read of each other.
      employeeFiles.update((known ?? employeeFiles.create({ user_id: id })).id, values)
      return redirect('rrhh.colaboradores.show', { colaborador: id }).with({ success: 'Ficha actualizada' })
    },
  ),

  post(
    'rrhh.colaboradores.liquidacion',
    { path: '/rrhh/colaboradores/{colaborador}/liquidacion', permission: MAY.calculatePay },
    ({ params, query }) => {
      const { id } = people.findOrFail(params.colaborador)
      const own = fileOf(id)
      // Stops for a missing file as well as for a base pay that is empty or 0.
      if (!own?.sueldo_base) return json({ error: 'La ficha no tiene un sueldo base.' }, 422)
      if (/honorarios/i.test(own.tipo_contrato ?? ''))
        return json({ error: 'Con contrato a honorarios no hay liquidación: se paga contra su boleta.' }, 422)
      const before = endOfLastMonth()
      // On 2024-03-15, mes=2024-02 gives 2024-02-29, the last day of that month. Without the
      // parameter, or with 2023-11, the day is today. The day chosen here also fixes the
      // indicators, the overtime and the month's name.
      const day = before.startsWith(String(query.mes)) ? before : today()
      const [from, until] = [dayOf(own.fecha_ingreso), dayOf(own.fecha_termino)]
      // Covers people who start or leave within the month. No days at all is refused below, since
      // a payslip would have nothing to pay.
      const dias = daysPaid(day, from, until)
      if (!dias) {
        // With no days to pay, a start after the chosen day is one reason; otherwise the message
        // takes it that the contract had ended.
        const error =
          from > day ? `Empieza el ${shownDay(from)}` : `Su contrato terminó el ${shownDay(until)}`
        return json(
          { error: `${error}: en ${monthName(day).toLowerCase()} no hay sueldo que liquidar.` },
          422,
        )
      }
      const indicators = indicatorsOn(day)
      // The factor that turns base pay into pesos. An empty currency counts as CLP and lower case
      // is accepted; with uf at 38,000, a base of 25 UF becomes 950,000. Any other currency finds
      // no entry and is refused below, not taken for pesos.
      const rate = { CLP: 1, UF: indicators.uf }[(own.moneda_pago || 'CLP').toUpperCase()]
      if (!rate)
        return json(
          {
            error: `El sueldo base está en ${own.moneda_pago}: pásalo a pesos con el cambio del día, y calcúlalo en la Calculadora de Sueldos.`,
          },
          422,
        )
      // The file is spread first, so the values worked out here replace its own. Weekly hours of 0
      // or none fall back to a full week for that day. apv_monto counts solely while tiene_apv is
      // set. A contract text with 'plazo' or 'obra', such as 'Plazo fijo', isn't indefinite; a
      // missing one is.
      const pay = {
        ...own,
        sueldo_base: own.sueldo_base * rate,
        dias,
        horas_semanales: own.horas_semanales || fullWeek(day),
        horas_extra: approvedOvertime(id, { month: day.slice(0, 7), from, until }),
        afp: pensionFunds.find(own.id_afp),
        isapre_uf: own.isapre_cotizacion_uf,
        apv_monto: own.tiene_apv ? own.apv_monto : 0,
        es_indefinido: !/plazo|obra/i.test(own.tipo_contrato ?? ''),
        mutual_tasa: accidentInsurers.find(own.id_mutual)?.tasa,
      }
      return { ...payrollOf(pay, indicators), mes: monthName(day) }
    },
  ),

  get('rrhh.calculadora-sueldos', { permission: MAY.calculatePay }, () =>
    page('hr/payroll/CalculadoraSueldos', { afps: named(pensionFunds.all()) }),
  ),
  post('rrhh.calculadora-sueldos.calcular', { permission: MAY.calculatePay }, () => {
    // Shared by the optional amounts, which may be left out or 0. The base pay has its own rule,
    // as it is required and starts at 1.
    const pesos = [optional, number, min(0), max(999_999_999)] as const
    const { id_afp, ...pay } = validate(
      {
        sueldo_base: [required, number, min(1), max(999_999_999)],
        gratificacion: [optional, max(20)],
        bonos: pesos,
        movilizacion: pesos,
        colacion: pesos,
        viatico: pesos,
        desgaste_herramientas: pesos,
        id_afp: [optional, idOf(pensionFunds)],
        sistema_salud: [optional, max(20)],
        isapre_uf: [optional, number, min(0), max(1000)],
        apv_monto: pesos,
        apv_regimen: [optional, max(1)],
        horas_extra: [optional, number, min(0), max(300)],
        horas_semanales: [optional, number, min(1), max(168)],
      },
      { labels: { sueldo_base: 'sueldo base', horas_semanales: 'horas semanales' } },
    )
    // Uses the form alone and no employee's file, with the indicators asked for without a day. The
    // pension fund's id is exchanged for its record, as payrollOf() takes it.
    return payrollOf({ ...pay, afp: pensionFunds.find(id_afp) }, indicatorsOn())
  }),

  guardedFiles('documentos-empleados', ({ user }, address) => {
    if (!seesFiles(user)) return null
    // Stored paths are turned into addresses before comparing, as the request comes with an
    // address. A file that no document names stays closed.
    const document = employeeDocuments.first(({ archivo }) => storageUrl(archivo) === address)
    return document && { name: document.nombre_archivo }
  }),
  guardedFiles('licencias', ({ user }, address) => {
    if (!seesFiles(user)) return null
    // A file may have one photo, both or none, so the empty path is ruled out before it is turned
    // into an address.
    const isOf = (path: string | null | undefined) => Boolean(path) && storageUrl(path!) === address
    return employeeFiles.first(
      own => isOf(own.licencia_conducir_foto_frente) || isOf(own.licencia_conducir_foto_reverso),
    )
      ? {}
      : null
  }),
]
