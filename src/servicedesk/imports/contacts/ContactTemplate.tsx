/*
 * Offers the template in an info box, under lines the caller supplies. It is a plain anchor, so
 * the browser fetches the file and Inertia makes no visit.
 */
import { Download } from 'lucide-react'
import { Notice } from '@/servicedesk/imports/Notice'
import { buttonClass } from '@/ui/Button'

/** The workbook to begin with, which the server makes. */
export function ContactTemplate({ lines }: { lines: readonly string[] }) {
  return (
    <Notice tone="info" title="Descarga la Plantilla de Importación" lines={lines}>
      <a href={route('qpl.contactos-import.template')} className={buttonClass({})}>
        <Download aria-hidden /> Descargar Plantilla
      </a>
    </Notice>
  )
}
