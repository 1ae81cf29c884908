/*
 * Lists the variables of a catalogue in folding sections, one for each category with its count,
 * and reports the one clicked. It keeps no state of its own: the caller opens and closes it, and a
 * click on a variable does not close it by itself.
 */
import type { FlowVariable, VariableCatalogue } from '@/messaging/model/flows'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { FoldingSection } from '@/ui/FoldingSection'

type VariablesModalProps = {
  open: boolean
  onClose: () => void
  /**
   * The categories appear in the order of the object's keys. One without `variables` is still
   * shown, with a count of 0.
   */
  catalogue: VariableCatalogue
  /**
   * Gets the category's key, not its title, so that the caller can look up the entry again in the
   * same catalogue.
   */
  onChoose: (category: string, variable: FlowVariable) => void
}

/** All variables that a step's texts can refer to. */
export function VariablesModal({ open, onClose, catalogue, onChoose }: VariablesModalProps) {
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => isOpen || onClose()}
      title="Variables de WhatsApp"
      description="Haz clic en una variable para insertarla"
      className="phone:max-w-2xl"
      footer={
        <Button variant="outline" className="w-full" onClick={onClose}>
          Cerrar
        </Button>
      }
    >
      <div className="flex flex-col gap-2">
        {Object.entries(catalogue).map(([category, { titulo, variables = [] }]) => (
          <FoldingSection key={category} title={titulo} aside={<Badge>{variables.length}</Badge>}>
            <ul className="grid grid-cols-1 gap-2 phone:grid-cols-2">
              {variables.map(variable => (
                <li key={variable.variable_facebook}>
                  <button
                    type="button"
                    className="size-full rounded-md border border-border px-3 py-2 text-left hover:bg-muted"
                    onClick={() => onChoose(category, variable)}
                  >
                    <code className="block break-all text-primary-ink text-sm">
                      {variable.variable_facebook}
                    </code>
                    <span className="text-muted-foreground text-xs">{variable.descripcion}</span>
                  </button>
                </li>
              ))}
            </ul>
          </FoldingSection>
        ))}
      </div>
    </Dialog>
  )
}
