/*
 * Builds the list of demo staff from two tables: short lines for the ordinary ones, and full
 * records for those with another address, kind or state. Lines are expanded into full records,
 * joined with the others and numbered by their position, so the order of both tables decides each
 * id.
 */
import type { UserKind, UserState } from '@/accounts/model/users'

/** The rest of Servicios Andes, beside those who are there to sign in. */
type CrewMember = {
  nombre: string
  apellido: string
  mail: string
  /**
   * May be empty, for people who hold no role at all.
   */
  roles: string[]
  cargo: number | null
  city: string
  since: string
  /**
   * Left out for ordinary people; whoever creates the accounts from this list fills in the state
   * and the kind.
   */
  estado?: UserState
  tipo?: UserKind
}

/**
 * The names hold first name and surnames with a slash between them; the roles are separated by
 * commas without spaces, since nothing trims them. 'Ejecutivo de Ventas,Cotizaciones' gives two
 * roles.
 */
type Line = [names: string, roles: string, cargo: number | null, city: string, since: string]

const ANDES = 'serviciosandes.test'

/**
 * Add new people at the end of OTHERS: a line put in here moves the id of everybody after it, and
 * with it whatever is derived from that id.
 */
const LINES: Line[] = [
  ['Patricio/Larraín Vial', 'Gerencia', 1, 'Santiago', '2012-03-05'],
  ['Marisol/Bustos Carrasco', 'Asistente de Gerencia', 2, 'Santiago', '2015-08-17'],
  ['Héctor/Villagra Ponce', 'Jefe de Operaciones', 3, 'Santiago', '2013-01-14'],
  ['Carolina/Espinoza Leiva', 'Supervisor de Terreno', 4, 'Santiago', '2016-05-02'],
  ['Gonzalo/Riffo Saavedra', 'Supervisor de Terreno', 4, 'Concepción', '2017-10-09'],
  ['Daniela/Cárdenas Oyarzo', 'Coordinador', 5, 'Santiago', '2019-04-01'],
  ['Sebastián/Ñancupil Rayo', 'Técnico', 6, 'Santiago', '2018-02-19'],
  ['Cristóbal/Herrera Donoso', 'Técnico', 6, 'Santiago', '2020-11-02'],
  ['Yasna/Quiroz Tello', 'Técnico', 6, 'Santiago', '2022-06-13'],
  ['Luis/Catrileo Mella', 'Técnico', 8, 'Concepción', '2019-09-30'],
  ['Rocío/Sandoval Neira', 'Técnico', 8, 'Concepción', '2023-03-20'],
  ['Esteban/Godoy Iturra', 'Técnico', 7, 'Valparaíso', '2021-01-11'],
  ['Fernanda/Aravena Silva', 'Agente', 9, 'Santiago', '2020-07-06'],
  ['Nicolás/Peralta Cid', 'Agente', 9, 'Santiago', '2021-08-23'],
  ['Bárbara/Henríquez Toro', 'Agente', 9, 'Santiago', '2022-02-14'],
  ['Joaquín/Mardones Pino', 'Agente', 9, 'Viña del Mar', '2024-01-08'],
  ['Lorena/Zúñiga Farías', 'Supervisor de Mesa de Ayuda', 10, 'Santiago', '2016-12-05'],
  ['Ariel/Opazo Merino', 'Analista de Calidad', 11, 'Santiago', '2021-05-17'],
  ['Víctor/Salgado Ruiz', 'Jefe de Bodega', 12, 'Santiago', '2014-06-02'],
  ['Jonathan/Becerra Lobos', 'Bodeguero', 13, 'Santiago', '2019-03-11'],
  ['Ramón/Ulloa Cáceres', 'Conductor', 14, 'Santiago', '2018-08-06'],
  ['Ximena/Undurraga Prieto', 'Gerente Comercial', 15, 'Santiago', '2017-03-01'],
  ['Catalina/Moya Jeria', 'Ejecutivo de Cuentas,Cotizaciones', 16, 'Santiago', '2021-10-04'],
  ['Tomás/Echeverría Rozas', 'Ejecutivo de Ventas,Cotizaciones', 17, 'Santiago', '2023-08-21'],
  ['Verónica/Alarcón Bravo', 'Gerente de Finanzas', 18, 'Santiago', '2014-09-15'],
  ['Claudio/Navarrete Soto', 'Facturación', 19, 'Santiago', '2018-04-09'],
  ['Silvia/Arriagada Pavez', 'Contador', 21, 'Santiago', '2013-11-04'],
  ['Macarena/Ortúzar León', 'Recursos Humanos', 23, 'Santiago', '2016-02-22'],
  ['Diego/Valenzuela Mena', 'Tecnología', 26, 'Santiago', '2015-05-18'],
  ['Antonia/Figueroa Ibáñez', 'Tecnología', 27, 'Valdivia', '2022-09-05'],
  ['Pilar/Cienfuegos Rey', 'Jefe de Proyectos', 29, 'Santiago', '2019-06-24'],
]

/** Those whose rows look different. */
const OTHERS: CrewMember[] = [
  {
    nombre: 'Omar',
    apellido: 'Fuentealba Vega',
    mail: 'omar.fuentealba@instalasur.test',
    roles: ['Técnico Externo'],
    cargo: null,
    city: 'Puerto Montt',
    since: '2024-05-06',
    tipo: 'externo',
  },
  {
    nombre: 'Paola',
    apellido: 'Reyes Inostroza',
    mail: 'preyes@farmaciaslosboldos.test',
    roles: ['Cliente'],
    cargo: null,
    city: 'Santiago',
    since: '2024-08-19',
    tipo: 'cliente',
  },
  {
    nombre: 'Rodolfo',
    apellido: 'Pizarro Ahumada',
    mail: 'rodolfo.pizarro@serviciosandes.test',
    roles: ['Técnico'],
    cargo: 7,
    city: 'Valparaíso',
    since: '2017-01-09',
    estado: 'Inactivo',
  },
  {
    nombre: 'Gladys',
    apellido: 'Norambuena Rojas',
    mail: 'gladys.norambuena@serviciosandes.test',
    roles: [],
    cargo: 9,
    city: 'Santiago',
    since: '2015-03-16',
    estado: 'Inactivo',
  },
  {
    nombre: 'Mauricio',
    apellido: 'Tobar Lillo',
    mail: 'mauricio.tobar@serviciosandes.test',
    roles: [],
    cargo: 13,
    city: 'Santiago',
    since: '2020-02-03',
    estado: 'Borrar',
  },
]

/**
 * NFD splits an accented letter into its base and a combining mark, and the marks are then
 * dropped: 'Ñ' becomes 'n' and 'á' becomes 'a', which leaves names fit for an address.
 */
const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()

/**
 * Only the first surname goes into the address, so two people who share it and the first name
 * would get the same one. An empty roles text would split into one nameless role, not into none,
 * which is why people without roles are written out in OTHERS.
 */
function member([names, roles, cargo, city, since]: Line): CrewMember {
  const [nombre = '', apellido = ''] = names.split('/')
  const mail = `${plain(nombre)}.${plain(apellido.split(' ')[0] ?? '')}@${ANDES}`
  return { nombre, apellido, mail, roles: roles.split(','), cargo, city, since }
}

/**
 * The 31 lines take ids 11 to 41 and the five others 42 to 46.
 */
const FIRST_ID = 11

export const CREW: (CrewMember & { id: number })[] = [...LINES.map(member), ...OTHERS].map(
  (person, index) => ({ id: FIRST_ID + index, ...person }),
)
