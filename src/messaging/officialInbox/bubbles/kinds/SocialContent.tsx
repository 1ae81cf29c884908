/*
 * Draws the kinds that have no content component of their own: a word for the kind if one is
 * known, a link to the media, and the text. A message with none of the three gets a sentence
 * saying that it cannot be shown yet.
 */
import type { ContentProps } from '@/messaging/officialInbox/bubbles/MessageContent'
import { WrittenText } from '@/messaging/officialInbox/bubbles/WrittenText'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { firstText } from '@/messaging/thread/body/payload'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * The first match wins, so replies must come before the general /story/, which they also match.
 * The `$` keeps 'postback' from passing as a post.
 */
const WORDS: [kinds: RegExp, word: string][] = [
  [/story_reply|reply_story/, 'Respuesta a una historia'],
  [/story/, 'Mención en una historia'],
  [/reel/, 'Reel'],
  [/share|post$/, 'Publicación compartida'],
  [/postback/, 'Opción elegida'],
]

/** What only Messenger and Instagram have, and whatever a channel invents next. */
export function SocialContent({ message }: ContentProps) {
  const text = firstText(message.contenido, message.mensaje)
  // Undefined for an unknown kind, which also changes the link's words to 'Ver archivo'.
  const word = WORDS.find(([kinds]) => kinds.test(message.tipo))?.[1]
  const source = mediaSource(message.media_url)
  return (
    <>
      {word && <p className="text-muted-foreground text-xs">{word}</p>}
      {source && <OutsideLink address={source}>{word ? 'Ver en la red social' : 'Ver archivo'}</OutsideLink>}
      <WrittenText text={text || (source || word ? '' : 'Mensaje de un tipo que aún no se puede mostrar')} />
    </>
  )
}
