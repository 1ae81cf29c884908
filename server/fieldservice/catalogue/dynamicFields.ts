/*
 * Sets up the routes for the extra fields that a ticket type asks for, with their list, forms,
 * rules and texts. Before a field is stored, saving checks its name against the fixed ticket
 * columns and the other fields of its type, then tidies its options. After one is destroyed, saved
 * takes its values out of the tickets, which keep them in campos_dinamicos by the id of the field.
 */
import { FIELD_TYPES, USE_MOMENTS } from '@/fieldservice/model/dynamicFields'
import { invalid } from '../../core/refusals'
import { resource } from '../../core/resource'
import {
  flag,
  idOf,
  integer,
  list,
  matches,
  max,
  min,
  oneOf,
  optional,
  required,
} from '../../core/validation'
import { MAY } from '../permissions'
import { dynamicFields, fieldTickets, ticketTypes } from '../records'
import { BASE_FIELDS } from './baseFields'

type Type = keyof typeof FIELD_TYPES
/**
 * The types that need options. satisfies checks the names against FIELD_TYPES, while the wider
 * string[] lets includes take any text.
 */
const CHOICES: string[] = ['select', 'radio', 'checkbox'] satisfies Type[]
const typeChoices = () => ticketTypes.all().map(({ id, nombre }) => ({ id, nombre }))
/**
 * Takes an id from a record or from the query. A missing or unknown one gives null, so a stale
 * link opens the form with no type chosen.
 */
const typeOf = (id: unknown) => {
  const type = id ? ticketTypes.find(String(id)) : undefined
  return type ? { id: type.id, nombre: type.nombre } : null
}

export default resource('fieldservice.campos-dinamicos', {
  records: dynamicFields,
  path: '/fieldservice/{empresa}/campos-dinamicos',
  param: 'camposDinamico',
  props: { list: 'campos', record: 'campo' },
  permission: MAY.seeFields,
  screens: {
    index: 'fieldservice/catalogue/fields/CamposDinamicosIndex',
    create: 'fieldservice/catalogue/fields/CampoDinamicoCreate',
    edit: 'fieldservice/catalogue/fields/CampoDinamicoEdit',
  },
  filters: ['tipo_ticket_id'],
  sort: 'orden',
  shape: rows => rows,
  show: field => ({ ...field, tipo_ticket: typeOf(field.tipo_ticket_id) }),
  listProps: ({ query }) => ({ tipoTicketPreseleccionado: typeOf(query.tipo_ticket_id) }),
  formProps: ({ query }) => ({
    tiposTickets: typeChoices(),
    tipoTicketPreseleccionado: typeOf(query.tipo_ticket_id)?.id ?? '',
  }),
  rules: {
    tipo_ticket_id: [required, idOf(ticketTypes)],
    nombre: [required, max(60), matches(/^[a-z_][a-z0-9_]*$/i)],
    etiqueta: [required, max(150)],
    tipo: [required, oneOf(...(Object.keys(FIELD_TYPES) as Type[]))],
    momento_uso: [required, oneOf(...(Object.keys(USE_MOMENTS) as (keyof typeof USE_MOMENTS)[]))],
    requerido: [flag],
    orden: [required, integer, min(1)],
    ayuda: [optional, max(500)],
    opciones: [optional, list],
  },
  labels: { tipo_ticket_id: 'tipo de ticket', momento_uso: 'momento de uso' },
  saving: (values, field) => {
    const { nombre = '', tipo_ticket_id, tipo = '' } = values
    if (BASE_FIELDS.some(base => base.nombre === nombre.toLowerCase()))
      throw invalid({ nombre: 'Ese nombre pertenece a una columna fija de los tickets.' })
    // The same name may serve in another ticket type. On an edit the field itself is left out of
    // the search; on creation field?.id is undefined, so any match counts.
    const twin = dynamicFields.first(
      other =>
        other.tipo_ticket_id === tipo_ticket_id &&
        other.nombre.toLowerCase() === nombre.toLowerCase() &&
        other.id !== field?.id,
    )
    if (twin) throw invalid({ nombre: 'Este tipo de ticket ya tiene un campo con ese nombre.' })
    // trim only decides what stays, the kept text is not trimmed: [' ', ''] becomes [] and
    // ['Norte', ''] becomes ['Norte'].
    const opciones = (values.opciones ?? []).map(String).filter(option => option.trim())
    if (CHOICES.includes(tipo) && opciones.length === 0)
      throw invalid({ opciones: 'Agrega al menos una opción.' })
    // A field that changes from select to a type without choices loses its options here.
    return { ...values, opciones: CHOICES.includes(tipo) ? opciones : [] }
  },
  // The question before it says that the values go too.
  saved: ({ id }, action) => {
    if (action !== 'destroyed') return
    // Only tickets that hold a value for this field are rewritten; the values of their other
    // fields stay as they were.
    for (const ticket of fieldTickets.where(({ campos_dinamicos }) => id in campos_dinamicos)) {
      const { [id]: _, ...rest } = ticket.campos_dinamicos
      fieldTickets.update(ticket.id, { campos_dinamicos: rest })
    }
  },
  texts: {
    stored: 'Campo creado exitosamente.',
    updated: 'Campo actualizado exitosamente.',
    destroyed: 'Campo eliminado exitosamente.',
  },
})
