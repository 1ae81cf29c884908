/*
 * Shows a stored document from a single preview address: as a picture, in a frame for a PDF, or
 * else as a download link.
 */
import { Download } from 'lucide-react'
import { KindIcon } from '@/admin/documents/DocumentLook'
import type { DigitizedDocument } from '@/admin/model/documents'
import { buttonClass } from '@/ui/Button'

/** The stored file, as far as a browser can show it. */
export function DocumentPreview({ documento }: { documento: DigitizedDocument }) {
  const { id, tipo, mime_type, nombre, nombre_original } = documento
  const address = route('digitalizacion.preview', id)
  // Either value is enough: tipo 'otro' with mime_type 'image/png' still shows as a picture.
  // Unless tipo is 'imagen', mime_type has to be a string here.
  if (tipo === 'imagen' || mime_type.startsWith('image/'))
    return (
      <div className="flex justify-center rounded-md bg-muted p-3">
        <img src={address} alt={nombre} className="max-h-[500px] max-w-full object-contain" />
      </div>
    )
  if (tipo === 'pdf' || mime_type === 'application/pdf')
    return (
      <iframe src={address} title={nombre} className="h-[600px] w-full rounded-md border border-border" />
    )
  // The download attribute proposes the original file name, while the previews above use nombre
  // for their descriptions.
  return (
    <div className="flex flex-col items-center gap-3 rounded-md bg-muted p-10 text-center">
      <KindIcon tipo={tipo} className="size-12 text-muted-foreground" />
      <p>Vista previa no disponible para este tipo de archivo.</p>
      <a href={address} download={nombre_original} className={buttonClass({ variant: 'outline' })}>
        <Download /> Descargar
      </a>
    </div>
  )
}
