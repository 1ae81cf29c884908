/*
 * Offers a fixed choice of markers to stand in for a serial number that can't be read or isn't
 * there. Whether it is open belongs to the parent, which hears of each closing through
 * `onOpenChange` and of a choice through `onChoose`. Cancelling closes without choosing.
 */
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

/**
 * `value` is what `onChoose` receives as the serial, while the other texts are for display. Since
 * the markers aren't blank, the check for missing serials in `closingComplaint` lets them pass.
 */
export const SPECIAL_SERIALS = [
  {
    value: 'borrada',
    icon: '🚫',
    label: 'Serie Borrada',
    explanation: 'El número de serie está ilegible o borrado',
  },
  {
    value: 'sin_serie',
    icon: '❓',
    label: 'Sin Serie',
    explanation: 'El equipo no tiene número de serie visible',
  },
]

type MarcarSerieEspecialDialogProps = {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The place of the device, counted from 1. */
  equipo: number
  onChoose: (serial: string) => void
}

export function MarcarSerieEspecialDialog({
  open,
  onOpenChange,
  equipo,
  onChoose,
}: MarcarSerieEspecialDialogProps) {
  return (
    <Dialog
      open={open}
      onOpenChange={onOpenChange}
      title="Marcar Serie Especial"
      description={`Selecciona el tipo de serie especial para el Equipo #${equipo}`}
      footer={
        <Button variant="outline" onClick={() => onOpenChange(false)}>
          Cancelar
        </Button>
      }
    >
      <div className="flex flex-col gap-2">
        {SPECIAL_SERIALS.map(({ value, icon, label, explanation }) => (
          <button
            key={value}
            type="button"
            onClick={() => {
              // Closing comes before the choice, so the parent's `onOpenChange` handler has
              // already run when `onChoose` is called.
              onOpenChange(false)
              onChoose(value)
            }}
            className="flex items-center gap-3 rounded-md border border-border p-3 text-left hover:bg-muted"
          >
            <span className="text-xl" aria-hidden>
              {icon}
            </span>
            <span>
              <span className="block font-medium">{label}</span>
              <span className="text-muted-foreground">{explanation}</span>
            </span>
          </button>
        ))}
      </div>
    </Dialog>
  )
}
