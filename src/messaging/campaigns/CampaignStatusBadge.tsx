import { Layers, type LucideIcon, Mail, MessageCircle } from 'lucide-react'
import { campaignStates } from '@/messaging/model/campaigns'
import { StatusBadge } from '@/ui/StatusBadge'

export const CampaignStatusBadge = ({ estado }: { estado?: string | null }) => (
  <StatusBadge of={campaignStates} value={estado} />
)

const KINDS: Record<string, [Icon: LucideIcon, label: string]> = {
  email: [Mail, 'Email'],
  whatsapp: [MessageCircle, 'WhatsApp'],
  mixta: [Layers, 'Mixta'],
}

/** By which channels a campaign or a message goes out. */
export function ChannelMark({ tipo }: { tipo: string }) {
  const [Icon, label] = KINDS[tipo] ?? KINDS.email!
  return (
    <span className="inline-flex items-center gap-1.5">
      <Icon className="size-4 text-muted-foreground" aria-hidden /> {label}
    </span>
  )
}
