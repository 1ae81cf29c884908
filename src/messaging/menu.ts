import { MessageCircle } from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

export default defineMenu({
  'ver chat whatsapp oficial': {
    label: 'WhatsApp Oficial',
    subtitle: 'Conversaciones con clientes',
    icon: MessageCircle,
    group: 'whatsapp',
    subgroup: 'chats',
    routeName: 'whatsapp.chat-oficial.index',
    routePattern: 'whatsapp.chat-oficial.*',
  },
})
