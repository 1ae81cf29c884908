/*
 * Centres an icon in a coloured disc above a value and its caption. The value arrives as finished
 * text, and the icon is hidden from screen readers, so the two texts must carry the meaning alone.
 */
import type { ReactNode } from 'react'
import { COLOURS, type Colour } from '@/servicedesk/dashboards/figures'

type BigFigureProps = { icon: ReactNode; color: Colour; value: string; caption: string }

/** The one figure of a card. */
export const BigFigure = ({ icon, color, value, caption }: BigFigureProps) => (
  <div className="flex flex-col items-center gap-1.5 py-4">
    <span
      className="flex size-20 items-center justify-center rounded-full text-white [&>svg]:size-9"
      style={{ background: COLOURS[color] }}
      aria-hidden
    >
      {icon}
    </span>
    <b className="text-2xl tabular-nums">{value}</b>
    <span className="text-muted-foreground text-xs">{caption}</span>
  </div>
)
