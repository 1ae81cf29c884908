import { MAY } from '../permissions'

/** For the routes `whatsapp.chat-oficial.conversacion.<action>`: their rule alone would lose the conversation's id. */
export const onConversation = (action: string) => ({
  permission: MAY.readInbox,
  path: `/whatsapp/chat-oficial/conversacion/{conversacion}/${action}`,
})
