import { MessageCircle } from 'lucide-react'
import type { Channel } from '@/messaging/model/officialInbox'
import { getChannelConfig } from '@/messaging/officialInbox/header/channels'
import { EmptyState as NothingOpen } from '@/ui/EmptyState'

export function EmptyState({ canalActivo = 'whatsapp' }: { canalActivo?: Channel }) {
  return (
    <div className="flex flex-1 items-center justify-center">
      <NothingOpen icon={MessageCircle} title={getChannelConfig(canalActivo).title} />
    </div>
  )
}
