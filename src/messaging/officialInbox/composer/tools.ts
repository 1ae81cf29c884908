import {
  ClipboardList,
  FileText,
  ListChecks,
  type LucideIcon,
  MapPin,
  Mic,
  Package,
  Sticker,
  UserRound,
  Zap,
} from 'lucide-react'
import type { ComponentType } from 'react'
import type { Channel, InboxConversation } from '@/messaging/model/officialInbox'
import { onDemand } from '@/ui/onDemand'

export type ToolProps = { conversation: InboxConversation; onClose: () => void }

/** A button of the composer. Wrap its part in `onDemand`: it loads with the first press. */
export type ComposerTool = {
  /** By this name the settings page shows or hides it. */
  key: string
  label: string
  icon: LucideIcon
  channels: Channel[]
  /** It also works while the 24-hour window is shut. */
  worksWhenShut?: boolean
  /** It can write to a contact who has no conversation yet. */
  worksWhenNew?: boolean
  /** It takes the place of the text field while it is open. */
  takesOver?: boolean
  Part: ComponentType<ToolProps>
}

/** In the order of the buttons. */
export const composerTools: ComposerTool[] = [
  {
    key: 'atajos',
    label: 'Respuestas rápidas',
    icon: Zap,
    channels: ['whatsapp', 'messenger', 'instagram'],
    Part: onDemand(() =>
      import('@/messaging/officialInbox/composer/quickReplies/QuickResponsesPanel').then(
        file => file.QuickResponsesPanel,
      ),
    ),
  },
  {
    key: 'audio',
    label: 'Grabar audio',
    icon: Mic,
    channels: ['whatsapp'],
    takesOver: true,
    Part: onDemand(() =>
      import('@/messaging/officialInbox/composer/voice/AudioRecorder').then(file => file.AudioRecorder),
    ),
  },
  {
    key: 'ubicacion',
    label: 'Ubicación',
    icon: MapPin,
    channels: ['whatsapp'],
    Part: onDemand(() =>
      import('@/messaging/officialInbox/composer/sends/UbicacionModal').then(file => file.UbicacionModal),
    ),
  },
  {
    key: 'contactos',
    label: 'Contacto',
    icon: UserRound,
    channels: ['whatsapp'],
    Part: onDemand(() =>
      import('@/messaging/officialInbox/composer/sends/ContactosModal').then(file => file.ContactosModal),
    ),
  },
  {
    key: 'catalogo',
    label: 'Catálogo',
    icon: Package,
    channels: ['whatsapp'],
    Part: onDemand(() =>
      import('@/messaging/officialInbox/composer/sends/CatalogoModal').then(file => file.CatalogoModal),
    ),
  },
  {
    key: 'flows',
    label: 'Formulario',
    icon: ClipboardList,
    channels: ['whatsapp'],
    Part: onDemand(() => import('@/messaging/whatsappFlows/FlowsModal').then(file => file.FlowsModal)),
  },
  {
    key: 'sticker',
    label: 'Sticker',
    icon: Sticker,
    channels: ['whatsapp'],
    Part: onDemand(() =>
      import('@/messaging/officialInbox/composer/sends/StickerModal').then(file => file.StickerModal),
    ),
  },
  {
    key: 'opciones',
    label: 'Mensaje con opciones',
    icon: ListChecks,
    channels: ['messenger', 'instagram'],
    Part: onDemand(() =>
      import('@/messaging/officialInbox/composer/options/QuickRepliesSelector').then(
        file => file.QuickRepliesSelector,
      ),
    ),
  },
  {
    key: 'templates',
    label: 'Enviar plantilla',
    icon: FileText,
    channels: ['whatsapp'],
    worksWhenShut: true,
    worksWhenNew: true,
    Part: onDemand(() =>
      import('@/messaging/officialInbox/templates/TemplatesModal').then(file => file.TemplatesModal),
    ),
  },
]
