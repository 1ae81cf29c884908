/*
 * Asks which exit of the source step a newly drawn link should use. The exits particular to the
 * step's type come first, then the three that every step has, and the chosen one goes back through
 * onChoose; nothing is stored here.
 */
import { buttonsOf, type ConnectionKind, type Exit, exitFor, targetAt } from '@/messaging/model/flowLinks'
import type { FlowNode } from '@/messaging/model/flows'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type ConnectionDialogProps = {
  source: FlowNode
  target: FlowNode
  onClose: () => void
  onChoose: (exit: Exit) => void
}

/**
 * Several ways may share a kind, so the label tells them apart: both branches of a condition are
 * siguiente, with verdadero or falso as label.
 */
type Way = { text: string; kind: ConnectionKind; label: string | null }

const KINDS: Way[] = [
  { text: '→ Siguiente', kind: 'siguiente', label: null },
  { text: '⚡ Acción', kind: 'accion', label: null },
  { text: '⏱️ Timeout', kind: 'timeout', label: null },
]

/** The exits that only this kind of step has. */
function ownWays({ tipo, configuracion }: FlowNode): Way[] {
  if (tipo === 'condicion')
    return [
      { text: '✅ Verdadero', kind: 'siguiente', label: 'verdadero' },
      { text: '❌ Falso', kind: 'siguiente', label: 'falso' },
    ]
  if (tipo !== 'mensaje_interactivo_botones') return []
  // The link is tied to the button's valor, not its text. A second button without text is listed
  // as "Botón 2".
  return buttonsOf(configuracion).map(({ valor, texto }, at) => ({
    text: `🔘 ${texto || `Botón ${at + 1}`}`,
    kind: 'siguiente',
    label: valor,
  }))
}

/** When does the flow take the link that was just drawn? */
export function ConnectionDialog({ source, target, onClose, onChoose }: ConnectionDialogProps) {
  return (
    <Dialog
      open
      onOpenChange={isOpen => isOpen || onClose()}
      title="¿Cuándo sigue por aquí?"
      description={`De “${source.nombre}” a “${target.nombre}”`}
    >
      <div className="flex flex-col gap-2">
        {[...ownWays(source), ...KINDS].map(({ text, kind, label }) => {
          // The same exit serves the notice and the choice, so the warning about a replaced link
          // concerns exactly the exit that is handed over.
          const exit = exitFor(source, kind, label)
          return (
            <Button
              key={`${kind} ${label}`}
              variant="outline"
              className="justify-between"
              onClick={() => onChoose(exit)}
            >
              {text}
              {targetAt(source.configuracion, exit) !== null && (
                <span className="text-muted-foreground text-xs">Reemplaza la actual</span>
              )}
            </Button>
          )
        })}
      </div>
    </Dialog>
  )
}
