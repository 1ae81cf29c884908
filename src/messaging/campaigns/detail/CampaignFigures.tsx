import { Eye, MousePointerClick, Reply, Send, UserMinus, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatPercent } from '@/lib/format'
import { recipientStates, sendStates } from '@/messaging/model/campaigns'
import type { Tone } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'
import { TrackList } from '@/ui/TrackBar'
import type { Vocabulary } from '@/ui/vocabulary'

type Counts = Record<string, number>
export type CampaignNumbers = {
  destinatarios: number
  envios: number
  por_estado: Counts
  envios_por_estado: Counts
  /** How many people did it, however often. */
  personas_por_evento: Counts
  /** Who opened a mail or read a message. */
  lectores: number
}

type CampaignStatCardProps = {
  icon: ReactNode
  label: string
  value: number
  percent?: number
  iconColor?: Tone
}

export const CampaignStatCard = ({ icon, label, value, percent, iconColor }: CampaignStatCardProps) => (
  <MetricCard
    title={label}
    value={value}
    icon={icon}
    tone={iconColor}
    description={percent === undefined ? undefined : `${percent}%`}
  />
)

const shareOf = (count: number, total: number) => (total > 0 ? (count / total) * 100 : 0)

type CampaignStatBarsProps<Key extends string> = { of: Vocabulary<Key>; counts: Counts; total: number }

/** Each state's part of the whole. */
const CampaignStatBars = <Key extends string>({ of, counts, total }: CampaignStatBarsProps<Key>) => (
  <TrackList
    of={total}
    rows={of.values.map(state => {
      const { label, tone } = of.term(state)
      const count = counts[state] ?? 0
      return { label, tone, value: count, figure: `${count} (${formatPercent(shareOf(count, total), 1)})` }
    })}
  />
)

export function CampaignFigures({ cifras }: { cifras: CampaignNumbers }) {
  const { destinatarios, envios, por_estado, envios_por_estado, personas_por_evento: did, lectores } = cifras
  const percent = (count = 0) => Math.round(shareOf(count, destinatarios))
  return (
    <>
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-3 xl:grid-cols-6">
        <CampaignStatCard icon={<Users />} label="Destinatarios" value={destinatarios} />
        <CampaignStatCard icon={<Send />} label="Envíos" value={envios} iconColor="info" />
        <CampaignStatCard
          icon={<Eye />}
          label="Abrieron"
          value={lectores}
          percent={percent(lectores)}
          iconColor="success"
        />
        <CampaignStatCard
          icon={<MousePointerClick />}
          label="Hicieron click"
          value={did.click ?? 0}
          percent={percent(did.click)}
          iconColor="primary"
        />
        <CampaignStatCard
          icon={<Reply />}
          label="Respondieron"
          value={did.respondido ?? 0}
          percent={percent(did.respondido)}
          iconColor="info"
        />
        <CampaignStatCard
          icon={<UserMinus />}
          label="Se desuscribieron"
          // Whoever had left before is among the recipients with that state, and got nothing.
          value={did.desuscrito ?? 0}
          percent={percent(did.desuscrito)}
          iconColor="warning"
        />
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title="Destinatarios por estado">
          <CampaignStatBars of={recipientStates} counts={por_estado} total={destinatarios} />
        </Card>
        <Card title="Envíos por estado">
          <CampaignStatBars of={sendStates} counts={envios_por_estado} total={envios} />
        </Card>
      </div>
    </>
  )
}
