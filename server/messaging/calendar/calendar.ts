/*
 * Serves the appointment calendar: a page with the appointments of a period, their figures and the
 * lists its forms need, and the routes that write appointments, professionals and availability
 * rules. Creating an appointment and correcting a whole one both pass through sentAppointment,
 * while a request with nothing but a state goes through changeState. The record is saved before
 * announce gets its id, and a clash with another appointment only adds a warning to the redirect.
 * Professionals and rules use the shared resource routes, with hooks here for what the rule of a
 * single field cannot express.
 */
import { counted } from '@/lib/format'
import {
  type Appointment,
  type AppointmentState,
  type AppointmentStats,
  type AvailabilityRule,
  appointmentStates,
  clashOf,
  clashText,
  nextStates,
  type Professional,
  professionalName,
  shortTime,
  stateOf,
  takesPlace,
} from '@/messaging/model/appointments'
import { wantsJson } from '../../core/context'
import { dayIn, today } from '../../core/days'
import { filtered } from '../../core/lists'
import type { Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { backToList, page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, post, put } from '../../core/routes'
import { permissionsOf, staffWith, users } from '../../core/staff'
import {
  date,
  email,
  flag,
  idOf,
  integer,
  list,
  matches,
  max,
  min,
  oneOf,
  optional,
  type Rule,
  required,
  validate,
} from '../../core/validation'
import { MAY } from '../permissions'
import { announce } from './announce'
import { appointments, availabilityRules, professionals } from './records'

/**
 * Two-digit hours from 00:00 to 23:59: both 9:30 and 10:40:00 fail. The fixed width is what lets
 * sentAppointment compare hours as text.
 */
const TIME = matches(/^([01]\d|2[0-3]):[0-5]\d$/)
const READS = [MAY.seeCalendar, MAY.writeCalendar]
const writes = { permission: MAY.writeCalendar }

/** The weeks that a calendar shows of the present month. */
function shownMonth() {
  const first = `${today().slice(0, 7)}-01`
  // Thirty-one days after the first of a month is always in the next one: 2026-02-01 gives
  // 2026-03-04, cut back to 2026-03-01. The day before that is the last of the month, whatever its
  // length.
  const next = `${dayIn(31, first).slice(0, 7)}-01`
  const last = dayIn(-1, next)
  // Counts from Monday as 0 to Sunday as 6, while getUTCDay starts with Sunday. Reading noon UTC
  // in UTC keeps the server's time zone from moving the day.
  const weekday = (day: string) => (new Date(`${day}T12:00Z`).getUTCDay() + 6) % 7
  // February 2026 begins on a Sunday (6) and ends on a Saturday (5), so the range goes from Monday
  // 2026-01-26 to Sunday 2026-03-01.
  return { desde: dayIn(-weekday(first), first), hasta: dayIn(6 - weekday(last), last) }
}

/**
 * A stored nombre_completo is blanked before professionalName runs, so the name sent to the page
 * does not come from that field.
 */
const shownProfessional = (professional: Saved<Professional>) => ({
  ...professional,
  nombre_completo: professionalName({ ...professional, nombre_completo: undefined }),
})

/**
 * The professional is looked up at each call, so the page gets the present name and colour.
 * Without a match it is null, and the name kept in the appointment itself still travels in the
 * spread.
 */
function shown(appointment: Saved<Appointment>) {
  const professional = professionals.find(appointment.id_profesional)
  return { ...appointment, profesional: professional ? shownProfessional(professional) : null }
}

/**
 * Figures for just the rows passed in. The total includes 'reprogramada', which has no figure of
 * its own, so the five states can add up to less than the total.
 */
function countsOf(rows: readonly Appointment[]): AppointmentStats {
  const count = (state: AppointmentState) => rows.filter(row => stateOf(row) === state).length
  return {
    total: rows.length,
    pendientes: count('pendiente'),
    confirmadas: count('confirmada'),
    completadas: count('completada'),
    canceladas: count('cancelada'),
    no_asistieron: count('no_asistio'),
    por_profesional: professionals.all().flatMap(professional => {
      // A professional without rows is dropped by the empty array. Rows whose professional was
      // removed, or that have none, appear in no entry here.
      const total = rows.filter(({ id_profesional }) => id_profesional === professional.id).length
      const { id, color } = professional
      return total ? [{ profesional: { id, nombre: professionalName(professional), color }, total }] : []
    }),
  }
}

/** Colleagues may book an hour twice, but not without knowing it. */
function clashNews(appointment: Saved<Appointment>): { warning?: string } {
  // The appointment is already stored when this runs, so the rows of its day include it too. One
  // that does not take place skips the search and brings no warning.
  const other =
    takesPlace(appointment) && clashOf(appointment, appointments.where({ fecha: appointment.fecha }))
  const who = professionals.find(appointment.id_profesional)
  return other && who ? { warning: `${professionalName(who)} ya tenía una cita de ${clashText(other)}.` } : {}
}

/** Appointments outlive their professional, and can still be corrected. */
const professionalFor = (record?: Appointment): Rule<number> => ({
  // With a record of professional 7, since removed, a sent "7" finds nobody but equals the
  // record's own number and stays valid. An unknown "8" gives undefined, as does "7" on a new
  // appointment.
  read: sent =>
    professionals.find(sent as string)?.id ??
    (record?.id_profesional === Number(sent) ? record.id_profesional : undefined),
})

/**
 * Validates a whole appointment, a new one without a record and a correction with it. Stored hours
 * may carry seconds, as in 10:40:00, which TIME does not match, so the record is also handed over
 * with its hours shortened.
 */
function sentAppointment(record?: Saved<Appointment>) {
  const sent = validate(
    {
      cliente_nombre: [required, max(255)],
      cliente_telefono: [optional, max(30)],
      cliente_email: [optional, email, max(255)],
      fecha: [required, date],
      hora_inicio: [required, TIME],
      hora_fin: [required, TIME],
      estado: [optional, oneOf(...appointmentStates.values)],
      notas: [optional, max(2000)],
      id_agente_asignado: [optional, idOf(users)],
      id_profesional: [optional, professionalFor(record)],
    },
    {
      record,
      labels: {
        cliente_nombre: 'nombre del cliente',
        cliente_email: 'email',
        hora_inicio: 'hora inicio',
        hora_fin: 'hora fin',
      },
      shown: record && {
        ...record,
        hora_inicio: shortTime(record.hora_inicio),
        hora_fin: shortTime(record.hora_fin),
      },
    },
  )
  // Text order is time order here because TIME forces two digits. Equal hours are refused too, and
  // so is a span over midnight: 00:15 sorts before 23:30.
  if (sent.hora_fin <= sent.hora_inicio)
    throw invalid({ hora_fin: 'La hora de fin debe ser posterior a la de inicio.' })
  // The name is copied into the appointment only when it is new or changes hands. With the same
  // professional the key is left out of the result, so a correction does not rewrite the old name,
  // even if the professional has been removed.
  const professional = professionals.find(sent.id_profesional)
  return {
    ...sent,
    estado: sent.estado ?? record?.estado ?? 'pendiente',
    // Past appointments go on saying with whom they were.
    ...(record && record.id_profesional === sent.id_profesional
      ? {}
      : { profesional_nombre: professional ? professionalName(professional) : null }),
  }
}

/** A press on a state means the appointment as it was on the screen: a colleague or a bot may have been quicker. */
function changeState(appointment: Saved<Appointment>) {
  const { estado } = validate({ estado: [required, oneOf(...appointmentStates.values)] })
  const present = stateOf(appointment)
  // The choice is checked against the state stored now, not the one the browser showed. If a bot
  // cancelled meanwhile, only the steps that nextStates lists after a cancellation are accepted.
  if (!nextStates[present].includes(estado)) {
    const label = appointmentStates.label(present).toLowerCase()
    throw refused(`Esta cita ya está ${label}: otra persona o un bot la cambió.`)
  }
  return appointments.update(appointment.id, { estado })
}

/** Bots would look for any other writing in vain. */
const realDay: Rule = {
  // Follows the convention that a check returns false when all is well and the message otherwise.
  check: value => {
    const day = String(value)
    // The pattern alone would let 2026-02-30 through. Parsing either rolls it into March, so that
    // the text no longer starts with the same day, or gives an invalid date, whose toJSON is null;
    // both count as not real.
    const isReal = /^\d{4}-\d\d-\d\d$/.test(day) && new Date(`${day}T00:00Z`).toJSON()?.startsWith(day)
    return !isReal && `«${day}» no es una fecha válida: escríbela como 2026-12-25.`
  },
}

export default [
  get('whatsapp.calendario.index', { permission: READS }, ({ query, user }) => {
    const usual = shownMonth()
    // An empty value in the address falls back to the month as well, since || is used rather than
    // ??.
    const desde = String(query.desde || usual.desde)
    const hasta = String(query.hasta || usual.hasta)
    // Days written as YYYY-MM-DD sort as text, and both ends of the range belong to it.
    const rows = filtered(
      appointments.where(({ fecha }) => fecha >= desde && fecha <= hasta),
      {
        filters: [
          { profesional: ({ id_profesional }, id) => id_profesional === Number(id) },
          { estado: (row, state) => stateOf(row) === state },
        ],
        sort: 'fecha',
      },
    )
    // The figures are counted from the same filtered rows as the list. The usuarios list is empty
    // for a visitor without writeCalendar; that test reads the visitor, whereas in the map below
    // it user is the rest of the colleague's record.
    return page('messaging/calendar/AppointmentCalendar', {
      citas: rows.map(shown),
      estadisticas: countsOf(rows),
      profesionales: professionals.all().map(shownProfessional),
      agentes: staffWith(MAY.seeCalendar).map(({ id, nombre, apellido }) => ({ id, nombre, apellido })),
      disponibilidades: availabilityRules.all(),
      // Only who edits professionals links them with colleagues.
      usuarios: users
        .where(one => one.estado_usuario === 'Activo' && permissionsOf(user).includes(MAY.writeCalendar))
        .map(({ id, nombre, apellido, google_linked = false, ...user }) => ({
          id,
          nombre,
          apellido,
          google_linked,
          google_email: google_linked && 'google_email' in user ? user.google_email : null,
        })),
      filtros: { profesional: query.profesional, estado: query.estado, desde, hasta },
    })
  }),

  post('whatsapp.calendario.citas.store', writes, () => {
    // Creation comes first because announce needs the id. A clash does not undo it: the redirect
    // carries both the success text and the warning.
    const cita = appointments.create(sentAppointment())
    announce(cita.id)
    return backToList('whatsapp.calendario.index').with({
      success: 'Cita creada correctamente.',
      ...clashNews(cita),
    })
  }),

  // The whole record, or its state alone.
  put('whatsapp.calendario.citas.update', writes, visit => {
    const record = appointments.findOrFail(visit.params.cita)
    // True only when estado is the single key sent. With estado and notas the join gives
    // "estado,notas", and the whole record is validated.
    const isState = Object.keys(visit.input).join() === 'estado'
    const saved = isState ? changeState(record) : appointments.update(record.id, sentAppointment(record))
    announce(saved.id)
    // Callers that want JSON get the appointment with its professional, ready to replace the one
    // they show; the clash warning goes only with the redirect.
    if (wantsJson(visit)) return { success: true, cita: shown(saved) }
    return backToList('whatsapp.calendario.index').with({
      success: 'Cita actualizada correctamente.',
      ...clashNews(saved),
    })
  }),

  ...resource<Professional>('whatsapp.calendario.profesionales', {
    records: professionals,
    permission: MAY.writeCalendar,
    only: ['store', 'update', 'destroy'],
    listRoute: 'whatsapp.calendario.index',
    event: 'Cita',
    rules: {
      nombre: [required, max(100)],
      apellido: [optional, max(100)],
      especialidad: [optional, max(150)],
      color: [optional, matches(/^#[0-9a-f]{6}$/i)],
      foto_url: [optional, matches(/^(https:\/\/|\/storage\/)/), max(500)],
      horarios_disponibles: [optional, list],
      'horarios_disponibles.*': [TIME],
      id_usuario: [optional, idOf(users)],
      google_sync_enabled: [optional, flag],
    },
    labels: { id_usuario: 'usuario vinculado', foto_url: 'foto' },
    texts: {
      stored: 'Profesional creado correctamente.',
      updated: 'Profesional actualizado correctamente.',
      destroyed: 'Profesional eliminado.',
    },
    // Synchronising stays on only if it was asked for and the linked colleague has a Google
    // account connected. Without a linked colleague it is stored as false, whatever was sent.
    saving: values => ({
      ...values,
      // An empty list would leave nothing to choose in the appointments' form.
      horarios_disponibles: values.horarios_disponibles?.length ? values.horarios_disponibles : null,
      google_sync_enabled:
        values.google_sync_enabled === true && users.find(values.id_usuario)?.google_linked === true,
    }),
    // Refusing by an exception keeps the professional while work lies ahead. Past, cancelled or
    // completed appointments do not hold up the removal, and professionalFor still accepts them
    // afterwards.
    removing: ({ id, nombre }) => {
      // Only the day is compared, so an appointment of this morning still counts in the afternoon.
      const isAhead = (one: Appointment) =>
        one.id_profesional === id &&
        one.fecha >= today() &&
        ['pendiente', 'confirmada', 'reprogramada'].includes(stateOf(one))
      const count = appointments.count(isAhead)
      if (count)
        throw refused(
          `${nombre} tiene ${counted(count, 'cita')} por delante: asígnalas a otra persona antes.`,
        )
    },
  }),

  ...resource<AvailabilityRule>('whatsapp.calendario.disponibilidad', {
    records: availabilityRules,
    permission: MAY.writeCalendar,
    only: ['store', 'update', 'destroy'],
    listRoute: 'whatsapp.calendario.index',
    event: 'Cita',
    rules: {
      nombre: [required, max(150)],
      dias_semana: [optional, list],
      'dias_semana.*': [oneOf('lunes', 'martes', 'miercoles', 'jueves', 'viernes', 'sabado', 'domingo')],
      horarios_disponibles: [optional, list],
      'horarios_disponibles.*': [TIME],
      duracion_bloque_minutos: [required, integer, min(5), max(720)],
      max_citas_por_dia: [required, integer, min(1)],
      max_citas_por_bloque: [required, integer, min(1)],
      fechas_bloqueadas: [optional, list, max(400)],
      'fechas_bloqueadas.*': [realDay],
      dias_anticipacion_min: [required, integer, min(0)],
      dias_anticipacion_max: [required, integer, min(1)],
      activo: [optional, flag],
    },
    labels: {
      nombre: 'nombre de la regla',
      duracion_bloque_minutos: 'duración del bloque',
      max_citas_por_dia: 'máximo de citas por día',
      max_citas_por_bloque: 'máximo de citas por bloque',
      dias_anticipacion_min: 'anticipación mínima',
      dias_anticipacion_max: 'anticipación máxima',
    },
    texts: {
      stored: 'Regla de disponibilidad creada.',
      updated: 'Regla de disponibilidad actualizada.',
      destroyed: 'Regla de disponibilidad eliminada.',
    },
    saving: values => {
      // Compared as numbers, since as text "10" would come before "9". Equal values pass: 2 and 2
      // leaves a single day to book.
      if (Number(values.dias_anticipacion_min) > Number(values.dias_anticipacion_max))
        throw invalid({ dias_anticipacion_min: 'La anticipación mínima no puede superar a la máxima.' })
      return values
    },
  }),
]
