import { Info } from 'lucide-react'
import type { ExplanationProps } from '@/ui/floating/Explanation'
import { onDemand } from '@/ui/onDemand'

/**
 * A mark that says more when it is pointed at, pressed or tapped. Beside a title or the heading of a column:
 * `<Explanation of="Efectividad">Visitas exitosas entre las atendidas.</Explanation>`
 */
export const Explanation = onDemand<ExplanationProps>(
  () => import('@/ui/floating/Explanation').then(({ Explanation }) => Explanation),
  () => <Info className="size-3.5 shrink-0" aria-hidden />,
)
