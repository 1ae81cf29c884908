/*
 * A menu that puts one of the given tags on a conversation through the store. Tags the
 * conversation already has are ticked and disabled, so the menu adds tags but takes none away.
 */
import { Check, Tag } from 'lucide-react'
import { useGatewayStore } from '@/messaging/gateway/state/useGateway'
import { TagDot } from '@/messaging/inbox/tagLook'
import { type GatewayConversation, type GatewayTag, isTemporary } from '@/messaging/model/gateway'
import { useBusy } from '@/shell/forms/useBusy'
import { Button } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'
import { toast } from '@/ui/toast'

type TagsButtonProps = { conversation: GatewayConversation; tags: GatewayTag[] }

export function TagsButton({ conversation, tags }: TagsButtonProps) {
  const store = useGatewayStore()
  const { busy, run } = useBusy<void>()
  // Has to stay below the hooks, which React needs in the same order at every render.
  if (tags.length === 0) return null
  const assign = (id: number) => {
    // A temporary conversation is not stored yet, so the agent gets a hint and no request is made.
    if (isTemporary(conversation)) toast.info('Envía un mensaje primero para poder asignar tags')
    else void run(() => store.asignarTag(conversation, id))
  }
  return (
    <Menu
      trigger={
        <Button variant="ghost" size="icon" aria-label="Asignar tag" title="Asignar tag" disabled={busy}>
          <Tag />
        </Button>
      }
    >
      {tags.map(tag => {
        // A conversation without a tags list counts as having none of them set.
        const isSet = conversation.tags?.some(({ id }) => id === tag.id) ?? false
        return (
          <MenuItem key={tag.id} icon={<TagDot tag={tag} />} disabled={isSet} onClick={() => assign(tag.id)}>
            <span className="flex-1">{tag.nombre}</span>
            {isSet && <Check aria-label="Asignado" />}
          </MenuItem>
        )
      })}
    </Menu>
  )
}
