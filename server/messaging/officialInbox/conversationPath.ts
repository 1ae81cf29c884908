import { PERMISSION } from './records'

/** For the routes `whatsapp.chat-oficial.conversacion.<action>`: their rule alone would lose the conversation's id. */
export const onConversation = (action: string) => ({
  permission: PERMISSION,
  path: `/whatsapp/chat-oficial/conversacion/{conversacion}/${action}`,
})
