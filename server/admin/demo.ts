/*
 * Fills the administration records with sample data: integrations, folders, notice templates with
 * their rules, documents, repositories, service usage, wiki, versions and guide, and then grants
 * permissions to roles. The default export at the end runs everything in turn, and the tables of
 * tuples are the input of the helpers beneath them. Whatever is pointed to is created first:
 * templates before rules, a parent folder before its child, a category before its articles.
 * Variety comes from remainders of loop counters instead of random numbers, so the mix is the same
 * on each run while dates are given as offsets in days.
 */
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { SettingValue } from '@/admin/model/integrations'
import { inDays } from '../core/clock'
import { dayIn } from '../core/days'
import { grant } from '../core/demo'
import { storePrivateBytes } from '../core/storage'
import { noticeTemplates } from '../shell/noticeTemplates'
import { MAY } from './permissions'
import {
  apiUsage,
  documents,
  driveFolders,
  guideSections,
  integrations,
  repositories,
  triggers,
  versions,
  wikiArticles,
  wikiCategories,
} from './records'

type Settings = Record<string, SettingValue>

/** One in every state that there is. */
const INTEGRATIONS: [string, Settings, Partial<NonNullable<ReturnType<typeof integrations.find>>>?][] = [
  ['google_maps', { api_key: 'buena' }, { existente: true }],
  ['recaptcha', { site_key: '6Lc-andes', secret_key: 'buena' }],
  ['textmebot', { api_key: 'buena' }, { estado: 'connected', mensaje: 'Conexión exitosa' }],
  [
    'whatsapp_oficial',
    { phone_number_id: '109876543210', access_token: 'buena', usar_servicios_mejorados: 1 },
  ],
  ['facebook_messenger', { page_id: '20418', page_access_token: 'buena' }],
  [
    'omnis',
    { base_url: 'https://central.andes.test', auth_mode: 'basic', username: 'velora', password: 'buena' },
  ],
  [
    'google_oauth',
    { client_id: 'andes.apps.test', client_secret: 'buena' },
    { cuenta: 'contacto@andes.test' },
  ],
  ['microsoft_oauth', { client_id: 'f3a1', client_secret: 'buena' }],
  ['apollo', { api_key: 'mala' }, { estado: 'error', mensaje: 'El servicio rechazó las credenciales.' }],
  ['facturacion_electronica_chile', { rut_empresa: '76.543.210-K', hash: 'buena' }, { estado: 'connected' }],
]

/**
 * Each tuple is key, title, message and category id. Words in braces are collected by notices() as
 * the template's variables, and the key is what withTemplate() searches for, so renaming one here
 * without its rule leaves that rule with a null template_id.
 */
const TEMPLATES: [string, string, string, number | null][] = [
  ['ticket_creado', '🎫 Nuevo ticket {ticket_numero}', '{contacto_nombre} necesita una visita', 1],
  [
    'ticket_cerrado',
    '✅ Ticket {ticket_numero} cerrado',
    '{contacto_nombre}: cerrado el {fecha} a las {hora}',
    1,
  ],
  ['ticket_reagendado', '📅 {ticket_numero} cambió de fecha', 'Revisa la agenda de {contacto_nombre}', 1],
  ['whatsapp_mensaje', 'Mensaje de {contacto_nombre}', '{mensaje_contenido}', 2],
  [
    'gasto_por_aprobar',
    'Gasto de {monto} por aprobar',
    '{usuario_nombre}, hay un gasto que espera tu decisión',
    3,
  ],
  ['negocio_ganado', '🎉 Negocio ganado: {titulo}', 'Por {monto}', 3],
  ['exportacion', 'Exportación lista', '{mensaje_contenido}', 4],
]

/**
 * The backslashes are doubled for the string literal only; the stored value has single ones. It is
 * the model a rule watches unless it names another.
 */
const INCIDENT = 'Modules\\QPL\\Models\\QplIncidente'
/**
 * Spread into the defaults of a rule ahead of its own values, so that a single rule can still turn
 * one channel on.
 */
const OFF = { notificar_email: false, notificar_whatsapp: false }

/**
 * Templates have to exist before the rules, because a rule stores the id of its template. The
 * variables are read from title and message together: 'ticket_cerrado' yields ticket_numero,
 * contacto_nombre, fecha and hora, in that order. A name written twice would be listed twice.
 */
function notices() {
  for (const [tipo, titulo_template, mensaje_template, categoria_id] of TEMPLATES)
    noticeTemplates.create({
      tipo,
      titulo_template,
      mensaje_template,
      categoria_id,
      variables: [...`${titulo_template} ${mensaje_template}`.matchAll(/\{([^}]+)\}/g)].map(
        ([, name]) => name!,
      ),
    })
  // Later spreads win: the defaults come first, then OFF, then what the caller passes. A call
  // therefore states only what differs from an active rule on updates of INCIDENT that notifies
  // the assigned person in the app.
  const rule = (values: Partial<NonNullable<ReturnType<typeof triggers.find>>>) =>
    triggers.create({
      nombre: '',
      descripcion: null,
      modelo: INCIDENT,
      evento: 'updated',
      campo_condicion: null,
      valor_anterior: null,
      valor_nuevo: null,
      template_id: null,
      tipo_destinatario: 'asignado',
      destinatario_config: null,
      activo: true,
      notificar_app: true,
      ...OFF,
      ...values,
    })
  // Gives a fragment to spread into a rule. Without a template of that key the id is null and the
  // rule is created all the same.
  const withTemplate = (tipo: string) => ({ template_id: noticeTemplates.first({ tipo })?.id ?? null })
  // Model and event come from the defaults, so this one reacts to an updated incident whose estado
  // becomes 'cerrado'; valor_anterior stays null, which names no earlier value.
  rule({
    nombre: 'Incidente cerrado',
    descripcion: 'El agente sabe cuándo terminó la visita',
    campo_condicion: 'estado',
    valor_nuevo: 'cerrado',
    ...withTemplate('ticket_cerrado'),
  })
  // Here notificar_email overrides the false that OFF supplies, which makes this the one rule with
  // a channel besides the app.
  rule({
    nombre: 'Negocio ganado',
    modelo: 'Modules\\CRM\\Models\\CrmDeal',
    campo_condicion: 'etapa',
    valor_nuevo: 'ganado',
    ...withTemplate('negocio_ganado'),
    notificar_email: true,
  })
  // Switches a rule off. It has to be spread into the values of a rule, where it beats the default
  // activo: true.
  const ready = { activo: false }
  // With 'created' there is no earlier state to compare, so the three condition fields keep their
  // nulls.
  rule({ nombre: 'Incidente nuevo', evento: 'created', ...withTemplate('ticket_creado'), ...ready })
  rule({
    nombre: 'Hay que volver al comercio',
    campo_condicion: 'sub_estado',
    valor_nuevo: 'reagendado',
    ...withTemplate('ticket_reagendado'),
    ...ready,
  })
  rule({
    nombre: 'Conversación nueva',
    modelo: 'App\\Models\\WhatsAppOficialConversacion',
    evento: 'created',
    ...withTemplate('whatsapp_mensaje'),
    ...ready,
  })
  // For recipients chosen by permission, destinatario_config carries the permission's name; the
  // rule for new companies below uses the same field for the name of a role.
  rule({
    nombre: 'Gasto por aprobar',
    modelo: 'Modules\\Finanzas\\Models\\Gasto',
    campo_condicion: 'estado_aprobacion',
    valor_nuevo: 'revision',
    tipo_destinatario: 'permiso',
    destinatario_config: 'ver gastos',
    ...withTemplate('gasto_por_aprobar'),
    ...ready,
  })
  // No template is attached, so template_id keeps its default null.
  rule({
    nombre: 'Empresa nueva en el CRM',
    modelo: 'Modules\\CRM\\Models\\CrmEmpresa',
    evento: 'created',
    tipo_destinatario: 'rol',
    destinatario_config: 'Gerente Comercial',
    activo: false,
  })
  // The only rule aimed at the creator. It does not spread the inactive fragment, so it stays
  // active although its model is described as unknown.
  rule({
    nombre: 'Contrato por vencer',
    descripcion: 'Observa un registro que esta versión no conoce',
    modelo: 'Modules\\Contratos\\Models\\Contrato',
    campo_condicion: 'estado',
    valor_nuevo: 'por_vencer',
    tipo_destinatario: 'creador',
  })
}

/**
 * Has as many entries as KINDS, and both are indexed by the same remainder, so name and type stay
 * paired: 'Planilla de rutas' is an Excel file and 'Foto del local' a picture. Lengthening just
 * one of the lists breaks that pairing.
 */
const PAPERS = [
  'Contrato de arriendo',
  'Factura de luz',
  'Acta de entrega',
  'Planilla de rutas',
  'Foto del local',
]
/**
 * PDF is entered twice to make up two fifths of the documents. The third element must be a key of
 * the stored files in papers(), or a document ends up without a path.
 */
const KINDS: [tipo: string, mime: string, ending: string][] = [
  ['pdf', 'application/pdf', 'pdf'],
  ['pdf', 'application/pdf', 'pdf'],
  ['word', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document', 'docx'],
  ['excel', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'xlsx'],
  ['imagen', 'image/png', 'png'],
]
/**
 * Seven entries against the five kinds: the two lengths share no divisor, so the states drift
 * across the kinds and a combination of positions returns only after 35 documents.
 */
const STATES = ['completado', 'completado', 'listo', 'error', 'completado', 'pendiente', 'completado']
/**
 * Resolved from the location of this module, not from the working directory, so the server can be
 * started from anywhere.
 */
const PICTURE = fileURLToPath(new URL('../../public/images/banner-dashboard.png', import.meta.url))
/** As small as such a file can be, and it opens. */
const PDF =
  '%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj\n3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]>>endobj\ntrailer<</Root 1 0 R>>\n%%EOF'

/**
 * Stores one file for each ending and lets all documents with that ending point to the same path,
 * so forty records need four stored files.
 */
function papers() {
  const stored: Record<string, string> = {
    png: storePrivateBytes(readFileSync(PICTURE), 'documentos', '.png'),
    pdf: storePrivateBytes(PDF, 'documentos', '.pdf'),
    docx: storePrivateBytes('', 'documentos', '.docx'),
    xlsx: storePrivateBytes('', 'documentos', '.xlsx'),
  }
  // Counting starts at 1 because the number appears in the names and in the date offset: document
  // 1 is dated 40 days back and document 40 one day back.
  for (let number = 1; number <= 40; number++) {
    // The remainder is below the length of the list, which is what makes the non-null assertion
    // hold.
    const [tipo, mime_type, ending] = KINDS[number % KINDS.length]!
    // Number 7 gives remainder 2 and so 'Acta de entrega 7', a Word file; further down it gets the
    // category 'Facturas' (7 % 3 is 1), the state 'completado' (7 % 7 is 0) and a total of 87500.
    const name = `${PAPERS[number % PAPERS.length]} ${number}`
    // Gaps are part of the sample: each third document has no category, each sixth has no
    // uploader, and only each fourth carries a tag.
    documents.create({
      nombre: name,
      nombre_original: `${name}.${ending}`,
      categoria: ['Contratos', 'Facturas', null][number % 3] ?? null,
      etiquetas: number % 4 === 0 ? ['urgente'] : [],
      tipo,
      mime_type,
      tamaño: 1200 + number * 43_210,
      estado_ocr: STATES[number % STATES.length]!,
      usuario_id: number % 6 === 0 ? null : 4,
      path: stored[ending]!,
      texto: `${name}\nServicios Andes SpA\nRUT 76.543.210-K\nTotal $${(number * 12_500).toLocaleString('es-CL')}`,
      created_at: inDays(number - 41),
    })
  }
}

/**
 * perDay is a base that usage() scales up and down, and cost is the price of one request. The
 * position in the list enters that scaling, so reordering the rows changes the figures.
 */
const USES: [api: string, service: string, perDay: number, cost: number][] = [
  ['google_maps', 'rutas', 140, 0.005],
  ['google_maps', 'direcciones', 90, 0.003],
  ['google_maps', 'mapas', 60, 0.007],
  ['google_gemini', 'series', 45, 0.002],
  ['google_gemini', 'respuestas', 30, 0.004],
]

/** Ninety days; nobody works on every ninth. */
function usage() {
  // Runs from 90 days back down to 0, the current day, which makes 91 passes before the skipped
  // ones.
  for (let back = 90; back >= 0; back--) {
    // Leaves out 4, 13, 22 and so on up to 85: ten days without a single row, so charts have to
    // cope with gaps.
    if (back % 9 === 4) continue
    for (const [place, [api_name, service, perDay, cost]] of USES.entries()) {
      // The remainder runs from 0 to 9, so the factor lies between 0.6 and 1.35. One day back, the
      // first row gets 7 % 10 = 7, a factor of about 1.183 and 166 requests out of a base of 140.
      const requests = Math.round(perDay * (0.6 + ((back * 7 + place * 13) % 10) / 12))
      const isGemini = api_name === 'google_gemini'
      // Milliseconds are the sum for the row, not an average, and cost is rounded to thousandths.
      // The 166 requests above become 2 failures, 29880 milliseconds and a cost of 0.83; tokens
      // are counted for Gemini alone.
      apiUsage.create({
        date: dayIn(-back),
        api_name,
        service,
        requests,
        failed: Math.round(requests * (isGemini ? 0.12 : 0.01)),
        milliseconds: requests * (isGemini ? 1350 : 180),
        cost: Math.round(requests * cost * 1000) / 1000,
        tokens_input: isGemini ? requests * 620 : 0,
        tokens_output: isGemini ? requests * 140 : 0,
      })
    }
  }
}

/**
 * The last element is the number of articles to create. 'finanzas' has 0 to show a category that
 * is empty.
 */
const CATEGORIES = [
  ['primeros-pasos', 'Primeros pasos', 'Entrar, orientarse y configurar la cuenta', '🚀', 4],
  ['mesa-de-ayuda', 'Mesa de ayuda', 'Incidentes, agendas y cierres', '🎧', 18],
  ['terreno', 'Terreno', 'El día de un técnico, con y sin conexión', '🛠️', 5],
  ['whatsapp', 'WhatsApp', 'Conversaciones, plantillas y ventanas de 24 horas', '💬', 3],
  ['finanzas', 'Finanzas', 'Gastos y facturas', '💰', 0],
] as const
/**
 * Five topics times four acts give 20 distinct titles, so a category may ask for at most 20
 * articles before the index into ACTS runs out.
 */
const TOPICS = ['Cómo asignar', 'Cómo cerrar', 'Qué revisar antes de', 'Errores frecuentes al', 'Atajos para']
const ACTS = ['un incidente', 'una visita', 'un cambio de fecha', 'una entrega']

/**
 * Each category is created before its articles, which need its id. The versions afterwards depend
 * on neither.
 */
function wiki() {
  for (const [place, [slug, nombre, descripcion, icono, count]] of CATEGORIES.entries()) {
    const category = wikiCategories.create({
      slug,
      nombre,
      descripcion,
      icono,
      orden: place + 1,
      activo: true,
    })
    // With a count of 0 the body never runs, so the remainder by count inside it cannot be taken
    // by zero.
    for (let number = 0; number < count; number++) {
      // The topic changes with each article and the act after every five: number 7 takes topic 2
      // and act 1, 'Qué revisar antes de una visita'.
      const titulo = `${TOPICS[number % TOPICS.length]} ${ACTS[Math.floor(number / TOPICS.length)]}`
      // Slugs count from 1, and the remainder closes the circle: in a category of 18, number 0
      // links to article 2 and number 17 back to article 1.
      const next = `${slug}-${((number + 1) % count) + 1}`
      // Number 7 of the second category gets (259 + 11) % 240 = 30 views and is dated 15 days
      // back. Numbers 4, 9 and 14 have no creator, and the first article of each category is the
      // featured one.
      wikiArticles.create({
        slug: `${slug}-${number + 1}`,
        titulo: `${titulo} en ${nombre}`,
        resumen: 'Los pasos en orden, y qué hacer cuando algo no resulta.',
        contenido: `<h2>Antes de empezar</h2><p>Revisa que tengas el permiso que hace falta. Si no aparece en el menú, pídelo a quien administra los usuarios.</p><ol><li>Abre la lista y busca el registro.</li><li>Elige la acción que corresponde.</li><li>Confirma y espera el aviso.</li></ol><p>Sigue con <a href="/wiki/articulo/${next}">el artículo siguiente</a>.</p>`,
        categoria_id: category.id,
        creador_id: number % 5 === 4 ? null : 1,
        tags: number % 2 ? ['guía', nombre.toLowerCase()] : [],
        orden: number,
        destacado: number === 0,
        activo: true,
        vistas: (number * 37 + place * 11) % 240,
        updated_at: inDays(-number * 2 - place),
      })
    }
  }
  const changes = [
    ['feature', 'Los documentos se encuentran por su texto'],
    ['improvement', 'La lista de incidentes abre más rápido'],
    ['fix', 'Las fechas de las exportaciones son las del calendario'],
    ['breaking', 'Las claves de los servicios se escriben de nuevo'],
  ] as const
  // Versions lie 14 days apart and end on the current day: 2.0.0 is 238 days back, 2.17.0 is at
  // offset 0 and is the featured one. The filter keeps two or three of the four changes: number 0
  // drops the first and last, number 17 only the second.
  for (let number = 0; number < 18; number++)
    versions.create({
      version: `2.${number}.0`,
      titulo: number % 3 ? null : 'Mejoras de la temporada',
      descripcion: number % 4 ? null : '<p>Gracias a quienes nos contaron qué les faltaba.</p>',
      fecha: dayIn((number - 17) * 14),
      destacado: number === 17,
      activo: true,
      creador_id: number % 5 ? 1 : null,
      cambios: changes
        .filter((_, place) => (number + place) % 3 !== 0)
        .map(([tipo, descripcion]) => ({ tipo, descripcion })),
    })
}

/**
 * The icon may be null, as in the last section, and steps becomes the list block of the section.
 */
const GUIDE: [slug: string, titulo: string, icono: string | null, descripcion: string, steps: string[]][] = [
  [
    'introduccion',
    'Introducción',
    'BookOpenIcon',
    'Qué es Velora y cómo se mueve uno en ella',
    ['El menú reúne los módulos que tu rol permite.', 'La campana muestra lo que pasó mientras no estabas.'],
  ],
  [
    'configuracion',
    'Tu cuenta',
    'Cog6ToothIcon',
    'Foto, contraseña y avisos',
    ['En tu perfil eliges qué avisos te llegan.', 'Un segundo paso protege tu cuenta.'],
  ],
  [
    'mensajes',
    'Mensajes',
    'ChatBubbleBottomCenterTextIcon',
    'Chats con clientes y con el equipo',
    ['Cada conversación tiene un responsable.', 'Después de 24 horas se escribe con una plantilla.'],
  ],
  [
    'tickets',
    'Tickets',
    'TicketIcon',
    'Desde que llegan hasta que se cierran',
    ['Asigna, agenda y confirma.', 'El técnico cierra en terreno, también sin conexión.'],
  ],
  [
    'seguridad',
    'Seguridad',
    'ShieldCheckIcon',
    'Quién puede hacer qué',
    ['Los roles reúnen permisos.', 'Las sesiones abiertas se ven y se cierran en tu perfil.'],
  ],
  [
    'preguntas',
    'Preguntas frecuentes',
    null,
    'Lo que más se pregunta',
    ['¿Perdí lo que escribí? Vuelve al formulario: sigue ahí.', '¿No ves un módulo? Pide el permiso.'],
  ],
]

/**
 * Builds three blocks for each section, each with different keys filled: subtitle and text, a list
 * alone, then subtitle and text again. Every second section has no author, so pages also meet a
 * null there.
 */
function guide() {
  for (const [place, [slug, titulo, icono, descripcion, steps]] of GUIDE.entries())
    guideSections.create({
      slug,
      titulo,
      icono,
      descripcion,
      orden: place + 1,
      activo: true,
      usuario_id: place % 2 ? null : 1,
      contenido: [
        { subtitulo: 'Lo esencial', texto: `${descripcion}.` },
        { lista: steps },
        { subtitulo: 'Si algo no resulta', texto: 'Escribe a soporte y cuenta qué estabas haciendo.' },
      ],
    })
}

/**
 * Creates records without checking for existing ones, so a second call on the same records would
 * add the samples again.
 */
export default function demo() {
  // A test date of two days back is set only where a state is given: 'apollo' has one, while
  // 'google_maps' has extra values but no state and gets null. The extras are spread last and
  // would override the date.
  for (const [clave, valores, more] of INTEGRATIONS)
    integrations.create({ clave, valores, probada_at: more?.estado ? inDays(-2) : null, ...more })
  // Kept in a variable because its id becomes the parent of 'Terreno 2027'; a null parent puts a
  // folder at the top level.
  const photos = driveFolders.create({ nombre: 'Fotos', padre_id: null })
  driveFolders.create({ nombre: 'Contratos', padre_id: null })
  driveFolders.create({ nombre: 'Terreno 2027', padre_id: photos.id })
  notices()
  papers()
  for (const [place, repositorio] of ['andes/portal-clientes', 'andes/app-terreno'].entries())
    repositories.create({
      repositorio,
      tiene_token: place === 0,
      branch_filter: place ? null : ['main', 'release/*'],
      // Those of the first projects.
      hito_default_id: place + 1,
      usuario_default_id: place ? null : 4,
      activo: place === 0,
    })
  usage()
  wiki()
  guide()
  for (const role of ['Agente', 'Coordinador', 'Técnico']) grant(role, [MAY.readWiki, MAY.readGuide])
  // 'Técnico' is left out on purpose of the sample: that role gets the wiki and the guide but no
  // documents.
  for (const role of ['Agente', 'Coordinador']) grant(role, [MAY.seeDocuments])
  // This permission lets its holder change documents that somebody else uploaded, as mayChange()
  // in the documents routes decides.
  grant('Coordinador', [MAY.keepDocuments])
}
