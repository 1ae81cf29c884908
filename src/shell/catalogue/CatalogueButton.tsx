import { Settings2 } from 'lucide-react'
import { useState } from 'react'
import { CatalogueEntries } from '@/shell/catalogue/CatalogueEntries'
import type { Catalogue } from '@/shell/catalogue/catalogue'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type CatalogueButtonProps = {
  of: Catalogue
  /** Called after each change: the select beside it loads its choices anew. */
  onChange: () => void
  disabled?: boolean
}

/**
 * The gear beside a select that opens the select's own list: `<CatalogueButton of={TAGS} onChange={tags.reload} />`.
 * It may stand inside a form, which it never sends.
 */
export function CatalogueButton({ of, onChange, disabled }: CatalogueButtonProps) {
  const [open, setOpen] = useState(false)
  const label = `Administrar ${of.title.toLowerCase()}`
  return (
    <>
      <Button
        variant="outline"
        size="icon"
        className="shrink-0"
        aria-label={label}
        title={label}
        disabled={disabled}
        onClick={() => setOpen(true)}
      >
        <Settings2 />
      </Button>
      <Dialog open={open} onOpenChange={setOpen} title={of.title}>
        <CatalogueEntries of={of} onChange={onChange} />
      </Dialog>
    </>
  )
}
