const BLOCK = 'animate-pulse rounded-lg bg-muted'

/** Stands where figures and charts will be. */
export const DashboardSkeleton = ({ blocks }: { blocks: number }) => (
  <div className="flex flex-col gap-4" aria-hidden>
    <div className="grid grid-cols-2 gap-3 phone:grid-cols-[repeat(auto-fit,minmax(9rem,1fr))]">
      {Array.from({ length: blocks }, (_, place) => (
        <div key={place} className={`h-24 ${BLOCK}`} />
      ))}
    </div>
    <div className="grid gap-4 lg:grid-cols-2">
      <div className={`h-72 ${BLOCK}`} />
      <div className={`h-72 ${BLOCK}`} />
    </div>
  </div>
)
