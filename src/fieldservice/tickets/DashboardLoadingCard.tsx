/*
 * Holds the place of a dashboard card whose contents are still on their way: placeholder rows
 * while they are awaited, a message with a retry button once loading has failed. It also provides
 * the heading that the technicians' card uses, so icon and title look alike before and after.
 */
import type { ReactNode } from 'react'
import { useLateProps } from '@/shell/lateProps'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

/** Stands where a card will be; offers another try when its contents don't come. */
export function DashboardLoadingCard({ title, icon }: { title: string; icon: ReactNode }) {
  // The names must match the dashboard's late props. Every loading card passes all three,
  // whichever list it stands for.
  const { hasFailed, retry } = useLateProps('ticketsSinAsignar', 'ticketsCriticos', 'tecnicos')
  return (
    <Card title={<CardTitle icon={icon}>{title}</CardTitle>}>
      {hasFailed ? (
        <Alert tone="error">
          <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
            No se pudo cargar.
            <Button variant="outline" size="small" onClick={retry}>
              Reintentar
            </Button>
          </span>
        </Alert>
      ) : (
        <PlaceholderRows rows={3} />
      )}
    </Card>
  )
}

export const CardTitle = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <span className="flex items-center gap-2 [&_svg]:size-4">
    {icon}
    {children}
  </span>
)
