/*
 * Holds what is entered for a trip's expenses, checks it and turns it into the body of a request.
 * The means of transport splits both the check and the body: those paid by the kilometre need a
 * route, the others a fare. Check a form with expenseComplaint before building its body, because
 * the body builder does no checking of its own.
 */
import type { Coordinates } from '@/shell/places/googleMaps'
import type { TripDistance } from '@/shell/places/tripDistance'
import { TRANSPORTS, type Transport, type TripKind } from '@/shell/visits/expenses/expenseReport'

/** An address, with its place on the map as long as the text is that of the place. */
export type TripEnd = { address: string; location: Coordinates | null }

export type ExpenseForm = {
  kind: TripKind
  /** What the trip was, where no kind fits. */
  description: string
  transport: Transport
  start: TripEnd
  end: TripEnd
  hasToll: boolean
  /**
   * Kept as typed, like the fare; an empty text counts as 0 in the check and is refused when a
   * toll was declared.
   */
  toll: string
  usesHighway: boolean
  fare: string
  remarks: string
  photos: File[]
}

const nowhere: TripEnd = { address: '', location: null }

/** Trips lead to the merchant; on the way back they begin there. Ends that somebody entered stay. */
export function endsFor(
  kind: TripKind,
  { start, end }: Pick<ExpenseForm, 'start' | 'end'>,
  merchant: TripEnd = nowhere,
): Pick<ExpenseForm, 'start' | 'end'> {
  // Only the address is compared, so an end counts as offered when it is empty or has the
  // merchant's text.
  const isOffered = ({ address }: TripEnd) => address === '' || address === merchant.address
  // One entered end is enough to keep both. Otherwise, going from "atencion" to "retorno" moves
  // the merchant from the end to the start and empties the other side.
  if (!isOffered(start) || !isOffered(end)) return { start, end }
  return kind === 'retorno' ? { start: merchant, end: nowhere } : { start: nowhere, end: merchant }
}

/**
 * The ends are spread last to replace the empty ones. The photos array is shared with
 * EMPTY_EXPENSE, so replace it in a form and never push into it.
 */
export const emptyExpense = (merchant?: TripEnd): ExpenseForm => ({
  ...EMPTY_EXPENSE,
  ...endsFor(EMPTY_EXPENSE.kind, EMPTY_EXPENSE, merchant),
})

export const EMPTY_EXPENSE: ExpenseForm = {
  kind: 'atencion',
  description: '',
  transport: 'auto',
  start: nowhere,
  end: nowhere,
  hasToll: false,
  toll: '',
  usesHighway: false,
  fare: '',
  remarks: '',
  photos: [],
}

const isPlace = ({ address, location }: TripEnd) => address.trim() !== '' && location !== null

/** The first thing that keeps the report from being filed. */
export function expenseComplaint(form: ExpenseForm): string | undefined {
  const { kind, description, transport, start, end, hasToll, toll, fare } = form
  // Only the chosen branch is checked: a leftover fare doesn't matter by car, nor do missing
  // addresses by bus.
  if (TRANSPORTS[transport].usaKm) {
    if (!isPlace(start)) return 'Debe seleccionar la dirección de inicio con ubicación válida'
    if (!isPlace(end)) return 'Debe seleccionar la dirección de fin con ubicación válida'
    if (hasToll && !(Number(toll) > 0)) return 'Debe ingresar el monto del peaje'
  } else if (!(Number(fare) > 0)) return 'Debe ingresar el monto del viaje'
  if (kind === 'otro' && !description.trim()) return 'Debe especificar el tipo de rendición'
  return undefined
}

/** Whose visit the trip served: one of the four. */
export type ExpenseOwner = {
  incidenteId?: number
  tareaId?: number
  ticketProveedorId?: number
  fieldServiceTicketId?: number
}

type Field = [name: string, value: string]

/** The body that files a report. */
export function expenseBody(
  form: ExpenseForm,
  owner: ExpenseOwner,
  visit: number,
  distance: TripDistance | null,
): FormData {
  // An owner without an id, or with 0, adds no field. Nothing here enforces that exactly one is
  // given.
  const owners: [name: string, id: number | undefined][] = [
    ['qpl_incidente_id', owner.incidenteId],
    ['qpl_tarea_id', owner.tareaId],
    ['qpl_ticket_proveedor_id', owner.ticketProveedorId],
    ['field_service_ticket_id', owner.fieldServiceTicketId],
  ]
  // A description typed before the kind was changed away from "otro" stays in the form but isn't
  // sent.
  const fields: Field[] = [
    ...owners.flatMap(([name, id]): Field[] => (id ? [[name, String(id)]] : [])),
    ['numero_visita', String(visit)],
    ['tipo_rendicion', form.kind],
    ...when(form.kind === 'otro', 'tipo_otro_descripcion', form.description),
    ['tipo_transporte', form.transport],
    ...(TRANSPORTS[form.transport].usaKm
      ? routeFields(form, distance)
      : [['monto_viaje', form.fare] as Field]),
    ['observaciones', form.remarks],
  ]
  const body = new FormData()
  for (const [name, value] of fields) body.append(name, value)
  // Photos are numbered from 0 in the form's order: evidencias[0], evidencias[1].
  for (const [index, photo] of form.photos.entries()) body.append(`evidencias[${index}]`, photo)
  return body
}

function routeFields(form: ExpenseForm, distance: TripDistance | null): Field[] {
  const { start, end, hasToll, toll, usesHighway } = form
  // A distance of 0 is left out, while 0 minutes is sent. A toll amount left in the form is
  // dropped once hasToll is off.
  return [
    ...endFields(start, 'inicio'),
    ...endFields(end, 'fin'),
    ['tiene_peaje', hasToll ? '1' : '0'],
    ...when(hasToll && toll !== '', 'monto_peaje', toll),
    ['uso_autopista', usesHighway ? '1' : '0'],
    ...when((distance?.kilometres ?? 0) > 0, 'kilometros_google', distance?.kilometres),
    ...when(distance?.minutes != null, 'tiempo_estimado_minutos', distance?.minutes),
  ]
}

/**
 * Needs a location on both ends, which expenseComplaint demands for a route; a null one would be
 * sent as the text "undefined".
 */
const endFields = ({ address, location }: TripEnd, end: 'inicio' | 'fin'): Field[] => [
  [`direccion_${end}`, address],
  [`latitud_${end}`, String(location?.lat)],
  [`longitud_${end}`, String(location?.lng)],
]

/**
 * Gives a list of one field or none, so that it can be spread among the others.
 */
const when = (isSent: boolean, name: string, value: unknown): Field[] =>
  isSent ? [[name, String(value)]] : []
