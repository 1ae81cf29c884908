/*
 * Fills the portals of two customers with sample invoices, budgets, proposals and projects. The
 * tables at the top hold only what differs from one record to the next; `demo` creates the deal
 * that most offers hang on, then feeds each row to an add function, which works out amounts,
 * numbers and dates. Ages are days counted from the day it runs, so a record meant to be overdue
 * or still open stays so whenever the samples are made. Ids start at 101 and follow the position
 * in each table.
 */
import { budgetTotals } from '@/finance/model/budgetTotals'
import type { InvoiceLine } from '@/finance/model/invoices'
import { inDays } from '../../core/clock'
import { dayIn } from '../../core/days'
import { storePrivateBytes } from '../../core/storage'
import { proposalDocuments } from '../../crm/proposals/documents'
import { companies, deals, proposals } from '../../crm/records'
import { budgets, invoices } from '../../finance/records'
import { smallPdf } from '../../messaging/officialInbox/demoFiles'
import { projects, projectTasks } from '../../projects/records'

/**
 * Ids that the records below point to. Companies 2 and 3 have to exist before `demo` runs, since
 * `addInvoice` looks them up and needs a result. Deal 951 is created in `demo`, while deal 12 is
 * only referred to here.
 */
const CLINIC = 2
const CLINIC_DEAL = 951
const HOTEL = 3
/** Won already: what is still being sold keeps its own offers. */
const HOTEL_DEAL = 12
/**
 * Staff ids. Budgets and proposals alternate between the two as author; in projects the first
 * leads and the second is a member who gets the tasks.
 */
const COORDINATOR = 3
const AGENT = 4

/**
 * The discount is a percentage and is left out when there is none. Four antennas at 96,000 with a
 * 5 come to 384,000 less 5 %, which is 364,800.
 */
type Line = [descripcion: string, cantidad: number, precio_unitario: number, descuento?: number]

/** Company, days since the issue, state of payment, currency, lines. */
const INVOICES: [company: number, age: number, paid: string, currency: string, lines: Line[]][] = [
  [CLINIC, 2, 'pendiente', 'CLP', [['Visita técnica de urgencia', 2, 32_000]]],
  [CLINIC, 16, 'parcial', 'CLP', [['Terminal de pago de bolsillo', 3, 74_900]]],
  [CLINIC, 40, 'parcial', 'CLP', [['Antena inalámbrica de techo', 4, 96_000, 5]]],
  [CLINIC, 62, 'pendiente', 'USD', [['Licencia anual del lector de chip', 2, 149.5]]],
  [CLINIC, 75, 'cobrado', 'UF', [['Soporte mensual', 1, 8.5]]],
  [CLINIC, 92, 'cobrado', 'CLP', [['Rollo térmico 57 mm', 6, 12_400]]],
  [CLINIC, 105, 'cobrado', 'UF', [['Soporte mensual', 1, 8.5]]],
  [CLINIC, 120, 'cobrado', 'CLP', [['Visita técnica', 3, 32_000]]],
  [CLINIC, 135, 'cobrado', 'UF', [['Soporte mensual', 1, 8.5]]],
  [CLINIC, 151, 'cobrado', 'CLP', [['Rollo térmico 57 mm', 4, 12_400]]],
  [CLINIC, 165, 'cobrado', 'UF', [['Soporte mensual', 1, 8.5]]],
  [CLINIC, 182, 'cobrado', 'CLP', [['Terminal de pago con impresora', 2, 189_000, 10]]],
  [CLINIC, 196, 'cobrado', 'UF', [['Soporte mensual', 1, 8.5]]],
  [CLINIC, 214, 'cobrado', 'CLP', [['Instalación en sala de espera', 1, 145_000]]],
  [CLINIC, 230, 'cobrado', 'CLP', [['Cable de red categoría 6', 120, 890]]],
  [CLINIC, 251, 'cobrado', 'CLP', [['Revisión de la red', 1, 96_000]]],
  [HOTEL, 21, 'pendiente', 'CLP', [['Medición de señal por piso', 7, 32_000]]],
  [HOTEL, 58, 'cobrado', 'USD', [['Licencia de portal de huéspedes', 1, 420]]],
]

/**
 * `more` holds exceptions to what `addBudget` fills in by itself. A row without it is not
 * converted and has no overall discount.
 */
type Offer = [
  deal: number,
  titulo: string,
  estado: string,
  age: number,
  currency: string,
  lines: Line[],
  more?: { convertido?: boolean; descuento_global_porcentaje?: number },
]
/**
 * Each budget holds for 30 days, so the age alone decides whether it has run out: at 6 days it has
 * 24 left, at 50 it ended 20 days ago. The accepted one of 75 days shows that a budget can be both
 * accepted and past its date.
 */
const BUDGETS: Offer[] = [
  [
    CLINIC_DEAL,
    'Segundo mesón de atención',
    'enviado',
    6,
    'CLP',
    [
      ['Terminal de pago con impresora', 1, 189_000],
      ['Visita técnica', 2, 32_000],
    ],
  ],
  [
    CLINIC_DEAL,
    'Red para la sala de espera',
    'borrador',
    1,
    'CLP',
    [['Antena inalámbrica de techo', 2, 96_000]],
  ],
  [
    CLINIC_DEAL,
    'Terminales para urgencias',
    'aceptado',
    12,
    'CLP',
    [['Terminal de pago de bolsillo', 3, 74_900, 5]],
    { convertido: true, descuento_global_porcentaje: 10 },
  ],
  [CLINIC_DEAL, 'Soporte anual', 'aceptado', 75, 'UF', [['Soporte mensual', 12, 8.5]]],
  [CLINIC_DEAL, 'Lectores de chip de repuesto', 'enviado', 50, 'USD', [['Lector de chip', 5, 62.9]]],
  [CLINIC_DEAL, 'Cámaras en el estacionamiento', 'rechazado', 20, 'CLP', [['Cámara exterior', 4, 118_000]]],
  [HOTEL_DEAL, 'Portal de huéspedes', 'enviado', 9, 'USD', [['Licencia anual', 1, 420]]],
]

/** Deal, title, state, age, days it holds, total, currency. */
const PROPOSALS: [number, string, string, number, number, number, string][] = [
  [CLINIC_DEAL, 'Cobro sin fila en la sala de espera', 'enviada', 5, 30, 1_240_000, 'CLP'],
  [CLINIC_DEAL, 'Recordatorios de hora por WhatsApp', 'aceptada', 25, 60, 480_000, 'CLP'],
  [CLINIC_DEAL, 'Segunda sucursal en Providencia', 'borrador', 1, 30, 3_900_000, 'CLP'],
  [CLINIC_DEAL, 'Plan de recambio de equipos', 'enviada', 70, 30, 2_150_000, 'CLP'],
  [CLINIC_DEAL, 'Cámaras y control de acceso', 'rechazada', 48, 60, 1_870_000, 'CLP'],
  [HOTEL_DEAL, 'Atención nocturna de recepción', 'revisada', 8, 30, 6_300_000, 'CLP'],
]

/** As people paste it: with styles, tracking and buttons of the page that it came from. */
const PASTED = `<style>body{display:none}</style>
<div style="font-family:Comic Sans MS;color:#222" onclick="alert(1)">
<h2>Cobro sin fila</h2>
<p>Cada paciente paga <strong>desde su asiento</strong>, con un terminal de bolsillo.</p>
<table><tr><th>Etapa</th><th>Plazo</th></tr><tr><td>Instalación</td><td>5 días</td></tr><tr><td>Capacitación</td><td>1 día</td></tr></table>
<form action="https://ventas.test/seguimiento"><input name="correo"><button>Suscribirse</button></form>
<script>document.title = 'Seguimiento'</script>
<p>Más detalles en <a href="https://catalogo.test/terminales">nuestro catálogo</a>.</p>
</div>`

/**
 * `from` and `until` are days from today, negative for the past: -40 to 45 is a project under way.
 * Progress is typed in, not computed from the tasks, so keep both in step; 33.3 stands for one
 * finished task out of three.
 */
const PROJECTS: [
  company: number,
  name: string,
  code: string,
  state: string,
  priority: string,
  progress: number,
  from: number,
  until: number,
  tasks: [string, string][],
][] = [
  [
    CLINIC,
    'Red de la sala de espera',
    'CVP-01',
    'completado',
    'alta',
    100,
    -150,
    -95,
    [
      ['Tender el cable', 'completada'],
      ['Instalar dos antenas', 'completada'],
    ],
  ],
  [
    CLINIC,
    'Recordatorios por WhatsApp',
    'CVP-03',
    'pausado',
    'baja',
    33.3,
    -40,
    45,
    [
      ['Redactar los mensajes', 'completada'],
      ['Aprobar las plantillas', 'en_revision'],
      ['Conectar con la agenda', 'pendiente'],
    ],
  ],
  [
    CLINIC,
    'Sucursal Providencia',
    'CVP-04',
    'planificacion',
    'media',
    0,
    20,
    110,
    [['Visitar el local', 'pendiente']],
  ],
  [
    HOTEL,
    'Portal de huéspedes',
    'HMA-02',
    'planificacion',
    'media',
    0,
    10,
    60,
    [['Elegir el diseño', 'pendiente']],
  ],
]

/** What two customers find in their portal: documents in every state, and what their projects have come to. */
export default function demo() {
  // Comes before the offers because these name no company themselves. They carry a deal's id, and
  // the deal carries the company.
  deals.create({
    id: CLINIC_DEAL,
    titulo: 'Equipamiento de la clínica',
    etapa: 'ganado',
    valor_estimado: 2_800_000,
    moneda: 'CLP',
    crm_empresa_id: CLINIC,
    crm_contacto_id: 3,
    asignado_a: AGENT,
    fecha_cierre_estimada: dayIn(-190),
    created_at: inDays(-240),
    updated_at: inDays(-190),
  })
  // The position in the table becomes part of id and number. A row inserted in the middle
  // renumbers those after it, so add new ones at the end if something refers to the ids.
  for (const [index, invoice] of INVOICES.entries()) addInvoice(index, ...invoice)
  for (const [index, offer] of BUDGETS.entries()) addBudget(index, ...offer)
  addProposals()
  for (const [index, project] of PROJECTS.entries()) addProject(index, ...project)
}

/**
 * Left unrounded on purpose: cents are settled once, on the sum, so that rounding errors of single
 * lines don't pile up.
 */
const lineTotal = ([, cantidad, price, discount = 0]: Line) => cantidad * price * (1 - discount / 100)
const sumOf = (lines: Line[]) => lines.reduce((sum, line) => sum + lineTotal(line), 0)
/** Pesos have no cents. */
const rounded = (amount: number, currency: string) =>
  currency === 'CLP' ? Math.round(amount) : Math.round(amount * 100) / 100

/**
 * Builds an approved invoice from one row. The amounts are derived in the order net, tax, total,
 * each from figures already rounded, so that the three add up as a reader would add them.
 */
function addInvoice(
  index: number,
  company: number,
  age: number,
  estado_cobro: string,
  moneda: string,
  lines: Line[],
) {
  // The invoice keeps its own copy of these billing details, beside the company's id.
  const { rut, giro, direccion, comuna, email } = companies.findOrFail(company)
  const subtotal = rounded(sumOf(lines), moneda)
  // Tax is taken on the rounded net amount. The first row gives 2 × 32,000 = 64,000 net, 12,160
  // tax and 76,160 in total.
  const impuesto_monto = rounded(subtotal * 0.19, moneda)
  // Ids rise while numbers fall: the first row is 101 with F-1199, the eighteenth 118 with F-1182.
  // Payment is due 30 days after the issue, so an age of 16 leaves 14 days and an age of 40 is ten
  // days late.
  invoices.create({
    id: 101 + index,
    numero_factura: `F-${1199 - index}`,
    pais_id: 1,
    fecha_emision: dayIn(-age),
    fecha_vencimiento: dayIn(30 - age),
    crm_empresa_id: company,
    rut,
    giro,
    direccion,
    comuna,
    email,
    tipo_comprobante: 'Factura electrónica',
    tipo_compra: 'credito',
    moneda,
    descuento_global_porcentaje: 0,
    descuento_global_monto: 0,
    impuesto_porcentaje: 19,
    subtotal,
    impuesto_monto,
    total: rounded(subtotal + impuesto_monto, moneda),
    items: lines.map(
      ([descripcion, cantidad, precio_unitario, descuento_porcentaje = 0]): InvoiceLine => ({
        codigo: '',
        descripcion,
        unidad_medida: 'unidad',
        cantidad,
        precio_unitario,
        descuento_porcentaje,
        descuento_monto: 0,
        alicuota_iva: '',
        codigo_operacion: '',
      }),
    ),
    estado_aprobacion: 'aprobado',
    estado_cobro,
    created_at: inDays(-age),
  })
}

/**
 * Unpacks the row right in the parameter list, so the names there must keep the order of `Offer`.
 */
function addBudget(index: number, ...[crm_deal_id, titulo, estado, age, moneda, lines, more]: Offer) {
  // Line ids count from 1 within each budget and are not unique across budgets. A missing discount
  // becomes 0.
  const items = lines.map(([descripcion, cantidad, precio_unitario, descuento_porcentaje = 0], place) => ({
    id: place + 1,
    producto_id: null,
    codigo: '',
    descripcion,
    cantidad,
    unidad_medida: 'unidad',
    precio_unitario,
    descuento_porcentaje,
    impuesto_adicional_porcentaje: 0,
    notas: '',
  }))
  // One object serves both the stored record and `budgetTotals`, so the stored totals are computed
  // from exactly the lines and discount stored beside them. Spreading an absent `more` adds
  // nothing.
  const terms = { moneda, items, impuesto_porcentaje: 19, ...more }
  // The order of the spreads matters: `terms` comes after `convertido: false` so that `more` can
  // turn it to true, and the computed totals come last. The first row gets id 101 and PRE-0002.
  budgets.create({
    id: 101 + index,
    numero: `PRE-${String(2 + index).padStart(4, '0')}`,
    titulo,
    crm_deal_id,
    fecha_emision: dayIn(-age),
    dias_validez: 30,
    fecha_vencimiento: dayIn(30 - age),
    creador_id: index % 2 ? COORDINATOR : AGENT,
    condiciones_comerciales: 'Pago a 30 días.\nInstalación en horario de oficina, sin costo adicional.',
    estado,
    estado_aprobacion: 'aprobado',
    convertido: false,
    ...terms,
    ...budgetTotals(terms),
    created_at: inDays(-age),
  })
}

/**
 * Unlike the other add functions it runs the loop itself, because one file has to be stored once
 * before the proposals are made.
 */
function addProposals() {
  // Storing the bytes yields the path that the address of the document is built from, hence this
  // order.
  const url = `/storage/${storePrivateBytes(smallPdf('Plan de recambio de equipos'), 'propuestas', '.pdf')}`
  // Created ahead of the loop for its id. The fourth proposal, at index 3, refers to it; the
  // others have no document.
  const document = proposalDocuments.create({ nombre: 'plan-de-recambio.pdf', url })
  // Index 0 alone gets the pasted markup as its content. A draft has no sending date. Validity
  // differs by row: 70 days old and good for 30 means it ended 40 days ago, while 25 days old and
  // good for 60 leaves 35.
  for (const [index, [crm_deal_id, titulo, estado, age, days, valor_total, moneda]] of PROPOSALS.entries())
    proposals.create({
      id: 101 + index,
      numero_propuesta: `P-${String(6 + index).padStart(6, '0')}`,
      crm_deal_id,
      titulo,
      contenido_propuesta:
        index === 0 ? PASTED : `<h2>${titulo}</h2><p>Equipos, instalación y capacitación del personal.</p>`,
      valor_total,
      moneda,
      estado,
      creador_id: index % 2 ? COORDINATOR : AGENT,
      documento_id: index === 3 ? document.id : null,
      fecha_envio: estado === 'borrador' ? null : dayIn(-age),
      fecha_vencimiento: dayIn(days - age),
      terminos_condiciones: 'Los valores incluyen IVA.\nGarantía de un año para todos los equipos.',
      created_at: inDays(-age),
    })
}

/**
 * The parameters take their types from the table, so a new column there shows up here as a type
 * error until it is unpacked.
 */
function addProject(index: number, ...project: (typeof PROJECTS)[number]) {
  const [crm_empresa_id, nombre, codigo, estado, prioridad, porcentaje_avance, from, until, work] = project
  // Tasks refer to this id, and the ids of members are built from it: project 101 has members 1010
  // and 1011. That stays unique for up to ten members a project.
  const id = 101 + index
  // The four colours repeat after the fourth project. Only a completed project has a real end, and
  // it equals the planned one.
  projects.create({
    id,
    nombre,
    codigo,
    color: ['#10B981', '#F59E0B', '#3B82F6', '#EC4899'][index % 4]!,
    estado,
    prioridad,
    porcentaje_avance,
    descripcion: `${nombre}: lo acordado con el cliente, por etapas.`,
    objetivos: 'Entregar en la fecha acordada, sin cortar la atención de público.',
    fecha_inicio: dayIn(from),
    fecha_fin_estimada: dayIn(until),
    fecha_fin_real: estado === 'completado' ? dayIn(until) : null,
    responsable_id: COORDINATOR,
    miembros: [COORDINATOR, AGENT].map((user_id, place) => ({
      id: id * 10 + place,
      user_id,
      rol: place === 0 ? 'lider' : 'miembro',
    })),
    crm_empresa_id,
  })
  // Each task lasts a week and starts when the one before is due. In the project that starts at
  // -40, the third task runs from -26 to -19. Work in review still counts as 0 percent.
  for (const [orden, [titulo, state]] of work.entries())
    projectTasks.create({
      proyecto_id: id,
      titulo,
      estado: state,
      prioridad: 'media',
      asignados_ids: [AGENT],
      fecha_inicio: dayIn(from + orden * 7),
      fecha_vencimiento: dayIn(from + orden * 7 + 7),
      horas_estimadas: 8,
      orden,
      porcentaje_avance: state === 'completada' ? 100 : 0,
    })
}
