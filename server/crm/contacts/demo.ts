/*
 * Fills the CRM with sample contacts and gives the first of them a full page: an activity, two
 * deals, two purchases and values for the custom fields. Contacts are numbered from 101 in the
 * order of the names, and the rest of their data follows from that position, so each run builds
 * the same set apart from dates, which are counted from today. The companies, users and products
 * that it points to by id have to come from elsewhere.
 */
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import { inDays } from '../../core/clock'
import { dayIn } from '../../core/days'
import { activities, contacts, deals } from '../records'
import { purchases } from './records'

const COORDINATOR = 3
const AGENT = 4

/**
 * Commas separate the people. The line breaks stay in the pieces after the split, hence the trim
 * at each use.
 */
const NAMES = `
  Amparo Riquelme, Benicio Palma, Catalina Fuenzalida, Damián Orellana, Elisa Bahamondes, Fabián Cisternas,
  Graciela Tapia, Héctor Montecinos, Isidora Valdebenito, Joaquín Almonacid, Karina Sepúlveda, Leandro Huenchuñir,
  Maite Echeverría, Nicanor Jorquera, Olivia Manríquez, Patricio Garrido, Rayén Catrileo, Sebastián Inostroza,
  Tamara Villablanca, Ulises Zamorano, Valentina Arancibia, Wladimir Pizarro, Yasna Cordero, Zacarías Lobos,
  Antonia Bustamante, Bruno Carrasco, Constanza Melipil, Diego Ahumada, Esperanza Llancao, Francisco Undurraga,
  Gabriela Norambuena, Hernán Salgado, Ignacia Poblete, Julián Troncoso, Luz Espinoza, Manuel Quiroga,
  Noemí Arriagada, Octavio Lagos, Pilar Santibáñez, Ramiro Cáceres`

const POSITIONS = ['Gerente de Operaciones', 'Encargada de Compras', 'Dueño', 'Administradora', null]
/**
 * Stage and sub-stage are paired here so that cycling through the list can't combine a sub-stage
 * with a foreign stage.
 */
const STAGES: [stage: string | null, subStage: string | null][] = [
  ['nuevo', 'por_llamar'],
  ['nuevo', 'contactado'],
  ['calificado', 'con_presupuesto'],
  ['cliente', null],
  ['perdido', null],
  [null, null],
]
const TYPES = ['persona_natural', 'empresa', 'proveedor', null]
const ROLES = ['decisor', 'influenciador', 'usuario', 'gatekeeper', null]
const OWNERS = [AGENT, COORDINATOR, null]

/**
 * Wraps around: index 7 in a list of six gives its second entry. The list must not be empty.
 */
const at = <Entry>(list: Entry[], index: number) => list[index % list.length]!
/**
 * NFD parts a letter from its accent, and the filter then drops the accent: é becomes e and ñ
 * becomes n. Just the first space turns into a dot, which is enough for a name and one surname.
 */
const mail = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[^a-z ]/gi, '')
    .toLowerCase()
    .replace(' ', '.')

/** Leads in every stage, and one of whom everything is known. */
export default function demo() {
  for (const [index, name] of NAMES.split(',').entries()) {
    const [nombre = '', apellido] = name.trim().split(' ')
    const [etapa, sub_etapa] = at(STAGES, index)
    // The remainders use different divisors so that gaps fall on different people: index 3 has no
    // company, index 4 no last contact, index 8 no email. Index 5 belongs to company 6, index 6 to
    // company 1 again. The last contact lies 2 days back per position and the creation 3, so
    // nobody was contacted before being created.
    contacts.create({
      id: 101 + index,
      nombre,
      apellido,
      cargo: at(POSITIONS, index),
      email: index % 9 === 8 ? null : `${mail(name.trim())}@correo.test`,
      telefono: `+56 9 7${String(1_000_000 + index * 73_411)}`,
      whatsapp: index % 3 ? null : `+5697${String(1_000_000 + index * 73_411)}`,
      crm_empresa_id: index % 4 === 3 ? null : (index % 6) + 1,
      es_principal: false,
      etapa,
      sub_etapa,
      tipo_contacto: at(TYPES, index),
      rol_decision: at(ROLES, index),
      usuario_asignado_id: at(OWNERS, index),
      ultimo_contacto_at: index % 5 === 4 ? null : inDays(-index * 2 - 1),
      valores_custom: index === 0 ? KNOWN : [],
      created_at: inDays(-index * 3 - 1),
    })
  }
  activities.create({
    id: 1001,
    actividad_type: ACTIVITY_OWNERS.contacto,
    actividad_id: 101,
    tipo: 'email',
    titulo: 'Condiciones de arriendo',
    descripcion:
      'Le envié las condiciones para la temporada.\nResponde el lunes, después de hablar con su socio.',
    link_externo: 'https://andes.test/condiciones-temporada',
    completada: false,
    creador_id: AGENT,
    archivos: [],
    created_at: inDays(-1),
  })
  // Contact 101 has index 0 and so company 1; the deals have to name the same pair.
  const sold = { crm_empresa_id: 1, crm_contacto_id: 101, asignado_a: AGENT }
  deals.create({
    ...sold,
    id: 101,
    titulo: 'Terminales para la temporada',
    etapa: 'negociacion',
    valor_estimado: 1_000_000,
    moneda: 'CLP',
    fecha_cierre_estimada: dayIn(18),
    updated_at: inDays(-2),
  })
  deals.create({
    ...sold,
    id: 102,
    titulo: 'Licencias de inventario',
    etapa: 'ganado',
    valor_estimado: 5_000,
    moneda: 'USD',
    fecha_cierre_estimada: dayIn(-11),
    updated_at: inDays(-11),
  })
  // The first purchase lies 40 days back and the second 15; the note goes with the first.
  for (const [index, [producto_id, precio_compra, cantidad]] of [
    [2, 74_900, 3],
    [5, 12_400, 10],
  ].entries())
    purchases.create({
      id: index + 1,
      crm_contacto_id: 101,
      producto_id: producto_id!,
      precio_compra: precio_compra!,
      cantidad: cantidad!,
      moneda: 'CLP',
      fecha_compra: dayIn(-40 + index * 25),
      notas: index ? null : 'Con retiro en la sucursal de San Diego.',
      crm_deal_id: null,
    })
}

/**
 * Position decides the field: the first value belongs to custom field 1, the eighth to field 8, so
 * reordering them would mix up the answers. Being declared below demo, it can be read only once
 * the module has loaded.
 */
const KNOWN = [
  'WhatsApp',
  '1988-03-01',
  '1',
  'https://panaderiadoneusebio.test/sucursales',
  '12',
  'amparo@casa.test',
  'Ampi',
  'Por la entrada de carga.\nPreguntar en la caja dos.',
].map((valor, index) => ({ crm_campo_custom_id: index + 1, valor }))
