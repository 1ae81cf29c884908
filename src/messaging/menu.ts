/*
 * Hands three menu entries to `defineMenu` and exports the result: two in the `whatsapp` group,
 * each in its own subgroup, and one in `admin`. The first two repeat their route name as the
 * pattern, while the last has a pattern ending in `*`, wider than the single route it opens.
 */
import { MessageCircle, PlugZap, SlidersHorizontal } from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

export default defineMenu({
  'ver chat whatsapp oficial': {
    label: 'WhatsApp Oficial',
    subtitle: 'Conversaciones con clientes',
    icon: MessageCircle,
    group: 'whatsapp',
    subgroup: 'chats',
    routeName: 'whatsapp.chat-oficial.index',
    routePattern: 'whatsapp.chat-oficial.index',
  },
  'configurar whatsapp': {
    label: 'Configuración',
    subtitle: 'Auto-asignación y botones',
    icon: SlidersHorizontal,
    group: 'whatsapp',
    subgroup: 'config_whatsapp',
    routeName: 'whatsapp.chat-oficial.configuracion',
    routePattern: 'whatsapp.chat-oficial.configuracion',
  },
  'ver configuraciones': {
    label: 'Configuraciones',
    subtitle: 'Números de WhatsApp e integraciones',
    icon: PlugZap,
    group: 'admin',
    subgroup: 'configuracion_admin',
    routeName: 'admin.configuraciones.index',
    routePattern: 'admin.configuraciones.*',
  },
})
