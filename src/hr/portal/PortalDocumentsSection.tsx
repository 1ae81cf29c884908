/*
 * Lists company documents for download, six at a time, with chips to narrow them by category.
 * useLeaves holds the filter and the page, and this section draws the rows it returns. Icon, tint
 * and short label are looked up by category, with a plain fallback for unknown ones.
 */
import {
  BookOpen,
  ClipboardList,
  Download,
  File,
  FilePen,
  type LucideIcon,
  Scale,
  Shield,
  Star,
} from 'lucide-react'
import { DOCUMENT_CATEGORIES } from '@/hr/model/documents'
import type { PortalDocument } from '@/hr/model/portal'
import { TINTS } from '@/hr/model/tints'
import { LeafChips, LeafPager, Nothing, PortalCard, useLeaves } from '@/hr/portal/PortalCard'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'

const ICONS: Record<string, LucideIcon> = {
  reglamento: Scale,
  politica: Shield,
  manual: BookOpen,
  formato: FilePen,
  procedimiento: ClipboardList,
}

export function PortalDocumentsSection({ items }: { items: PortalDocument[] }) {
  // 14 documents make pages of 6, 6 and 2.
  const leaves = useLeaves(items, ({ categoria }) => categoria, 6)
  // The link to the whole list needs the permission, and isEmpty is set for good so that it stays
  // on phones. With a single page the pager renders nothing, and empty:hidden then removes its
  // wrapper, which would otherwise add a gap.
  return (
    <PortalCard
      title="Documentos"
      href={can(useUser(), 'ver documentos rrhh') ? route('rrhh.documentos.index') : undefined}
      isEmpty
      className="flex flex-col gap-2"
    >
      <LeafChips of={leaves} label={key => DOCUMENT_CATEGORIES[key]?.short ?? key} />
      {items.length === 0 && <Nothing>No hay documentos</Nothing>}
      <ul className="-mx-2">
        {leaves.shown.map(document => (
          <li key={document.id}>
            <DocumentLink document={document} />
          </li>
        ))}
      </ul>
      <span className="flex justify-center empty:hidden">
        <LeafPager of={leaves} />
      </span>
    </PortalCard>
  )
}

/**
 * A plain anchor, because Inertia's Link would fetch the address and expect a page in return, not
 * a file.
 */
function DocumentLink({ document }: { document: PortalDocument }) {
  // The extension must be a string, as it is put in capitals without a check; an empty size and a
  // count of 0 are left out.
  const { id, titulo, categoria, extension, tamanio, descargas, destacado } = document
  const Icon = ICONS[categoria] ?? File
  return (
    <a
      href={route('rrhh.documentos.download', id)}
      download
      className="flex min-h-12 items-center gap-3 rounded-md px-2 py-1.5 hover:bg-muted"
    >
      <span className={`rounded-md p-1.5 ${TINTS[DOCUMENT_CATEGORIES[categoria]?.tint ?? 'muted']}`}>
        <Icon className="size-4" aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{titulo}</span>
        <span className="flex items-center gap-1 text-muted-foreground text-xs">
          {extension.toUpperCase()}
          {tamanio && ` • ${tamanio}`}
          {descargas > 0 && (
            <>
              {' • '}
              <Download className="size-3" aria-label="Descargas" /> {descargas}
            </>
          )}
        </span>
      </span>
      {destacado && <Star className="size-4 fill-warning text-warning" aria-label="Destacado" />}
    </a>
  )
}
