/** Six conversations to come: a picture and two lines each. */
export const RowPlaceholders = () => (
  <div role="status" aria-label="Cargando">
    {['w-1/2', 'w-2/5', 'w-3/5', 'w-1/2', 'w-1/3', 'w-2/5'].map((width, row) => (
      <div key={row} className="flex animate-pulse items-center gap-3 px-3 py-2.5">
        <span className="size-9 shrink-0 rounded-full bg-muted" />
        <span className="flex flex-1 flex-col gap-2 py-1">
          <span className={`h-3 rounded-sm bg-muted ${width}`} />
          <span className="h-2.5 w-4/5 rounded-sm bg-muted" />
        </span>
      </div>
    ))}
  </div>
)
