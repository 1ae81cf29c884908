import type { ProposalDocument } from '@/crm/model/proposals'
import { FileCard } from '@/shell/files/FileCard'

/** A document that is the proposal: to read on the spot where the browser can, and to open anywhere. */
export function DocumentView({ document, onRemove }: { document: ProposalDocument; onRemove?: () => void }) {
  return (
    <div className="flex flex-col gap-3">
      <FileCard name={document.nombre} stored={document.url} onRemove={onRemove} />
      <iframe
        src={document.url}
        title={document.nombre}
        className="h-[70dvh] w-full rounded-md border border-border max-phone:hidden"
      />
    </div>
  )
}
