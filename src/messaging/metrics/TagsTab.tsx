/*
 * Ranks conversations by tag and, for companies with the service desk, counts those with and
 * without an incident.
 */
import { fmt } from '@/messaging/metrics/figures'
import { RankedBarList } from '@/messaging/metrics/RankedBarList'
import { StatCell } from '@/messaging/metrics/StatCell'
import type { ChannelMetrics } from '@/messaging/model/channelMetrics'
import { Card } from '@/ui/Card'

type TagsTabProps = {
  metrics: ChannelMetrics
  /** The company has the service desk, whose incidents conversations are about. */
  tieneQpl: boolean
}

export function TagsTab({ metrics: { tags, incidentes }, tieneQpl }: TagsTabProps) {
  // Missing data needs no check here: without `tags` the list says "sin datos", and `fmt` turns an
  // absent incident count into "0". The ranking relies on `tags` arriving with the largest first.
  return (
    <>
      <Card title="Tags">
        <RankedBarList label="Conversaciones por tag" datos={tags} />
      </Card>
      {tieneQpl && (
        <Card title="Operación" className="grid grid-cols-2 gap-4">
          <StatCell
            label="Conversaciones con incidente"
            value={fmt(incidentes?.con_incidente)}
            semantic="info"
            isNumber
          />
          <StatCell label="Sin incidente" value={fmt(incidentes?.sin_incidente)} isNumber />
        </Card>
      )}
    </>
  )
}
