import { type SlaTime, slaWords } from '@/servicedesk/model/sla'
import { Badge } from '@/ui/Badge'

/** Whether an incident was answered, or solved, in the time that its rule allows. */
export function SlaBadge({ time }: { time: SlaTime }) {
  const { tone, text } = slaWords(time)
  return <Badge tone={tone}>{text}</Badge>
}
