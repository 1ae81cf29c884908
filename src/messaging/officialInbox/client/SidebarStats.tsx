/*
 * Shows a customer's message counts as four tiles, with the first interaction beneath them when it
 * is known. Without statistics it draws nothing, so a caller may pass null or undefined.
 */
import clsx from 'clsx'
import { formatNumber } from '@/lib/format'
import type { ClientStatistics } from '@/messaging/model/clientData'

export function SidebarStats({ estadisticas }: { estadisticas?: ClientStatistics | null }) {
  if (!estadisticas) return null
  const { primera_interaccion } = estadisticas
  // The first two tiles carry no ink, and clsx drops the undefined class. A count that is missing
  // shows as 0.
  const tiles = [
    ['💬', 'Conversaciones', estadisticas.total_conversaciones],
    ['📨', 'Mensajes', estadisticas.total_mensajes],
    ['📥', 'Entrantes', estadisticas.mensajes_entrantes, 'text-success-ink'],
    ['📤', 'Salientes', estadisticas.mensajes_salientes, 'text-info-ink'],
  ] as const
  // Each caption precedes its number in the markup, as a dl needs; flex-col-reverse then puts the
  // number on top.
  return (
    <>
      <dl className="grid grid-cols-2 gap-2">
        {tiles.map(([icon, caption, value, ink]) => (
          <div key={caption} className="flex flex-col-reverse rounded-md bg-muted px-3 py-2">
            <dt className="text-muted-foreground text-xs">
              <span aria-hidden>{icon}</span> {caption}
            </dt>
            <dd className={clsx('font-semibold text-base tabular-nums', ink)}>{formatNumber(value ?? 0)}</dd>
          </div>
        ))}
      </dl>
      {primera_interaccion && (
        <p className="mt-2 text-muted-foreground text-xs">📅 Primera interacción: {primera_interaccion}</p>
      )}
    </>
  )
}
