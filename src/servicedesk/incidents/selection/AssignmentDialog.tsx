/*
 * Draws the dialog that the agent and technician modals share: a count of the selection, a picker
 * and a note. It keeps no state, so opening and closing are up to its owner.
 */
import type { ReactNode } from 'react'
import { type PersonOption, PersonPicker } from '@/servicedesk/incidents/selection/PersonPicker'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type AssignmentDialogProps = {
  isOpen: boolean
  onClose: () => void
  icon: ReactNode
  title: string
  incidentesCount: number
  label: string
  placeholder: string
  people: PersonOption[]
  note: string
  /** Called with the choice itself: there is nothing more to confirm. */
  onAsignar: (value: string) => void
}

/** Hands the selection to somebody. */
export function AssignmentDialog({
  isOpen,
  onClose,
  icon,
  title,
  incidentesCount,
  label,
  placeholder,
  people,
  note,
  onAsignar,
}: AssignmentDialogProps) {
  // Both words take it: 1 gives `1 incidente seleccionado`, 3 gives `3 incidentes seleccionados`,
  // and 0 is plural too.
  const plural = incidentesCount === 1 ? '' : 's'
  // Only a change to closed is passed on, as `isOpen` alone opens it. A choice doesn't call
  // `onClose`: the handler of `onAsignar` has to close the dialog.
  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => open || onClose()}
      title={
        <span className="flex items-center gap-2 [&>svg]:size-5 [&>svg]:text-primary-ink">
          {icon}
          {title}
        </span>
      }
      description={`${incidentesCount} incidente${plural} seleccionado${plural}`}
      footer={
        <Button variant="outline" onClick={onClose}>
          Cancelar
        </Button>
      }
    >
      <p className="mb-1.5 font-medium text-muted-foreground text-sm">{label}</p>
      <PersonPicker label={label} placeholder={placeholder} people={people} onChoose={onAsignar} />
      <p className="mt-2 text-muted-foreground text-xs">{note}</p>
    </Dialog>
  )
}
