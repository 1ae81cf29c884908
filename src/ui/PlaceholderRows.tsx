import clsx from 'clsx'

type PlaceholderRowsProps = {
  rows?: number
  /** The height of the rows to come, so that nothing jumps when they do. */
  className?: string
}

/** Stands where rows will be, while they load. */
export function PlaceholderRows({ rows = 5, className = 'h-11' }: PlaceholderRowsProps) {
  return (
    <div role="status" aria-label="Cargando" className="flex flex-col">
      {Array.from({ length: rows }, (_, row) => (
        <div
          key={row}
          className={clsx('flex items-center gap-3 border-border border-b px-3 last:border-0', className)}
        >
          <span
            className="h-3 animate-pulse rounded-sm bg-muted"
            style={{ width: `${55 - ((row * 17) % 30)}%` }}
          />
          <span className="ml-auto h-3 w-16 animate-pulse rounded-sm bg-muted" />
        </div>
      ))}
    </div>
  )
}
