/*
 * Fills the call centre with demo records: a connection, extensions, agents, queues and teams. The
 * extension ids tie them together: those of telephone users are 100 plus the user id, the distant
 * ones count up from 111, and the teams list their members by these ids. The users have to exist
 * beforehand, since names are taken from them.
 */
import { randomBytes } from 'node:crypto'
import { inDays } from '../core/clock'
import { grant } from '../core/demo'
import { users } from '../core/staff'
import { REALM } from './exchange/digest'
import { MAY } from './permissions'
import { agents, connections, extensions, queues, teams } from './records'

/** User and extension of everyone who has a telephone. */
const TELEPHONES: [user: number, extension: string][] = [
  [2, '201'],
  [3, '202'],
  [4, '203'],
]

/** Telephones that nobody answers here: the call centre only tells of them. The last ones are new to Velora. */
export const DISTANT: [extension: string, name: string, status: string][] = [
  ['211', 'Fernanda Aravena Silva', 'online'],
  ['212', 'Nicolás Peralta Cid', 'busy'],
  ['213', 'Bárbara Henríquez Toro', 'online'],
  ['214', 'Joaquín Mardones Pino', 'paused'],
  ['215', 'Lorena Zúñiga Farías', 'online'],
  ['216', 'Ariel Opazo Merino', 'busy'],
  ['217', 'Camilo Sepúlveda Ortiz', 'ringing'],
  ['218', 'Paz Leighton Correa', 'online'],
  ['219', 'Renato Iturriaga Véliz', 'paused'],
  ['220', 'Isidora Bascuñán Prat', 'busy'],
  ['221', 'Turno de noche', 'offline'],
  ['222', 'Recepción Providencia', 'online'],
]
/**
 * So many entries from the start of `DISTANT` get an agent too. With 9 these are 211 to 219, while
 * 220 to 222 stay extensions without an agent, so the order of that list matters.
 */
const KNOWN = 9

const QUEUES: [
  name: string,
  active: boolean,
  members: number,
  waiting: number,
  calls: number,
  strategy?: string,
][] = [
  ['Mesa de ayuda', true, 6, 3, 4, 'rrmemory'],
  ['Ventas', true, 4, 0, 2, 'leastrecent'],
  ['Soporte hoteles', true, 5, 1, 2, 'rrmemory'],
  ['Cobranza', true, 2, 0, 0, 'ringall'],
  ['Despacho a terreno', true, 3, 2, 1, 'fewestcalls'],
  ['Garantías', true, 2, 0, 1],
  ['Emergencias', true, 3, 0, 0, 'ringall'],
  ['Campaña de invierno', false, 0, 0, 0, 'random'],
]

/**
 * Members are extension ids, not agent ids: 102 belongs to user 2, whose agent has id 2. For the
 * distant telephones both ids are the same.
 */
const TEAMS: [name: string, description: string | null, members: number[]][] = [
  ['Primera línea', 'Recibe y clasifica todas las llamadas', [102, 103, 104, 111, 112]],
  ['Soporte técnico', 'Terminales, redes e impresoras', [113, 114, 115]],
  ['Ventas y renovaciones', null, [116, 117]],
  ['Turno de noche', 'De 22:00 a 07:00', []],
]

export default function demo() {
  connections.create({
    id: 1,
    xcally_url: `https://${REALM}`,
    api_key: randomBytes(16).toString('hex'),
    wss_port: 8089,
    wss_enabled: true,
    api_version: 'v2',
    activo: true,
    ultimo_sync: inDays(-0.1),
  })
  for (const [id_usuario, xcally_internal] of TELEPHONES) {
    const { nombre, apellido } = users.findOrFail(id_usuario)
    const fullname = `${nombre} ${apellido}`
    extensions.create({ id: 100 + id_usuario, fullname, internal: xcally_internal, status: 'offline' })
    // The exchange lets a telephone register only if its agent has a password, `webrtc_enabled`
    // and the state `activo`, so all three are set here.
    agents.create({
      id: id_usuario,
      id_usuario,
      xcally_user_id: 100 + id_usuario,
      xcally_internal,
      nombre: fullname,
      sip_password: randomBytes(12).toString('hex'),
      webrtc_enabled: true,
      estado: 'activo',
    })
  }
  // Index 0 becomes id 111 and index 11 becomes 122. A telephone user with an id from 11 to 22
  // would get an extension id that is already in this range.
  for (const [index, [internal, fullname, status]] of DISTANT.entries()) {
    const id = 111 + index
    extensions.create({ id, fullname, internal, status })
    if (index >= KNOWN) continue
    // The user is found by exact full name, accents included, and stays null without a match. A
    // paused telephone, such as 214, gets an `inactivo` agent.
    agents.create({
      id,
      id_usuario: users.first(({ nombre, apellido }) => `${nombre} ${apellido}` === fullname)?.id ?? null,
      xcally_user_id: id,
      xcally_internal: internal,
      nombre: fullname,
      sip_password: null,
      webrtc_enabled: false,
      estado: status === 'paused' ? 'inactivo' : 'activo',
    })
  }
  for (const [index, [name, active, members_count, waiting, active_calls, strategy]] of QUEUES.entries())
    queues.create({ id: index + 1, name, active, members_count, waiting, active_calls, strategy })
  for (const [index, [name, description, agentes]] of TEAMS.entries())
    teams.create({ id: index + 1, name, description, agentes })
  grant('Coordinador', [MAY.seeDashboard, MAY.seeQueues, MAY.seeHistory])
}
