/*
 * Holds the Spanish help text on writing a template, from the idea to the review, as plain data in
 * the shape that the help sheet takes.
 */
import type { HelpContent } from '@/messaging/help/WhatsAppHelpSheet'

/**
 * Sections differ in what they carry: `steps` for things done in order, `tips` for advice,
 * `warnings` for what gets a template rejected. The double braces under Variables sit in ordinary
 * quoted strings, so {{1}} reaches the reader as it is written and nothing is filled in.
 */
export const plantillaHelpContent: HelpContent = {
  title: 'Cómo crear una plantilla',
  description:
    'Con una plantilla aprobada puedes escribir a clientes que no te han escrito en las últimas 24 horas.',
  sections: [
    {
      title: 'De la idea al envío',
      steps: [
        'Elige el número que la enviará y un nombre que tu equipo reconozca.',
        'Escribe el mensaje. Lo que cambia en cada envío va como variable.',
        'Agrega botones si el cliente debe responder, llamar o abrir una página.',
        'Envíala a revisión. Cuando quede aprobada aparecerá en los chats.',
      ],
    },
    {
      title: 'Variables',
      description: 'Se escriben entre llaves dobles, con un número o un nombre: {{1}} o {{nombre_contacto}}.',
      tips: [
        'Las variables del catálogo se completan solas con los datos del cliente.',
        'Si el botón lleva a una página distinta para cada cliente, termina su dirección con una variable.',
      ],
    },
    {
      title: 'Qué suele rechazar WhatsApp',
      warnings: [
        'Mensajes que comienzan o terminan con una variable.',
        'Promociones en la categoría Servicio.',
        'Cada cambio a una plantilla aprobada se revisa de nuevo, y mientras tanto no se puede enviar.',
      ],
    },
  ],
  docsUrl: 'https://developers.facebook.com/docs/whatsapp/business-management-api/message-templates',
}
