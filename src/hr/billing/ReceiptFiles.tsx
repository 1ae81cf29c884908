/*
 * Shows the current file of a receipt with its upload time and state, and folds the earlier files
 * into a list that opens on demand. FileLink draws the name for both, as a link if there is an
 * address. Everything comes from the one record passed in, and no state is held here.
 */
import { FileText } from 'lucide-react'
import { ReceiptBadge } from '@/hr/billing/ReceiptBadge'
import type { FeeReceiptRecord } from '@/hr/model/billing'
import { formatDateTime } from '@/lib/format'

/** The file of a month's receipt, with those that it took the place of. */
export function ReceiptFiles({ boleta }: { boleta: FeeReceiptRecord }) {
  // An absent list of earlier files becomes an empty one, and the foldable part is then left out
  // altogether.
  const { archivo_url, archivo_nombre, created_at, estado, anteriores = [] } = boleta
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-3">
        <FileText className="size-5 text-muted-foreground" aria-hidden />
        <div className="min-w-0 flex-1 basis-48">
          <FileLink address={archivo_url} name={archivo_nombre} />
          <p className="text-muted-foreground text-sm">Subida el {formatDateTime(created_at)}</p>
        </div>
        <ReceiptBadge estado={estado} long />
      </div>
      {anteriores.length > 0 && (
        <details className="text-sm">
          <summary className="cursor-pointer text-muted-foreground">Archivos anteriores</summary>
          <ul className="pt-1">
            {anteriores.map(file => (
              <li key={file.archivo_url} className="flex flex-wrap items-center gap-2 py-1">
                <FileLink address={file.archivo_url} name={file.archivo_nombre} />
                <span className="text-muted-foreground">{formatDateTime(file.created_at)}</span>
                <ReceiptBadge estado={file.estado} />
              </li>
            ))}
          </ul>
        </details>
      )}
    </div>
  )
}

/**
 * Address and name may each be missing, which lets the current file and the earlier ones share
 * this component.
 */
function FileLink({ address, name }: { address?: string | null; name?: string | null }) {
  // Without an address the name stays as plain text, so the file is still listed but can't be
  // opened.
  if (!address) return <span className="wrap-anywhere font-medium">{name}</span>
  return (
    <a
      href={address}
      target="_blank"
      rel="noopener noreferrer"
      className="wrap-anywhere font-medium text-primary-ink hover:underline"
    >
      {name}
    </a>
  )
}
