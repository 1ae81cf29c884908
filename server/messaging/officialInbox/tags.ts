/*
 * Keeps the catalogue of conversation tags and attaches them to conversations. Managing the
 * catalogue needs the permission to write tags, while attaching and removing go through
 * onConversation and askedConversation. Order comes from each tag's place, or from its id while it
 * has none. Attaching and removing write to the history only when the conversation's tags really
 * change.
 */
import type { ConversationTag } from '@/messaging/model/officialInbox'
import { del, get, post, put } from '../../core/routes'
import { idOf, list, matches, max, optional, required, unique, validate } from '../../core/validation'
import { tellHistory } from '../client/history'
import { MAY } from '../permissions'
import { onConversation } from './conversationPath'
import { askedConversation, changeConversation, inboxTags, shownTag } from './records'

const manages = { permission: MAY.writeTags }

/** New tags come last: their ids are above every place. */
const catalogue = (): ConversationTag[] =>
  inboxTags
    .all()
    .toSorted((one, other) => (one.orden ?? one.id) - (other.orden ?? other.id))
    .flatMap(tag => shownTag(tag) ?? [])

/**
 * Shared by creating and updating; record is the tag being changed and is absent for a new one.
 * The colour needs all six digits: '#dc2626' passes, while 'red' and '#fff' are refused.
 */
const sentTag = (record?: { id: number }) =>
  validate(
    {
      nombre: [required, max(50), unique(inboxTags, 'nombre')],
      color: [required, matches(/^#[0-9a-f]{6}$/i)],
      descripcion: [optional, max(255)],
    },
    { record },
  )

export default [
  get('whatsapp.chat-oficial.tags.index', { permission: [MAY.readInbox, manages.permission] }, () => ({
    tags: catalogue(),
  })),
  post('whatsapp.chat-oficial.tags.store', manages, () => ({
    success: true,
    tag: inboxTags.create({ descripcion: null, ...sentTag() }),
  })),
  put('whatsapp.chat-oficial.tags.update', manages, ({ params }) => {
    const tag = inboxTags.findOrFail(params.tag)
    return { success: true, tag: inboxTags.update(tag.id, sentTag(tag)) }
  }),
  // Conversations only name their tags: they lose this one with the catalogue.
  del('whatsapp.chat-oficial.tags.destroy', manages, ({ params }) => {
    inboxTags.remove(params.tag!)
    return { success: true }
  }),
  post('whatsapp.chat-oficial.tags.reorder', manages, () => {
    const { tag_ids } = validate({ tag_ids: [required, list] })
    // The position in the sent list becomes the place, counted from 0. An unknown id is skipped
    // but still uses up its position: [9, 4] without a tag 9 gives tag 4 place 1. Tags left out of
    // the list keep the place they had.
    tag_ids.forEach((id, orden) => {
      if (inboxTags.find(Number(id))) inboxTags.update(Number(id), { orden })
    })
    return { success: true }
  }),

  post(
    'whatsapp.chat-oficial.conversacion.agregar-tag',
    onConversation('agregar-tag'),
    ({ user, params }) => {
      const { tag_id } = validate({ tag_id: [required, idOf(inboxTags)] })
      const { id, tags = [] } = askedConversation(user, params.conversacion)
      // Taking the tag out first keeps it from standing twice. Adding tag 1 to tags 1 and 3 gives
      // 3 and 1: it moves to the end.
      const others = tags.filter(tag => tag.id !== tag_id)
      const { nombre } = inboxTags.findOrFail(tag_id)
      // Equal lengths mean that the tag wasn't there before, so only a real addition reaches the
      // history.
      if (others.length === tags.length)
        tellHistory({ id }, user, 'etiqueta', { metadata: { accion: 'agregar', etiqueta: nombre } })
      return {
        success: true,
        conversacion: changeConversation(id, { tags: [...others, { id: tag_id, nombre }] }, TAGGED),
      }
    },
  ),
  del(
    'whatsapp.chat-oficial.conversacion.quitar-tag',
    onConversation('quitar-tag/{tag}'),
    ({ user, params }) => {
      const { id, tags = [] } = askedConversation(user, params.conversacion)
      // The path gives the id as text, while stored ids are numbers; without Number nothing would
      // match.
      const rest = tags.filter(tag => tag.id !== Number(params.tag))
      const etiqueta = inboxTags.find(params.tag)?.nombre
      // A tag that has left the catalogue has no name to record, and one that the conversation
      // lacked wasn't removed. Either way the remaining tags are still saved.
      if (etiqueta && rest.length < tags.length)
        tellHistory({ id }, user, 'etiqueta', { metadata: { accion: 'quitar', etiqueta } })
      return { success: true, conversacion: changeConversation(id, { tags: rest }, TAGGED) }
    },
  ),
]

/**
 * The handlers above read this only when a request arrives, after the module has loaded. Reading
 * it while the array is being built would throw, because a const can't be used before its
 * declaration has run.
 */
const TAGGED = '.conversacion.etiquetada'
