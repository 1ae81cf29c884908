/*
 * Draws the two icon links of a history row, with `of` completing the label that a screen reader
 * speaks for each.
 */
import { Link } from '@inertiajs/react'
import { Download, Eye } from 'lucide-react'
import { buttonClass } from '@/ui/Button'

/** What every past import offers: its page, and the file as it was sent. */
export function HistoryActions({ of, show, download }: { of: string; show: string; download: string }) {
  // Shared by both links so they look alike; the file uses a plain anchor because an Inertia visit
  // expects a page in answer.
  const look = buttonClass({ variant: 'ghost', size: 'icon' })
  return (
    <div className="flex justify-end gap-1">
      <Link href={show} title="Ver detalles" aria-label={`Ver detalles de ${of}`} className={look}>
        <Eye aria-hidden />
      </Link>
      <a
        href={download}
        download
        title="Descargar archivo"
        aria-label={`Descargar archivo ${of}`}
        className={look}
      >
        <Download aria-hidden />
      </a>
    </div>
  )
}
