type CounterProps = { label: string; value?: number; className?: string }

/** A figure with its words beneath, one of a `dl`'s row. */
export const Counter = ({ label, value = 0, className = '' }: CounterProps) => (
  <div className="card flex flex-col-reverse p-4">
    <dt className="text-muted-foreground text-xs">{label}</dt>
    <dd className={`font-bold text-2xl tabular-nums ${className}`}>{value}</dd>
  </div>
)
