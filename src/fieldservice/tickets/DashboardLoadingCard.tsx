import { router } from '@inertiajs/react'
import { type ReactNode, useEffect, useState } from 'react'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

/** The page hears nothing of an answer that failed. */
const LATE_MS = 10_000

/** Stands where a card will be; offers another try when its contents don't come. */
export function DashboardLoadingCard({ title, icon }: { title: string; icon: ReactNode }) {
  const [isLate, setIsLate] = useState(false)
  useEffect(() => {
    if (isLate) return
    const timer = setTimeout(() => setIsLate(true), LATE_MS)
    return () => clearTimeout(timer)
  }, [isLate])

  const retry = () => {
    setIsLate(false)
    router.reload({ only: ['ticketsSinAsignar', 'ticketsCriticos', 'tecnicos'] })
  }
  return (
    <Card title={<CardTitle icon={icon}>{title}</CardTitle>} className="flex flex-col items-center gap-3">
      <div className="w-full">
        <PlaceholderRows rows={3} />
      </div>
      {isLate && (
        <Button variant="outline" onClick={retry}>
          Reintentar
        </Button>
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
