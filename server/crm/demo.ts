/*
 * Fills a tenant with CRM records to show and test with: companies, contacts, deals and what hangs
 * on them, catalogues and the grants of two roles. Ids are mostly places in the lists, counted
 * from 1, and later lists point to earlier ones by these numbers. A line put in the middle would
 * therefore shift whatever refers to the lines after it; new ones belong at the end. Dates are
 * counted from the present, so the data doesn't age.
 */
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import { inDays } from '../core/clock'
import { dayIn } from '../core/days'
import { grant } from '../core/demo'
import {
  companyIndustries,
  companyOrigins,
  companySizeEntries,
  companyStateEntries,
  contactStages,
  contactSubStages,
  contactTypes,
  customFields,
  decisionRoles,
} from './catalogueRecords'
import {
  activities,
  companies,
  contacts,
  currencies,
  deals,
  pipelineStages,
  proposals,
  tasks,
} from './records'
import { firstStages } from './stages/pipeline'

/**
 * Ids of accounts that aren't created here. Owners and creators below point to them, so the
 * numbers have to agree with the accounts.
 */
const ADMIN = 2
const COORDINATOR = 3
const AGENT = 4

/** Name, state, industry, size, RUT, line of business, street, commune, telephone. */
const COMPANIES = `
  Panadería Don Eusebio | cliente | Alimentos | pequeña | 76.214.880-3 | Elaboración de pan | San Diego 1420 | Santiago | +56226981140
  Clínica Veterinaria Patagua | cliente | Salud | mediana | 77.035.612-4 | Servicios veterinarios | Irarrázaval 2871 | Ñuñoa | +56222746090
  Hotel Mirador del Ancla | prospecto | Turismo | grande | 96.871.340-5 | Hoteles | Av. España 2110 | Viña del Mar | +56322987700
  Librería Punto Aparte | prospecto | Comercio | pequeña | 76.903.118-9 | Venta de libros | Colo Colo 563 | Concepción | +56412213008
  Transportes Cordillera Baja | lead | Transporte | mediana | 78.446.207-1 | Transporte de carga | Panamericana Sur 8800 | San Bernardo | +56228574411
  Café Trueque | inactivo | Alimentos | pequeña | 76.558.093-K | Cafetería | Cumming 340 | Valparaíso | +56322254417`

/** First and last name, position, place of the company in the list above, stage. */
const CONTACTS = `
  Eusebio | Cárcamo Vera | Dueño | 1 | cliente
  Ximena | Oyarzún Paredes | Administradora | 1 | cliente
  Leonor | Quintanilla Soto | Directora Médica | 2 | cliente
  Bastián | Urrutia Meza | Jefe de Compras | 3 | calificado
  Trinidad | Olguín Castro | Gerenta General | 3 | calificado
  Renato | Iturriaga Pino | Dueño | 4 | nuevo
  Miriam | Saldías Rojas | Jefa de Flota | 5 | nuevo`

/**
 * The text opens with a line break; without the first trim an empty line would become record 1 and
 * move the other ids. Cells are trimmed too, so the spaces around the bars don't count. A bar
 * can't be part of a value.
 */
const linesOf = (text: string) =>
  text
    .trim()
    .split('\n')
    .map(line => line.split('|').map(part => part.trim()))

/**
 * NFD parts a letter from its accent, and the replacement then drops the accent with spaces and
 * other signs: "Café Trueque" becomes cafetrueque. Without it the whole é would go, leaving
 * caftrueque.
 */
const slug = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[^a-z]/gi, '')
    .toLowerCase()

/** Customers with what was sold to them and what may be. */
export default function demo() {
  for (const [index, line] of linesOf(COMPANIES).entries()) {
    // Cells are taken by place, so this order must match the columns of the list. The name has a
    // fallback because slug needs a string.
    const [nombre_empresa = '', estado, industria, tamaño, rut, giro, direccion, comuna, telefono] = line
    // The ending .test is reserved for testing, so these addresses lead to no real site or
    // mailbox.
    const site = `${slug(nombre_empresa)}.test`
    // Creation dates are 30 days apart: company 1 came 200 days ago, company 6 came 50 days ago.
    companies.create({
      id: index + 1,
      nombre_empresa,
      nombre_legal: `${nombre_empresa} SpA`,
      estado,
      industria,
      tamaño,
      rut,
      giro,
      direccion,
      comuna,
      telefono,
      email: `contacto@${site}`,
      sitio_web: `https://${site}`,
      origen: index % 2 ? 'Referido' : 'Sitio web',
      id_pais: 1,
      habilitado: true,
      created_at: inDays(-200 + index * 30),
    })
  }
  for (const [index, [nombre = '', apellido = '', cargo, company, etapa]] of linesOf(CONTACTS).entries()) {
    // Places 1 and 4, counted from 0, are the second contacts of companies 1 and 3, so a company
    // with contacts has exactly one main one; reordering the list means changing these numbers.
    // Telephone endings run from 4000 to 4222, four digits and no two alike. The e-mail takes the
    // first surname only: eusebio.carcamo.
    contacts.create({
      id: index + 1,
      nombre,
      apellido,
      cargo,
      crm_empresa_id: Number(company),
      es_principal: index !== 1 && index !== 4,
      etapa,
      email: `${slug(nombre)}.${slug(apellido.split(' ')[0]!)}@correo.test`,
      telefono: `+5698123${4000 + index * 37}`,
      whatsapp: `+5698123${4000 + index * 37}`,
      usuario_asignado_id: index % 2 ? AGENT : COORDINATOR,
      ultimo_contacto_at: inDays(-index * 4 - 1),
      valores_custom: [],
      created_at: inDays(-180 + index * 20),
    })
  }
  fillPipeline()
  fillDeals()
  // Has to come after the companies, as it reads the industries from them.
  fillCatalogues()
  // Agents get the daily work only. Dashboard, stages, currencies and configuration are left to
  // coordinators, and the settings tests count on an agent being refused when deleting a stage.
  grant('Agente', [
    'ver crm',
    'ver crm contactos',
    'ver crm empresas',
    'ver crm negocios',
    'ver crm propuestas',
    'ver crm agenda',
  ])
  grant('Coordinador', [
    'ver crm',
    'ver crm dashboard',
    'ver crm contactos',
    'ver crm empresas',
    'ver crm negocios',
    'ver crm propuestas',
    'ver crm agenda',
    'ver crm etapas',
    'ver crm monedas',
    'ver crm alertas',
    'ver crm duplicados',
    'ver crm métricas',
    'ver crm búsqueda',
    'ver crm enriquecimiento',
    'configurar crm',
  ])
}

/** Name, colour, and the slug where records hold one. */
type Entry = [nombre: string, color: string, slug?: string]

function fillCatalogues() {
  // The catalogues hold different types of records. A parameter of type never lets each of their
  // create methods fit, at the price that the compiler doesn't check the fields put together here.
  const fill = (records: { create: (entry: never) => unknown }, entries: Entry[]) => {
    // Order matters: the first entry gets id 1 and is the predetermined one. Without a slug the
    // field is left out altogether, not set to undefined.
    for (const [index, [nombre, color, slug]] of entries.entries())
      records.create({
        id: index + 1,
        nombre,
        color,
        ...(slug && { slug }),
        es_predeterminado: index === 0,
      } as never)
  }
  // Contacts hold the slug and not the name, so these slugs must cover the stages used in the list
  // of contacts.
  fill(contactStages, [
    ['Nuevo', '#3B82F6', 'nuevo'],
    ['Calificado', '#F59E0B', 'calificado'],
    ['Cliente', '#22C55E', 'cliente'],
    ['Perdido', '#6B7280', 'perdido'],
  ])
  // The numbers are ids of the contact stages just created: 1 is Nuevo, 2 is Calificado.
  const steps: [stage: number, name: string][] = [
    [1, 'Por llamar'],
    [1, 'Contactado'],
    [2, 'Con presupuesto'],
  ]
  // The slug comes from the name: "Con presupuesto" gives con_presupuesto. Accents would stay in,
  // unlike in slug above. None of these steps is predetermined.
  for (const [index, [etapa_id, nombre]] of steps.entries())
    contactSubStages.create({
      id: index + 1,
      etapa_id,
      nombre,
      slug: nombre.toLowerCase().replaceAll(' ', '_'),
      color: '#3B82F6',
      es_predeterminado: false,
    })
  fill(contactTypes, [
    ['Persona Natural', '#3B82F6', 'persona_natural'],
    ['Empresa', '#8B5CF6', 'empresa'],
    ['Proveedor', '#14B8A6', 'proveedor'],
  ])
  fill(decisionRoles, [
    ['Decisor', '#EF4444', 'decisor'],
    ['Influenciador', '#F59E0B', 'influenciador'],
    ['Usuario Final', '#22C55E', 'usuario'],
    ['Gatekeeper', '#3B82F6', 'gatekeeper'],
    ['Otro', '#6B7280', 'otro'],
  ])
  // Here too the slugs are what the companies hold as their state. The last two are used by none
  // of the demo companies.
  fill(companyStateEntries, [
    ['Lead', '#3B82F6', 'lead'],
    ['Prospecto', '#F59E0B', 'prospecto'],
    ['Cliente', '#22C55E', 'cliente'],
    ['Inactivo', '#6B7280', 'inactivo'],
    ['Otro', '#8B5CF6', 'otro'],
    ['En Litigio', '#EF4444', 'en_litigio'],
  ])
  // Two companies are in Alimentos, so six companies give five industries. Companies without one
  // are skipped.
  const industries = [...new Set(companies.all().map(({ industria }) => industria))].filter(Boolean)
  fill(
    companyIndustries,
    industries.map(nombre => [String(nombre), '#3B82F6']),
  )
  // The keys are the very words that the companies hold as their size. They stand in the order of
  // their ids, which makes pequeña the predetermined one.
  const sizes = { pequeña: '1-50', mediana: '51-250', grande: '251+' }
  // Written out instead of using fill, since sizes also carry a range of employees.
  for (const [index, [nombre, rango_empleados]] of Object.entries(sizes).entries())
    companySizeEntries.create({
      id: index + 1,
      nombre,
      rango_empleados,
      color: '#6B7280',
      es_predeterminado: index === 0,
    })
  fill(companyOrigins, [
    ['Web', '#F59E0B'],
    ['Referido', '#22C55E'],
    ['Evento', '#3B82F6'],
  ])
  // One field for each of eight kinds, so that forms can be seen with all of these. Only the
  // select has options.
  const kinds = [
    ['Canal preferido', 'select', ['WhatsApp', 'Correo', 'Teléfono']],
    ['Cumpleaños', 'date', []],
    ['Acepta promociones', 'boolean', []],
    ['Página del local', 'url', []],
    ['Empleados a cargo', 'number', []],
    ['Correo alternativo', 'email', []],
    ['Apodo', 'text', []],
    ['Cómo llegar', 'textarea', []],
  ] as const
  // The options are readonly through "as const", so each record gets an array of its own.
  for (const [index, [nombre, tipo, opciones]] of kinds.entries())
    customFields.create({ id: index + 1, nombre, tipo, opciones: [...opciones], es_requerido: false })
}

function fillPipeline() {
  for (const [index, stage] of firstStages().entries()) pipelineStages.create({ id: index + 1, ...stage })
  const money = [
    ['CLP', '$', 'Peso chileno'],
    ['UF', 'UF', 'Unidad de Fomento'],
    ['USD', 'US$', 'Dólar estadounidense'],
  ] as const
  // Only the first is the default, which gives exactly one. UF becomes id 2, the currency that the
  // settings tests try to remove and rename.
  for (const [index, [codigo, simbolo, nombre]] of money.entries()) {
    currencies.create({ id: index + 1, codigo, simbolo, nombre, es_default: index === 0, habilitado: true })
  }
}

function fillDeals() {
  // Company and contact are places in the lists at the top. Stages and currencies are held by
  // their codes, not by id.
  const rows: [
    title: string,
    stage: string,
    value: number,
    currency: string,
    company: number,
    contact: number,
  ][] = [
    ['Terminales de pago para dos locales', 'ganado', 1_890_000, 'CLP', 1, 1],
    ['Soporte anual de la clínica', 'negociacion', 96, 'UF', 2, 3],
    ['Red inalámbrica de 80 habitaciones', 'propuesta', 14_500_000, 'CLP', 3, 4],
    ['Caja y control de inventario', 'calificado', 2_350_000, 'CLP', 4, 6],
    ['Seguimiento de flota', 'prospecto', 21_000, 'USD', 5, 7],
    ['Segundo punto de venta', 'perdido', 980_000, 'CLP', 6, 1],
  ]
  for (const [index, [titulo, etapa, valor_estimado, moneda, company, contact]] of rows.entries()) {
    // Closing dates run from 20 days ago to 40 days ahead in steps of 12, so some are overdue and
    // others still to come. The last change lies between today and 15 days ago.
    deals.create({
      id: index + 1,
      titulo,
      etapa,
      valor_estimado,
      moneda,
      crm_empresa_id: company,
      crm_contacto_id: contact,
      asignado_a: index % 2 ? AGENT : COORDINATOR,
      fecha_cierre_estimada: dayIn(index * 12 - 20),
      updated_at: inDays(-index * 3),
    })
  }
  const owner = ACTIVITY_OWNERS
  // The type says what the id refers to: 3 is the hotel's deal here, while with the type of a
  // company it would be company 3. The meeting is two days ahead.
  activities.create({
    id: 1,
    actividad_type: owner.deal,
    actividad_id: 3,
    tipo: 'reunion',
    titulo: 'Recorrido del edificio',
    descripcion: 'Medir la señal en los pisos 3 a 7 con el jefe de compras.',
    fecha_programada: `${dayIn(2)}T10:30`,
    completada: false,
    creador_id: COORDINATOR,
    archivos: [],
  })
  // A call noted on company 1 itself, not on a deal. It has neither title nor planned date, which
  // shows an activity with only the necessary parts.
  activities.create({
    id: 2,
    actividad_type: owner.empresa,
    actividad_id: 1,
    tipo: 'llamada',
    descripcion: 'Conforme con la instalación. Pide boletas de recambio para marzo.',
    completada: false,
    creador_id: AGENT,
    archivos: [],
    created_at: inDays(-6),
  })
  // Days are counted from today, so the demonstration with 0 falls on the current day. The last
  // number is the id of a deal above.
  const agenda: [title: string, kind: string, priority: string, day: number, from: string, deal: number][] = [
    ['Enviar propuesta corregida', 'seguimiento', 'alta', 1, '09:00', 3],
    ['Llamar por la renovación', 'llamada', 'media', 3, '15:30', 2],
    ['Demostración del inventario', 'demo', 'urgente', 0, '12:00', 4],
  ]
  for (const [index, [titulo, tipo_tarea, prioridad, day, hora_inicio, deal]] of agenda.entries()) {
    // The end is one hour after the start: 09:00 gives 10 and ":00", so 10:00. Padding matters for
    // earlier starts, where 08:30 would give 9:30 and becomes 09:30. A start from 23:00 on would
    // give hour 24, so tasks must begin before that.
    tasks.create({
      id: index + 1,
      titulo,
      tipo_tarea,
      prioridad,
      estado: 'pendiente',
      fecha_inicio: dayIn(day),
      fecha_fin: dayIn(day),
      hora_inicio,
      hora_fin: `${Number(hora_inicio.slice(0, 2)) + 1}${hora_inicio.slice(2)}`.padStart(5, '0'),
      todo_el_dia: false,
      crm_deal_id: deal,
      asignado_a: AGENT,
    })
  }
  // Belongs to deal 3 and has the same value as it. As the deal's one proposal it also keeps that
  // deal from being removed, which the deal tests rely on.
  proposals.create({
    id: 1,
    numero_propuesta: 'P-000001',
    crm_deal_id: 3,
    titulo: 'Propuesta P-000001',
    contenido_propuesta:
      '<h1>Red inalámbrica</h1><p>Instalación de 26 antenas, con soporte durante un año.</p>',
    valor_total: 14_500_000,
    estado: 'enviada',
    creador_id: ADMIN,
    created_at: inDays(-4),
  })
}
