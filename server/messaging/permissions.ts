/** Who may do what with messages. */
export const MAY = {
  /** Their own conversations of the official inbox, and those that nobody has. */
  readInbox: 'ver chat whatsapp oficial',
  readWholeInbox: 'ver todos los chats whatsapp',
  /** The same in the inbox of the gateway. */
  readGateway: 'ver chat textmebot',
  readWholeGateway: 'ver todos los chats textmebot',
  /** With colleagues and with customers of the portals. */
  chat: 'ver chat interno',
  /** Numbers, buttons, and who gets new conversations. */
  configure: 'configurar whatsapp',
  seeSettings: 'ver configuraciones',
  writeTags: 'gestionar tags whatsapp',
  writeTemplates: 'gestionar plantillas whatsapp',
  /** Messages that are ready to be sent. */
  writeMessages: 'gestionar mensajes whatsapp',
  /** Bots: what they answer, and when they run. */
  writeBots: 'gestionar flujos whatsapp',
  seeFigures: 'ver metricas whatsapp',
  /** Appointments with clients. */
  seeCalendar: 'ver calendario whatsapp',
  writeCalendar: 'gestionar calendario whatsapp',
  /** Forms that clients fill in within WhatsApp. Whoever reads the inbox may send them. */
  writeFlows: 'gestionar flows whatsapp',
  /** E-mails and WhatsApp messages in several steps. */
  seeCampaigns: 'ver campanas crm',
  writeCampaigns: 'gestionar campanas crm',
  writeCatalogue: 'gestionar catalogo whatsapp',
  /** Their rates belong to those who configure the channel. */
  seeCalls: 'ver llamadas whatsapp',
  /** What the platform counts and charges. */
  seeAnalytics: 'ver analiticas whatsapp',
  writeProfile: 'gestionar perfil whatsapp',
  block: 'gestionar bloqueados whatsapp',
  /** Signs numbers up with the platform. */
  connectNumbers: 'conectar numeros whatsapp',
} as const
