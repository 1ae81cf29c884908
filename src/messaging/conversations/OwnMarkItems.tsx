/*
 * Two menu items that pin and mute a conversation; icon and label name what a click will do, not
 * how things stand, and the click only passes the id on.
 */
import { Bell, BellOff, Pin, PinOff } from 'lucide-react'
import type { ChatParticipant } from '@/messaging/model/chat'
import { MenuItem } from '@/ui/Menu'

type OwnMarkItemsProps = {
  id: number
  /**
   * When undefined, both marks count as unset, so the items offer to pin and to mute.
   */
  own: ChatParticipant | undefined
  onToggleAnclado: (id: number) => unknown
  onToggleSilenciado: (id: number) => unknown
}

/** What somebody marks a conversation with, for himself alone. */
export const OwnMarkItems = ({ id, own, onToggleAnclado, onToggleSilenciado }: OwnMarkItemsProps) => (
  <>
    <MenuItem icon={own?.anclado ? <PinOff /> : <Pin />} onClick={() => onToggleAnclado(id)}>
      {own?.anclado ? 'Desfijar' : 'Fijar arriba'}
    </MenuItem>
    <MenuItem icon={own?.silenciado ? <Bell /> : <BellOff />} onClick={() => onToggleSilenciado(id)}>
      {own?.silenciado ? 'Activar sonido' : 'Silenciar'}
    </MenuItem>
  </>
)
