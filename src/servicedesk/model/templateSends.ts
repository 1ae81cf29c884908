/** What one person at a merchant's got by template for one incident. */
export type ContactoWhatsAppStats = { templates_enviados: number; fallidos: number; total: number }

export const NOTHING_SENT: ContactoWhatsAppStats = { templates_enviados: 0, fallidos: 0, total: 0 }

/** So many templates may go to one person for one incident. */
export const TEMPLATE_LIMIT = 3

export const isAtLimit = ({ templates_enviados }: Pick<ContactoWhatsAppStats, 'templates_enviados'>) =>
  templates_enviados >= TEMPLATE_LIMIT
