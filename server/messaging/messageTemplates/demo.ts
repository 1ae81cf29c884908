/*
 * Fills the collection of reusable messages with samples of both kinds. `demo` grants the
 * coordinator role a permission and then passes each list to `add` together with its kind, so the
 * drafts themselves carry none.
 */
import type { MessageTemplateEntry, MessageTemplateKind } from '@/messaging/model/messageTemplates'
import { grant } from '../../core/demo'
import { messageTemplates } from './messageTemplates'

/**
 * Only a name and a text are required; `add` and the collection's defaults supply `activo` and
 * `favorito`.
 */
type Draft = Pick<MessageTemplateEntry, 'nombre' | 'mensaje'> & Partial<MessageTemplateEntry>

/**
 * Placeholders stand in double braces here, while the quick replies below use single square
 * brackets. The last entry is inactive, so the page's filter on `activo` has something to tell
 * apart.
 */
const TEMPLATES: Draft[] = [
  {
    nombre: 'Visita confirmada',
    descripcion: 'Se envía al agendar una visita técnica',
    categoria: 'Visitas',
    atajo: '/visita',
    mensaje:
      'Hola {{Contacto}}:\nTu incidente {{Incidente}} quedó a cargo de {{Tecnico}}.\nIrá a {{Direccion}}, {{Comuna}}.\nAtentamente, {{Agente}}',
  },
  {
    nombre: 'Cambio de equipo',
    descripcion: 'Avisa qué terminal se reemplaza',
    categoria: 'Visitas',
    mensaje:
      'Reemplazaremos el equipo con serie {{Serie}} de {{Comercio}}. Ten a mano el cargador, por favor.',
  },
  {
    nombre: 'Primer contacto comercial',
    categoria: 'Ventas',
    atajo: '/hola-crm',
    mensaje: 'Hola {{CRM Nombre}}, soy {{Agente}}. ¿Conversamos sobre {{CRM Empresa}} esta semana?',
  },
  { nombre: 'Cierre de mes', activo: false, mensaje: 'Recuerda hacer el cierre de caja antes de las 20:00.' },
]

/**
 * The inbox tests count on these entries: two in "Saludos", a single one with the words "botón
 * rojo", and only "/hola" beginning with "/hol". The similar "/hola-crm" does not disturb that, as
 * it belongs to the other kind.
 */
const REPLIES: Draft[] = [
  {
    nombre: 'Saludo',
    categoria: 'Saludos',
    atajo: '/hola',
    favorito: true,
    mensaje: 'Hola [Contacto], soy [Agente]. ¿En qué te ayudo?',
  },
  {
    nombre: 'Despedida',
    categoria: 'Saludos',
    atajo: '/chao',
    mensaje: 'Gracias por escribirnos. ¡Que tengas un buen día!',
  },
  {
    nombre: 'Reiniciar el terminal',
    categoria: 'Soporte',
    atajo: '/reiniciar',
    favorito: true,
    mensaje: 'Mantén presionado el botón rojo 10 segundos, espera a que se apague y vuelve a encenderlo.',
  },
  {
    nombre: 'Confirmar dirección',
    categoria: 'Soporte',
    atajo: '/direccion',
    mensaje: 'Para el incidente [Incidente] de [Comercio]: ¿la dirección es [Direccion], [Comuna]?',
  },
  {
    nombre: 'Horario de visitas',
    categoria: 'Visitas',
    atajo: '/horario',
    mensaje: 'Los técnicos visitan de lunes a viernes de 9:00 a 18:00 y los sábados hasta las 13:00.',
  },
]

export default function demo() {
  grant('Coordinador', ['gestionar mensajes whatsapp'])
  add('template', TEMPLATES)
  add('respuesta', REPLIES)
}

function add(tipo: MessageTemplateKind, drafts: Draft[]) {
  // The order of the spread matters: a draft's own `activo: false` beats the default before it,
  // while `tipo` comes last and can't be overridden. Records go straight into the collection, past
  // the rules of the form, so shortcuts must be kept unique by hand.
  for (const draft of drafts) messageTemplates.create({ activo: true, ...draft, tipo })
}
