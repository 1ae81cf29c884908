/*
 * Offers one tab per channel and switches the inbox between them. A press changes the store first,
 * which moves the highlight, and then writes the channel into the address. The tabs take their
 * order and short names from the channel table.
 */
import { router } from '@inertiajs/react'
import clsx from 'clsx'
import type { Channel } from '@/messaging/model/officialInbox'
import { ChannelLogo } from '@/messaging/officialInbox/header/ChannelLogo'
import { CHANNELS, getChannelConfig } from '@/messaging/officialInbox/header/channels'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'

/** The address names the channel, so that a reload or a shared link shows the same one. */
export function ChannelTabs() {
  const store = useInboxStore()
  const active = useInboxState(state => state.canalActivo)
  const change = (canal: Channel) => {
    // Pressing the active tab again must not switch the store or touch the address.
    if (canal === active) return
    store.cambiarCanal(canal)
    // Starts from the current address, so other parameters survive: "?canal=whatsapp&x=1" becomes
    // "?canal=messenger&x=1".
    const address = new URL(location.href)
    address.searchParams.set('canal', canal)
    // Replacing adds no entry to the history, so the back button leaves the inbox instead of
    // stepping through tabs. Preserving the state keeps the page's components, and what they hold,
    // in place.
    router.replace({ url: address.pathname + address.search, preserveState: true, preserveScroll: true })
  }
  return (
    <nav aria-label="Canales" className="flex border-border border-b">
      {CHANNELS.map(canal => (
        <button
          key={canal}
          type="button"
          aria-current={canal === active || undefined}
          onClick={() => change(canal)}
          className={clsx(
            'flex h-10 flex-1 items-center justify-center gap-1.5 border-b-2 outline-offset-[-2px]',
            canal === active
              ? 'border-primary font-medium'
              : 'border-transparent text-muted-foreground hover:text-foreground',
          )}
        >
          <ChannelLogo canal={canal} className="size-4.5" /> {getChannelConfig(canal).titleMobile}
        </button>
      ))}
    </nav>
  )
}
