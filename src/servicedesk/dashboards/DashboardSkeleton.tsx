import clsx from 'clsx'

export type SkeletonProps = {
  /** How many small blocks stand for the figures. */
  blocks: number
  /** Those of calls are lower; of WhatsApp the first chart is twice as wide, below cards with lines of text. */
  charts?: 'tall' | 'low' | 'uneven'
}

/** Stands where figures and charts will be. It moves only while they are on their way. */
export function DashboardSkeleton({
  blocks,
  charts = 'tall',
  isMoving,
}: SkeletonProps & { isMoving: boolean }) {
  const block = 'rounded-lg bg-muted'
  const isUneven = charts === 'uneven'
  const chart = clsx(block, charts === 'low' ? 'h-56' : 'h-72')
  return (
    <div className={clsx('flex flex-col gap-4', isMoving && 'animate-pulse')} aria-hidden>
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-[repeat(auto-fit,minmax(9rem,1fr))]">
        {Array.from({ length: blocks }, (_, place) =>
          isUneven ? (
            <div key={place} className="card flex flex-col gap-2.5 p-4">
              <div className={`h-3 w-1/2 ${block}`} />
              <div className={`h-7 w-2/3 ${block}`} />
              <div className={`h-3 w-5/6 ${block}`} />
            </div>
          ) : (
            <div key={place} className={`h-24 ${block}`} />
          ),
        )}
      </div>
      <div className={clsx('grid gap-4', isUneven ? 'lg:grid-cols-[2fr_1fr]' : 'lg:grid-cols-2')}>
        <div className={chart} />
        <div className={chart} />
      </div>
    </div>
  )
}
