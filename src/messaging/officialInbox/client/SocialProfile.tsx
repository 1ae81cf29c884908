/*
 * Draws the profile of a customer who writes through a social channel: avatar, name, channel badge
 * and the few facts that came with the contact. Everything is read from the two props, and a
 * closing note tells the agent why so little is known.
 */
import { formatDate } from '@/lib/format'
import { KnownFacts } from '@/messaging/inbox/KnownFacts'
import type { InboxClientData } from '@/messaging/model/clientData'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { Avatar } from '@/ui/Avatar'
import { Badge } from '@/ui/Badge'

/** Somebody on Messenger or Instagram. */
export function SocialProfile({ canal, contacto }: Pick<InboxClientData, 'canal' | 'contacto'>) {
  // A null contact becomes an empty object, so every field is undefined and the fallbacks "?" and
  // "Usuario" show.
  const { nombre, username, platform_user_id, profile_picture, cliente_desde } = contacto ?? {}
  // There are only two outcomes here: any channel other than 'messenger' gets the Instagram badge
  // and note.
  const isMessenger = canal === 'messenger'
  return (
    <div className="flex flex-col gap-3">
      <div className="flex items-center gap-3">
        <Avatar
          // One letter, as for everybody else here.
          name={nombre?.trim().charAt(0) || '?'}
          src={mediaSource(profile_picture)}
          className="size-10! text-base!"
        />
        <div className="min-w-0">
          <p className="wrap-anywhere font-semibold">{nombre || 'Usuario'}</p>
          <Badge tone="info" icon={null}>
            {isMessenger ? '💬 Messenger' : '📸 Instagram'}
          </Badge>
        </div>
      </div>
      <KnownFacts
        facts={[
          ['Usuario', username && `@${username}`],
          ['ID Plataforma', platform_user_id],
          ['Primera interacción', cliente_desde && formatDate(cliente_desde)],
        ]}
      />
      <p className="text-muted-foreground text-xs">
        💡 Este contacto proviene de {isMessenger ? 'Facebook Messenger' : 'Instagram Direct'}. La información
        disponible es limitada a lo que la plataforma proporciona.
      </p>
    </div>
  )
}
