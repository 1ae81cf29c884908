import { getChannelConfig } from '@/messaging/officialInbox/header/channels'
import type { OfficialInboxProps } from '@/messaging/officialInbox/OfficialInbox.screen'
import { useInboxState } from '@/messaging/officialInbox/state/useInbox'
import { HeaderBar } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

export function InboxHeader(_rights: OfficialInboxProps) {
  const canal = useInboxState(state => state.canalActivo)
  const { title, subtitle } = getChannelConfig(canal)
  return (
    <HeaderBar>
      <PageHeader title={title} subtitle={subtitle} className="flex-1" />
    </HeaderBar>
  )
}
