/*
 * Fills the designer's demo with a template for each review state other than approved, plus an
 * approved carousel, and grants the coordinator the right to manage them. The records are written
 * directly, not through the designer's resource, whose saved hook is what sends a design to
 * review; so the pending one is not sent from here. The numbers they belong to are created by the
 * other template demo, under the same phone_number_id values.
 */
import type { ReviewState, TemplateDesign } from '@/messaging/model/templateDesign'
import { inDays } from '../../core/clock'
import { grant } from '../../core/demo'
import { storeBytes } from '../../core/storage'
import { templateDesigns } from '../templates'

const SERVICE = '562200410001'
const SALES = '562200410002'

/**
 * The body is narrowed to a string because add copies it into contenido as it stands.
 */
type Draft = Pick<TemplateDesign, 'name' | 'category'> & { body: string } & Partial<TemplateDesign>

/** One in each state of the review; the approved ones that people send every day stand elsewhere. */
const DESIGNS: Record<Exclude<ReviewState, 'APPROVED'>, Draft> = {
  PENDING: {
    name: 'encuesta_visita',
    category: 'UTILITY',
    body: 'Gracias por recibir a nuestro técnico. ¿Cómo fue la visita?',
    buttons: [
      { type: 'QUICK_REPLY', text: 'Excelente' },
      { type: 'QUICK_REPLY', text: 'Puede mejorar' },
    ],
  },
  REJECTED: {
    name: 'promo_papel',
    category: 'UTILITY',
    body: 'Este mes lleva dos cajas de rollos al precio de una.',
    motivo_rechazo: 'El contenido es promocional: corresponde a la categoría Marketing.',
  },
  DISABLED: {
    name: 'reactivar_cliente',
    category: 'MARKETING',
    body: 'Hace tiempo que no sabemos de ti. ¿Seguimos en contacto?',
  },
  PAUSED: {
    name: 'recordatorio_pago',
    category: 'UTILITY',
    body: 'Hola {{nombre_contacto}}, tu factura de este mes ya está disponible.',
    variables: ['nombre_contacto'],
    buttons: [{ type: 'URL', text: 'Ver factura', url: 'https://velora.example/facturas' }],
  },
  IN_APPEAL: {
    name: 'codigo_descuento',
    category: 'MARKETING',
    body: 'Usa tu código en la próxima compra de accesorios.',
    buttons: [{ type: 'COPY_CODE', text: 'Copiar código', example: 'ANDES10' }],
  },
}

export default function demo() {
  grant('Coordinador', ['gestionar plantillas whatsapp'])
  // The ids follow the order in which the states are written above: PENDING is 151, REJECTED 152,
  // and so on to IN_APPEAL at 155.
  Object.entries(DESIGNS).forEach(([estado, design], place) => {
    add(151 + place, SERVICE, { ...design, estado: estado as ReviewState })
  })
  // States no estado, so it takes the APPROVED that add gives by default.
  add(251, SALES, {
    name: 'nuevos_terminales',
    category: 'MARKETING',
    body: 'Conoce los terminales que puedes arrendar este año.',
    cards: [
      { image: picture('#27303f'), body: 'Móvil: cobra donde estés.', buttons: [MORE] },
      { image: picture('#2563eb'), body: 'De mesón: imprime y cobra sin esperas.', buttons: [MORE] },
    ],
  })
}

/**
 * Declared below its use, which works because demo runs only once the module has loaded. Both
 * cards share this one object.
 */
const MORE = { type: 'QUICK_REPLY', text: 'Quiero saber más' }

/**
 * Each call stores a new drawing of a terminal in the given colour. The path starts with
 * /storage/, one of the beginnings that the designer's rule for card images accepts.
 */
const picture = (color: string) =>
  `/storage/${storeBytes(
    `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="280" viewBox="0 0 480 280"><rect width="480" height="280" fill="#dfe7ee"/><rect x="170" y="24" width="140" height="232" rx="18" fill="${color}"/><rect x="188" y="46" width="104" height="76" rx="5" fill="#f4f6f8"/><path d="M196 150h88M196 176h88M196 202h88" stroke="#f4f6f8" stroke-width="10" stroke-dasharray="20 14"/></svg>`,
    'whatsapp',
    '.svg',
  )}`

function add(id: number, phone_number_id: string, design: Draft) {
  // Spreads the dates so that the list, sorted by last change, has an order: 151 leaves 1 after
  // the division by 50, so 6 days ago; 155 leaves 5, so 18 days ago.
  const at = inDays(-((id % 50) + 1) * 3)
  // The design is spread after the defaults so that it can override them, and the dates come after
  // the design so that they hold in any case.
  templateDesigns.create({
    id,
    phone_number_id,
    language: 'es',
    categoria: design.category,
    contenido: design.body,
    variables: [],
    estado: 'APPROVED',
    ...design,
    created_at: at,
    updated_at: at,
  })
}
