/*
 * Renders a button for those who may manage tags and, behind it, a dialog whose module is imported
 * through `onDemand`. Two flags drive it: one says whether the dialog is mounted, the other
 * whether it is open.
 */
import { Tags } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

const TagsDialog = onDemand(() =>
  import('@/messaging/officialInbox/tags/TagsDialog').then(file => file.TagsDialog),
)

export type TagsCRUDProps = {
  canManage?: boolean
  apiBaseUrl?: string
  showDescripcion?: boolean
  /** After a tag was created, changed or deleted. */
  onTagsChanged?: () => void
}

/** The company's catalogue of tags, behind its button. */
export function TagsCRUD({
  canManage = false,
  apiBaseUrl = '/whatsapp/chat-oficial/tags',
  showDescripcion = true,
  onTagsChanged,
}: TagsCRUDProps) {
  const [open, setOpen] = useState(false)
  // Never returns to false. Before the first click the dialog isn't rendered at all; afterwards
  // closing only changes `open`, so the dialog stays mounted and keeps its state.
  const [wasOpened, setWasOpened] = useState(false)
  // Stands after the hooks, because React needs them called in the same order on every render,
  // even if `canManage` changes.
  if (!canManage) return null
  return (
    <>
      <Button
        variant="outline"
        data-tags-crud-button
        title="Gestionar Tags"
        onClick={() => {
          setWasOpened(true)
          setOpen(true)
        }}
      >
        <Tags />
        <span className="max-phone:sr-only">Gestionar Tags</span>
      </Button>
      {wasOpened && (
        <TagsDialog
          open={open}
          onOpenChange={setOpen}
          apiBaseUrl={apiBaseUrl}
          showDescripcion={showDescripcion}
          onTagsChanged={onTagsChanged}
        />
      )}
    </>
  )
}
