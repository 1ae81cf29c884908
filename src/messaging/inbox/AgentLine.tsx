import { counted } from '@/lib/format'
import type { InboxAgent } from '@/messaging/model/officialInbox'
import { Avatar } from '@/ui/Avatar'

/** Initials are those of the first two words: people here have two family names. */
const firstNames = (name: string) => name.split(/\s+/).slice(0, 2).join(' ')

export const AgentAvatar = ({ name, className }: { name: string; className?: string }) => (
  <Avatar name={firstNames(name)} className={className} />
)

type AgentLineProps = {
  agent: InboxAgent
  /** How many conversations the agent holds, where that is known. */
  tellsChats?: boolean
}

export function AgentLine({ agent: { full_name, email, chats_count }, tellsChats }: AgentLineProps) {
  const chats = tellsChats && chats_count !== undefined && ` · ${counted(chats_count, 'chat')}`
  return (
    <>
      <AgentAvatar name={full_name} className="size-7" />
      <span className="min-w-0 flex-1 text-left">
        <span className="block truncate">{full_name}</span>
        <span className="block truncate text-muted-foreground text-xs">
          {email}
          {chats}
        </span>
      </span>
    </>
  )
}
