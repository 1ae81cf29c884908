import { Head } from '@inertiajs/react'
import { LoaderCircle, type LucideIcon, RefreshCw } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Complaint } from '@/callcentre/frame/useCentral'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader, type PageHeaderAction, type PageHeaderProps } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { EmptyState } from '@/ui/EmptyState'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

type CentralPageProps = Pick<PageHeaderProps, 'title' | 'subtitle' | 'icon' | 'badge'> & {
  actions: PageHeaderAction[]
  /** What the window is called, where that isn't the title. */
  name?: string
  error?: Complaint
  /** The way out of an error. */
  errorAction?: ReactNode
  /** The page to which all others lead back. */
  isEntrance?: boolean
  children: ReactNode
}

/** The frame of every page of the call centre's administration. */
export function CentralPage({
  title,
  name = title,
  actions,
  error,
  errorAction,
  isEntrance = false,
  children,
  ...header
}: CentralPageProps) {
  useNeverWaits()
  const hasDashboard = can(useUser(), 'ver central dashboard')
  const backHref = isEntrance || !hasDashboard ? undefined : route('admin.central.dashboard')
  return (
    <AppLayout header={<PageHeader title={title} actions={actions} backHref={backHref} {...header} />}>
      <Head title={isEntrance ? title : `${name} - Central Telefónica`} />
      {error && (
        <Alert tone="error">
          <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
            <div className="wrap-anywhere min-w-0">
              <p>{error.text}</p>
              {error.reason && error.reason !== error.text && <p className="text-sm">{error.reason}</p>}
            </div>
            {errorAction}
          </div>
        </Alert>
      )}
      {children}
    </AppLayout>
  )
}

type RefreshOptions = { busy: boolean; disabled?: boolean; label?: string }

/** "Actualizar", or another button that turns while its answer is awaited. */
export const refreshAction = (
  onClick: () => void,
  { busy, disabled = busy, label = 'Actualizar' }: RefreshOptions,
): PageHeaderAction => ({
  label,
  icon: busy ? <LoaderCircle className="animate-spin" /> : <RefreshCw />,
  variant: 'outline',
  disabled,
  onClick,
})

/** Three figures side by side, on phones without their pictures. */
export const CENTRAL_FIGURES =
  'grid grid-cols-3 gap-3 max-phone:grid-cols-[repeat(3,auto)] max-phone:gap-2 max-phone:text-xs max-phone:*:px-2! max-phone:[&_span:has(svg)]:hidden'

export const CENTRAL_CARDS = 'grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-3'

type CentralListProps = {
  of: { isFilling: boolean; isKnown: boolean }
  count: number
  icon: LucideIcon
  /** Said only after the call centre has answered. */
  empty: string
  placeholder?: ReactNode
  /** The list stands in a card already. */
  isInCard?: boolean
  children: ReactNode
}

/** Rows once there are some; until then room for them, or the sentence that there are none. */
export function CentralList(props: CentralListProps) {
  const { of, count, icon, empty, placeholder = <PlaceholderCards />, isInCard = false, children } = props
  if (of.isFilling) return placeholder
  if (count > 0) return children
  if (!of.isKnown) return null
  const words = <EmptyState icon={icon} title={empty} />
  return isInCard ? words : <div className="card">{words}</div>
}

export const PlaceholderCards = () => (
  <div role="status" aria-label="Cargando" className={CENTRAL_CARDS}>
    {[0, 1, 2].map(card => (
      <div key={card} className="card flex h-36 flex-col gap-3 p-4">
        <span className="h-4 w-1/2 animate-pulse rounded-sm bg-muted" />
        <span className="h-3 w-4/5 animate-pulse rounded-sm bg-muted" />
        <span className="mt-auto h-8 animate-pulse rounded-sm bg-muted" />
      </div>
    ))}
  </div>
)

export const PlaceholderLines = () => <PlaceholderRows rows={3} className="h-14" />
