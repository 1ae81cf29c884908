/*
 * Shows the tags of a conversation as coloured badges and offers the rest of the catalogue in a
 * menu. It keeps no copy of the tags: after a write it hands the parent a function to apply to the
 * list current by then. Adding waits for the server's answer before the badge appears, while
 * removing takes the badge off at once and puts it back if the write isn't recorded.
 */
import { Plus, X } from 'lucide-react'
import { TagDot, tagColor, tagTitle } from '@/messaging/inbox/tagLook'
import { type ConversationTag, channelOf, type InboxConversation } from '@/messaging/model/officialInbox'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { fillOf } from '@/ui/ink'
import { Menu, MenuItem } from '@/ui/Menu'

type Tags = readonly ConversationTag[]

type TagSelectorProps = {
  conversacion: Pick<InboxConversation, 'id' | 'canal' | 'tags'>
  /** The company's catalogue in its order. */
  tags: Tags
  /** Changes the tags that the conversation has by then: much may happen while an answer is on its way. */
  onTagsUpdated: (change: (tags: Tags) => ConversationTag[]) => void
  /**
   * 'badges' leaves out the menu and 'button' leaves out the badges. The text for when nothing is
   * left to add appears in every mode.
   */
  mode?: 'all' | 'badges' | 'button'
}

/** The tags of a conversation, with the way to put one on and take one off. */
export function TagSelector({ conversacion, tags, onTagsUpdated, mode = 'all' }: TagSelectorProps) {
  const { busy, run } = useBusy<void>()
  const { id, tags: own = [] } = conversacion
  const canal = channelOf(conversacion)
  // Compared by id, because the catalogue and the conversation may hold different objects for the
  // same tag. With 1, 2 and 3 in the catalogue and 2 on the conversation, the menu offers 1 and 3.
  const available = tags.filter(tag => !own.some(one => one.id === tag.id))

  // Goes through `run`, whose busy flag disables the menu button and the removal buttons.
  const add = ({ id: tag_id }: ConversationTag) =>
    run(async () => {
      const url = route('whatsapp.chat-oficial.conversacion.agregar-tag', { conversacion: id })
      const outcome = await writeJson<{ conversacion?: InboxConversation }>(
        'POST',
        url,
        { tag_id, canal },
        { failed: 'Error al agregar etiqueta' },
      )
      if (outcome.kind !== 'recorded') return
      // The tag is taken from the conversation in the answer, not from the catalogue. If the
      // answer doesn't hold it, the list is left alone. An entry with the same id is filtered out
      // before the new one is appended, so the tag can't appear twice.
      const added = outcome.data.conversacion?.tags?.find(tag => tag.id === tag_id)
      // Only this one: others may be on their way off.
      if (added) onTagsUpdated(now => [...now.filter(tag => tag.id !== tag_id), added])
    })
  // Does not go through `run`, so several tags can be on their way off at the same time. That is
  // why the list is changed through functions and not replaced by one computed from this render.
  const remove = async (tag: ConversationTag) => {
    // The position has to be taken from this render's list, before the tag leaves it, or there
    // would be no place to put it back.
    const place = own.indexOf(tag)
    onTagsUpdated(now => now.filter(one => one.id !== tag.id))
    // The DELETE is sent without a body, so the channel travels with the route parameters; `add`
    // sends it in the body.
    const url = route('whatsapp.chat-oficial.conversacion.quitar-tag', {
      conversacion: id,
      tag: tag.id,
      canal,
    })
    const { kind } = await writeJson('DELETE', url, undefined, { failed: 'Error al quitar etiqueta' })
    if (kind === 'recorded') return
    // Puts the tag back after a failed removal. With tags 1, 2, 3 and a failure for 2, `place` is
    // 1 and the list 1, 3 becomes 1, 2, 3 again. If the tag has returned meanwhile, the list is
    // only copied, which avoids a duplicate. If the list has become shorter than `place`,
    // `toSpliced` inserts at the end.
    onTagsUpdated(now => (now.some(one => one.id === tag.id) ? [...now] : now.toSpliced(place, 0, tag)))
  }

  return (
    <div className="flex min-w-0 flex-wrap items-center gap-1.5 max-phone:flex-nowrap">
      {mode !== 'button' &&
        own.map(tag => (
          <span
            key={tag.id}
            className="flex h-6 min-w-0 items-center rounded-md pl-2 font-medium text-white text-xs"
            style={{ backgroundColor: fillOf(tagColor(tag)) }}
          >
            <span className="truncate">{tagTitle(tag)}</span>
            <button
              type="button"
              title="Quitar etiqueta"
              aria-label={`Quitar etiqueta ${tagTitle(tag)}`}
              disabled={busy}
              className="flex size-6 items-center justify-center rounded-md hover:bg-black/20 max-phone:w-8"
              onClick={() => void remove(tag)}
            >
              <X className="size-3" />
            </button>
          </span>
        ))}
      {available.length === 0 ? (
        <span className="text-muted-foreground text-xs">
          {own.length > 0 ? 'Todas las etiquetas asignadas' : 'Sin etiquetas disponibles'}
        </span>
      ) : (
        mode !== 'badges' && (
          <Menu
            align="start"
            trigger={
              <Button
                variant="ghost"
                size="small"
                title="Agregar etiqueta"
                disabled={busy}
                aria-busy={busy}
                className="text-muted-foreground"
              >
                <Plus /> Etiqueta
              </Button>
            }
          >
            <div className="max-h-[17.5rem] w-56 overflow-y-auto">
              <p className="px-2 pt-1.5 pb-1 font-semibold text-sm">Agregar etiqueta</p>
              {available.map(tag => (
                <MenuItem key={tag.id} icon={<TagDot tag={tag} />} onClick={() => void add(tag)}>
                  <span className="min-w-0">
                    <span className="block truncate">{tagTitle(tag)}</span>
                    {tag.descripcion && (
                      <span className="block truncate text-muted-foreground text-xs">{tag.descripcion}</span>
                    )}
                  </span>
                </MenuItem>
              ))}
            </div>
          </Menu>
        )
      )}
    </div>
  )
}
