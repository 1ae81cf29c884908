import { Settings } from 'lucide-react'
import { useState } from 'react'
import { CatalogueEntries } from '@/shell/catalogue/CatalogueEntries'
import type { Catalogue, Row } from '@/shell/catalogue/catalogue'
import { useBusy } from '@/shell/forms/useBusy'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type CatalogueButtonProps<Entry extends Row> = {
  of: Catalogue
  rows: readonly Entry[]
  /** The new list after each change, for the select beside the gear. */
  onChange?: (rows: Entry[]) => void
  disabled?: boolean
}

/**
 * The gear beside a select that opens the select's own list:
 * `<CatalogueButton of={STAGES} rows={etapas} onChange={setEtapas} />`. It may stand inside a form, which it never sends.
 */
export function CatalogueButton<Entry extends Row>(props: CatalogueButtonProps<Entry>) {
  const { of, rows, onChange, disabled } = props
  const [open, setOpen] = useState(false)
  const { busy, run } = useBusy<void>()
  const isHeld = busy && !of.goesOn
  return (
    <>
      <Button
        variant="ghost"
        size="icon"
        className="shrink-0"
        aria-label={of.gear}
        title={of.gear}
        disabled={disabled}
        onClick={() => setOpen(true)}
      >
        <Settings />
      </Button>
      <Dialog
        open={open}
        onOpenChange={isOpen => isHeld || setOpen(isOpen)}
        title={of.title}
        description={of.description}
        footer={
          <Button variant="outline" disabled={isHeld} onClick={() => setOpen(false)}>
            Cerrar
          </Button>
        }
      >
        <CatalogueEntries
          of={of}
          rows={rows}
          onChange={fresh => onChange?.(fresh as Entry[])}
          busy={busy}
          run={run}
        />
      </Dialog>
    </>
  )
}
