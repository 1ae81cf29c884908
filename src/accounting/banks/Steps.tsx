import clsx from 'clsx'

/** Where somebody stands on a way of a few steps. */
export const Steps = ({ names, current }: { names: string[]; current: number }) => (
  <ol className="flex flex-wrap gap-x-5 gap-y-1 text-muted-foreground">
    {names.map((name, index) => (
      <li
        key={name}
        aria-current={index === current ? 'step' : undefined}
        className={clsx('flex items-center gap-1.5', index === current && 'font-medium text-foreground')}
      >
        <span
          className={clsx(
            'flex size-5 items-center justify-center rounded-full text-xs tabular-nums',
            index <= current ? 'bg-primary text-primary-foreground' : 'bg-muted',
          )}
          aria-hidden
        >
          {index + 1}
        </span>
        {name}
      </li>
    ))}
  </ol>
)
