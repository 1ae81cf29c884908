/*
 * Shows which of two channels are connected, in one of two forms drawn from the same list. The
 * compact one is a row of small marks for the connected channels; the full one is a card that
 * names both and says of each whether it is active. With neither connected nothing is drawn in
 * either form.
 */
import { Check, X } from 'lucide-react'
import { Card } from '@/ui/Card'

/**
 * A missing flag counts as not connected. The names are shown only as text and don't decide
 * whether a channel is on.
 */
export type SocialInboxStatusProps = {
  messengerActivo?: boolean
  instagramActivo?: boolean
  messengerNombre?: string | null
  instagramNombre?: string | null
  compact?: boolean
}

/** Whether customers can write by Messenger and Instagram too. */
export function SocialInboxStatus(props: SocialInboxStatusProps) {
  const { messengerActivo = false, instagramActivo = false, compact = false } = props
  // From here on at least one channel is on, so the compact row is never empty.
  if (!messengerActivo && !instagramActivo) return null
  // The order here is the order on the screen in both forms; `tint` is used by the compact one
  // alone.
  const channels = [
    {
      emoji: '📘',
      name: 'Messenger',
      isOn: messengerActivo,
      account: props.messengerNombre,
      tint: 'bg-info-soft',
    },
    {
      emoji: '📸',
      name: 'Instagram',
      isOn: instagramActivo,
      account: props.instagramNombre,
      tint: 'bg-pink-500/12',
    },
  ]
  // With no room for names, the account goes into the tooltip and the label for screen readers. A
  // missing or empty one becomes 'Conectado', so Messenger without a name reads 'Messenger:
  // Conectado'.
  if (compact)
    return (
      <div className="flex gap-2">
        {channels
          .filter(({ isOn }) => isOn)
          .map(({ emoji, name, account, tint }) => (
            <span
              key={name}
              role="img"
              title={`${name}: ${account || 'Conectado'}`}
              aria-label={`${name}: ${account || 'Conectado'}`}
              className={`flex items-center gap-1 rounded-full px-2 py-1 ${tint}`}
            >
              {emoji} <Check className="size-3.5 text-success-ink" aria-hidden />
            </span>
          ))}
      </div>
    )
  // Here a channel that is off stays in the list as 'Inactivo', and a missing account name just
  // leaves its line out.
  return (
    <Card title="🌐 Social Inbox" className="flex flex-col gap-3">
      {channels.map(({ emoji, name, isOn, account }) => (
        <div key={name} className="flex items-center gap-3">
          <span aria-hidden>{emoji}</span>
          <div className="min-w-0 flex-1">
            <p className="font-medium">{name}</p>
            {account && <p className="truncate text-muted-foreground text-xs">{account}</p>}
          </div>
          {isOn ? (
            <span className="flex items-center gap-1 text-success-ink">
              <Check className="size-4" aria-hidden /> Activo
            </span>
          ) : (
            <span className="flex items-center gap-1 text-muted-foreground">
              <X className="size-4" aria-hidden /> Inactivo
            </span>
          )}
        </div>
      ))}
      <p className="text-muted-foreground text-xs">
        Configura los canales desde el Admin Panel → Comunicaciones
      </p>
    </Card>
  )
}
