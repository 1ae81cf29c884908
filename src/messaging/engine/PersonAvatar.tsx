import { getInitials } from '@/messaging/thread/chatHelpers'
import { Avatar } from '@/ui/Avatar'

type PersonAvatarProps = { name: string; src?: string | null; className?: string }

/** Whoever has no photo goes by the same initials as beside the messages. */
export const PersonAvatar = ({ name, ...rest }: PersonAvatarProps) => (
  <Avatar name={[...getInitials(name)].join(' ')} {...rest} />
)
