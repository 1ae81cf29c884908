/*
 * Knows which variables a template can use and where the value of each comes from. SOURCES is the
 * single table behind both exports: variableCatalogue describes the variables for the screen, and
 * completed works out their values for one client. Values come from the conversation, from the
 * merchant contact with the same phone, or from the agent and the company. Nothing is stored here.
 */
import { samePhone } from '@/lib/phones'
import type { TemplateVariableCatalogue } from '@/shell/templates/templates'
import { today } from '../../core/days'
import { companies, type StaffUser } from '../../core/staff'
import { merchantContacts, merchantOf } from '../../servicedesk/merchants/records'
import type { StoredConversation } from './records'

/**
 * The phone is the key to contact and shop. The conversation is optional, since a template can
 * also be prepared for someone who has none yet.
 */
type Client = {
  agent: StaffUser
  telefono: string
  conversation?: Pick<StoredConversation, 'nombre_contacto'>
}
type Value = string | null | undefined
/**
 * The order counts: completed calls the function at index 4, and variableCatalogue reads the first
 * four places as texts.
 */
type Source = [
  name: string,
  description: string,
  field: string,
  example: string,
  of: (client: Client) => Value,
]

/**
 * Either of a contact's two numbers may match, and the first matching contact wins.
 */
const contactOf = ({ telefono }: Client) =>
  merchantContacts.first(one => samePhone(one.telefono, telefono) || samePhone(one.whatsapp, telefono))
/**
 * The shop is reached through its contact, so a phone that belongs to no contact brings no
 * codigo_comercio to look up.
 */
const shopOf = (client: Client) => merchantOf({ codigo_comercio: contactOf(client)?.codigo_comercio })

/** The person alone: conversations are often named after the shop as well. */
const nameOf = (client: Client) =>
  client.conversation?.nombre_contacto?.split(' · ')[0] ?? contactOf(client)?.contacto

/**
 * Each name must be unique across all groups, because completed searches them as one list and
 * takes the first match. The date turns round the parts of today(): 2025-03-05 becomes 05-03-2025.
 * The agent's name keeps only the first word of apellido.
 */
const SOURCES: Record<string, { titulo: string; descripcion: string; sources: Source[] }> = {
  cliente: {
    titulo: 'Cliente',
    descripcion: 'Quien recibe el mensaje',
    sources: [
      ['nombre_contacto', 'Nombre del contacto', 'conversaciones.nombre_contacto', 'Rosa Henríquez', nameOf],
      [
        'telefono',
        'Teléfono del contacto',
        'conversaciones.telefono',
        '56981234410',
        ({ telefono }) => telefono,
      ],
    ],
  },
  comercio: {
    titulo: 'Comercio',
    descripcion: 'El comercio al que pertenece el contacto',
    sources: [
      [
        'nombre_comercio',
        'Nombre de fantasía',
        'qpl_comercios.nombre_fantasia',
        'Panadería San Camilo',
        client => shopOf(client)?.nombre_fantasia,
      ],
      ['rut', 'RUT del comercio', 'qpl_comercios.rut', '76.123.456-7', client => shopOf(client)?.rut],
      [
        'direccion',
        'Dirección del local',
        'qpl_comercios.dir_concat',
        'San Diego 1245, Santiago',
        client => shopOf(client)?.dir_concat,
      ],
    ],
  },
  empresa: {
    titulo: 'Tu empresa',
    descripcion: 'Quien escribe',
    sources: [
      [
        'nombre_agente',
        'Nombre de quien envía',
        'usuarios.nombre',
        'Felipe Contreras',
        ({ agent }) => `${agent.nombre} ${agent.apellido.split(' ')[0]}`,
      ],
      [
        'nombre_empresa',
        'Nombre de la empresa',
        'empresas.nombre_empresa',
        'Servicios Andes SpA',
        ({ agent }) => companies.find(agent.id_empresa_pertenece)?.nombre_empresa,
      ],
      ['fecha', 'Fecha de hoy', 'sistema.fecha', '05-03-2025', () => today().split('-').reverse().join('-')],
    ],
  },
}

/**
 * The function of each source is left out, and the name is wrapped in double braces, so rut is
 * offered as {{rut}}.
 */
export const variableCatalogue = (): TemplateVariableCatalogue =>
  Object.fromEntries(
    Object.entries(SOURCES).map(([key, { titulo, descripcion, sources }]) => [
      key,
      {
        titulo,
        descripcion,
        variables: sources.map(([name, descripcion, campo_db, ejemplo]) => ({
          variable_facebook: `{{${name}}}`,
          descripcion,
          campo_db,
          ejemplo,
        })),
      },
    ]),
  )

const ALL = Object.values(SOURCES).flatMap(({ sources }) => sources)

/** What is known for these variables; the rest comes back in brackets. The first number greets the contact by custom. */
export function completed(names: string[], client: Client) {
  const answerFor = (name: string) => {
    // A name that no source has finds nothing, and the optional call below turns that into
    // undefined instead of an error.
    const source = ALL.find(([variable]) => variable === (name === '1' ? 'nombre_contacto' : name))
    return source?.[4](client)
  }
  const found = names.map(name => [name, answerFor(name)] as const)
  // An empty value is bracketed like a missing one. For '1' and 'monto' with a contact called
  // Rosa, the result is 'Rosa' and '[monto]', and tiene_datos is true because one value is enough.
  // fuente names the shop if there is one, then the conversation, and is otherwise null.
  return {
    variables: Object.fromEntries(found.map(([name, value]) => [name, value || `[${name}]`])),
    tiene_datos: found.some(([, value]) => value),
    fuente: shopOf(client)?.nombre_fantasia ?? (client.conversation ? 'la conversación' : null),
  }
}
