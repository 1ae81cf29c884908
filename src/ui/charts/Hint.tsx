/**
 * Shows the figures of one place in a chart, as a small box for the pointer or as a single line of
 * text. Both take figures already written out, so units are settled before they get here.
 */
export type HintFigure = { label: string; color: string; figure: string }

/** What a day, bar or slice says when it is pointed at. */
export const Hint = ({ title, figures }: { title?: string; figures: HintFigure[] }) => (
  <div className="rounded-md border border-border bg-card px-3 py-2 text-foreground text-sm shadow-float">
    {title && <p className="pb-1 font-medium">{title}</p>}
    {figures.map(({ label, color, figure }, index) => (
      <p key={index} className="flex items-center gap-2 tabular-nums">
        <span className="size-2 shrink-0 rounded-[2px]" style={{ background: color }} />
        <span className="text-muted-foreground">{label}: </span>
        <span className="ml-auto pl-1 font-medium">{figure}</span>
      </p>
    ))}
  </div>
)

/**
 * Gives "mar: Mensajes 0, Costo $5"; colours are left out, as text can't show them.
 */
export const inWords = (title: string, figures: HintFigure[]) =>
  `${title}: ${figures.map(({ label, figure }) => `${label} ${figure}`).join(', ')}`
