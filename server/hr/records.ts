/*
 * Declares the stored collections of HR: employee files with their documents, the master tables
 * behind the forms, and the events. Two save hooks keep `fecha_ingreso` the same in a person's
 * file and account, and each writes only where the dates differ, so an update on one side settles
 * after one step. Files, documents and events are also offered to phones through `syncTable`,
 * whose `toRow` flattens a record into plain columns and looks up the account, position, file or
 * document kind it points to.
 */
import type { EmployeeDocument, EmployeeFileRecord } from '@/hr/model/employees'
import type { HrEventRecord } from '@/hr/model/events'
import type {
  AcademicTitle,
  AccidentInsurer,
  DocumentKind,
  HealthInsurer,
  PensionFund,
  TerminationCause,
  WeekdayEntry,
} from '@/hr/model/masterTables'
import { positions } from '../accounts/positions'
import { people } from '../accounts/users/records'
import { today } from '../core/days'
import { collection } from '../core/records'
import { syncTable } from '../offline/syncSources'
import { MAY } from './permissions'

// The people. Somebody's file is found by `user_id`.
export const employeeFiles = collection<EmployeeFileRecord>('fichas_empleados', {
  defaults: { tiene_apv: false, seguro_cesantia: true, estudios: [] },
})
export const employeeDocuments = collection<EmployeeDocument>('documentos_empleados')

/**
 * Scans with strict equality and gives the first match; callers have to cope with there being
 * none.
 */
export const fileOf = (userId: number | null | undefined) =>
  employeeFiles.first(({ user_id }) => user_id === userId)

// Account and file know one first day of work, whoever writes it down.
employeeFiles.whenSaved(({ action, record: { user_id, fecha_ingreso } }) => {
  // A removed file, or one without a date, leaves the account alone: clearing the date here
  // doesn't clear it there.
  const person = action === 'removed' || !fecha_ingreso ? undefined : people.find(user_id)
  // This comparison ends the exchange between the two hooks. Without it each update would set off
  // the other.
  if (person && person.fecha_ingreso !== fecha_ingreso) people.update(person.id, { fecha_ingreso })
})
people.whenSaved(({ action, record: { id, fecha_ingreso }, before }) => {
  // `before` lets saves that don't touch the date skip the lookup of the file. Where there is no
  // `before`, a date that is set counts as a change.
  if (action === 'removed' || !fecha_ingreso || fecha_ingreso === before?.fecha_ingreso) return
  const own = fileOf(id)
  if (own && own.fecha_ingreso !== fecha_ingreso) employeeFiles.update(own.id, { fecha_ingreso })
})

// What their forms offer. Banks, kinds of account and cost centres are those of finance.
export const pensionFunds = collection<PensionFund>('afps')
export const healthInsurers = collection<HealthInsurer>('isapres')
export const accidentInsurers = collection<AccidentInsurer>('mutuales')
export const academicTitles = collection<AcademicTitle>('titulos_academicos')
export const documentKinds = collection<DocumentKind>('tipos_documento_rrhh', {
  defaults: { requiere_vencimiento: false },
})
export const terminationCauses = collection<TerminationCause>('causales_termino')
export const weekdayEntries = collection<WeekdayEntry>('dias_laborales', { defaults: { activo: true } })

export const hrEvents = collection<HrEventRecord>('eventos_rrhh', {
  defaults: { todo_el_dia: false, obligatorio: false, requiere_confirmacion: false },
})

// Phones only read them, and the people's own data only those who see the files.
syncTable('rrhh_empleados', {
  records: employeeFiles,
  permission: MAY.seeEmployees,
  // `activo` stays 1 through the last day of work: with `fecha_termino` on 2025-03-31 it turns 0
  // on 1 April. Without an end date it is 1.
  toRow: ({ id, user_id, sucursal, fecha_ingreso, fecha_termino, updated_at }) => {
    const person = people.find(user_id)
    return {
      id,
      user_id,
      rut: person?.numero_documento ?? null,
      nombres: person?.nombre ?? null,
      apellidos: person?.apellido ?? null,
      email: person?.email ?? null,
      telefono: person?.telefono_corporativo ?? null,
      cargo: positions.find(person?.id_cargo)?.nombre_cargo ?? null,
      departamento: sucursal ?? null,
      fecha_ingreso: fecha_ingreso ?? null,
      activo: fecha_termino && fecha_termino.slice(0, 10) < today() ? 0 : 1,
      updated_at,
    }
  },
})
syncTable('rrhh_documentos', {
  records: employeeDocuments,
  permission: MAY.seeEmployees,
  // `empleado_id` is the id of the file, not of the account, so that it matches `id` in the rows
  // of `rrhh_empleados`.
  toRow: ({ id, user_id, nombre_archivo, fecha_documento, fecha_vencimiento, ...document }) => ({
    id,
    empleado_id: fileOf(user_id)?.id ?? null,
    tipo: documentKinds.find(document.id_tipo_documento)?.nombre ?? null,
    nombre: nombre_archivo,
    descripcion: document.observaciones ?? null,
    fecha_emision: fecha_documento ?? null,
    fecha_vencimiento: fecha_vencimiento ?? null,
    updated_at: document.updated_at,
  }),
})
syncTable('rrhh_eventos', {
  records: hrEvents,
  permission: MAY.seeEvents,
  toRow: ({
    id,
    titulo,
    descripcion,
    fecha_inicio,
    fecha_fin,
    ubicacion,
    tipo,
    obligatorio,
    updated_at,
  }) => ({
    id,
    titulo,
    descripcion: descripcion ?? null,
    fecha_inicio,
    fecha_fin: fecha_fin ?? null,
    ubicacion: ubicacion ?? null,
    tipo,
    obligatorio: obligatorio ? 1 : 0,
    updated_at,
  }),
})
