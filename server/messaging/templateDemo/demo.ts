/*
 * Fills the demo with two official numbers and the approved templates that can be sent from them.
 * Drafts hold just what differs from one template to the next; addNumber creates the number, then
 * completes each draft and stores it under that number's phone_number_id. That id is the link
 * between the two, and the designer's demo uses the same ones to add its templates.
 */
import type { WhatsAppTemplate } from '@/shell/templates/templates'
import { officialNumbers, templateDesigns } from '../templates'

/**
 * Name, category and body must be given; addNumber supplies the rest or leaves it out.
 */
type Draft = Pick<WhatsAppTemplate, 'name' | 'category' | 'body'> & Partial<WhatsAppTemplate>

/**
 * Between them these show quick replies, a link, text, image and document headers, a footer, and
 * variables both numbered and named.
 */
const SERVICE: Draft[] = [
  {
    name: 'retiro_equipo',
    category: 'UTILITY',
    body: 'Hola, somos el servicio técnico de Pavrel. Necesitamos retirar el terminal de tu local. ¿Qué día te acomoda?',
    buttons: [
      { type: 'QUICK_REPLY', text: 'Mañana' },
      { type: 'QUICK_REPLY', text: 'Esta semana' },
    ],
  },
  {
    name: 'confirmar_direccion',
    category: 'UTILITY',
    header: { type: 'TEXT', text: 'Tu visita técnica' },
    body: 'Para coordinar la visita, ¿nos confirmas la dirección de tu local?',
    footer: 'Servicio técnico',
  },
  {
    name: 'visita_agendada',
    category: 'UTILITY',
    body: 'Hola {{1}}, tu visita quedó para el {{2}}. Un técnico te llamará antes de llegar.',
    variables: ['1', '2'],
  },
  {
    name: 'comprobante_retiro',
    category: 'UTILITY',
    header: { type: 'DOCUMENT' },
    body: 'Hola {{nombre_contacto}}, te enviamos el comprobante de los equipos retirados.',
    variables: ['nombre_contacto'],
  },
  {
    name: 'como_cuidar_tu_pos',
    category: 'MARKETING',
    header: { type: 'IMAGE' },
    body: 'Tres consejos para que tu terminal dure más.',
    buttons: [{ type: 'URL', text: 'Ver consejos', url: 'https://velora.example/consejos' }],
  },
]
const SALES: Draft[] = [
  {
    name: 'saludo_comercial',
    category: 'MARKETING',
    body: 'Hola {{nombre_contacto}}, soy {{nombre_agente}}. ¿Te cuento cómo ayudamos a negocios como el tuyo?',
    variables: ['nombre_contacto', 'nombre_agente'],
  },
  { name: 'gracias_por_preferirnos', category: 'UTILITY', body: 'Gracias por confiar en nosotros.' },
]

export default function demo() {
  // The first number is the default and so also the connected one; the second is neither.
  addNumber(1, '562200410001', '+56 2 2004 1000', 'Servicio técnico', true, SERVICE)
  addNumber(2, '562200410002', '+56 2 2004 2000', 'Comercial', false, SALES)
}

function addNumber(
  id: number,
  phone_number_id: string,
  numero_telefono: string,
  alias: string,
  es_predeterminado: boolean,
  drafts: Draft[],
) {
  officialNumbers.create({
    id,
    phone_number_id,
    business_account_id: '104500220011',
    numero_telefono,
    alias,
    nombre_negocio: 'Servicios Andes',
    es_predeterminado,
    // One is out of order, so that it can be seen.
    conectado: es_predeterminado,
  })
  // Variables are taken out of the draft so that a missing list becomes an empty one, instead of
  // staying undefined.
  drafts.forEach(({ variables = [], ...draft }, index) => {
    // The stored text must be a string, so a body of another shape counts as empty.
    const text = typeof draft.body === 'string' ? draft.body : ''
    // Ids come from the number's id: number 1 gets 100 to 104 and number 2 gets 200 and 201, clear
    // of the 151 to 155 and 251 of the designer's demo. The draft is spread last, so anything it
    // states itself wins over these defaults.
    templateDesigns.create({
      estado: 'APPROVED',
      id: id * 100 + index,
      phone_number_id,
      language: 'es',
      categoria: draft.category,
      contenido: text,
      variables,
      ...draft,
    })
  })
}
