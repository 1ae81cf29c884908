/*
 * Holds the Spanish help text on connecting a catalogue and keeping its products ready to send, as
 * plain data without behaviour.
 */
import type { HelpContent } from '@/messaging/help/WhatsAppHelpSheet'

/**
 * Each section fills just one of `steps`, `tips` or `warnings`: the steps are in the order to
 * follow them, while tips and warnings stand on their own.
 */
export const catalogoHelpContent: HelpContent = {
  title: 'Tu catálogo en WhatsApp',
  description: 'Muestra tus productos en el chat y envíalos con un toque.',
  sections: [
    {
      title: 'Conectar el catálogo',
      steps: [
        'Abre Commerce Manager y elige el catálogo que quieres mostrar.',
        'Copia su identificador y pégalo en esta página.',
        'Elige el número de WhatsApp que lo usará y guarda.',
      ],
    },
    {
      title: 'Productos que venden',
      tips: [
        'Una foto cuadrada y clara se ve bien en cualquier teléfono.',
        'Mantén al día la disponibilidad: lo agotado no se puede enviar.',
      ],
    },
    {
      title: 'Antes de empezar',
      warnings: [
        'El catálogo y el número deben pertenecer a la misma cuenta de negocio.',
        'WhatsApp revisa cada producto nuevo; mientras tanto no aparece en el chat.',
      ],
    },
  ],
  docsUrl: 'https://www.facebook.com/business/help/890714097648074',
}
