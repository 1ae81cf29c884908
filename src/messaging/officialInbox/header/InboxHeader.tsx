import { getChannelConfig } from '@/messaging/officialInbox/header/channels'
import { headerTools } from '@/messaging/officialInbox/header/tools'
import type { InboxRights } from '@/messaging/officialInbox/rights'
import { useInboxState } from '@/messaging/officialInbox/state/useInbox'
import { HeaderBar } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

export function InboxHeader(rights: InboxRights) {
  const canal = useInboxState(state => state.canalActivo)
  const { title, subtitle } = getChannelConfig(canal)
  return (
    <HeaderBar>
      <PageHeader title={title} subtitle={subtitle} className="flex-1" />
      {headerTools.map(({ key, Part }) => (
        <Part key={key} {...rights} />
      ))}
    </HeaderBar>
  )
}
