/*
 * Opens a side sheet for tying a conversation to the records it concerns. The manual section is
 * there in any case; the CRM section joins it only for accounts with that module. Each section
 * gets the same conversation and does its own requests.
 */
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { CRMContextSection } from '@/messaging/officialInbox/client/association/CRMContextSection'
import { ManualAssociationSection } from '@/messaging/officialInbox/client/association/ManualAssociationSection'
import { useModules } from '@/messaging/officialInbox/client/useModules'
import { Sheet } from '@/ui/Sheet'

type AssociationSheetProps = { conversacion: InboxConversation; onClose: () => void }

/** Ties a conversation to the merchant, the company, the contact or the deal that it is about. */
export function AssociationSheet({ conversacion, onClose }: AssociationSheetProps) {
  const { tieneCRM } = useModules()
  // Being open is the parent's decision: the sheet is open as long as it is mounted, and a
  // dismissal only calls onClose.
  return (
    <Sheet open onOpenChange={open => open || onClose()} side="right" title="Asociar">
      <div className="flex flex-col gap-3 pb-4">
        <ManualAssociationSection conversacion={conversacion} />
        {tieneCRM && <CRMContextSection conversacion={conversacion} />}
      </div>
    </Sheet>
  )
}
