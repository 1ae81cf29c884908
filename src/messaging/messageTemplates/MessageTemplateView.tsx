/*
 * Shows a message in full in a read-only dialog and explains each placeholder in it. The names
 * come from `placeholdersIn`, and `meaningOf` looks each one up in the variables of both kinds.
 */
import {
  MESSAGE_VARIABLES,
  type MessageTemplateEntry,
  type MessageTemplateKind,
  placeholdersIn,
  QUICK_REPLY_VARIABLES,
} from '@/messaging/model/messageTemplates'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Facts } from '@/ui/Facts'

/**
 * Long messages' variables come first, so a name found in both lists gets its meaning from there.
 */
const KNOWN = [...MESSAGE_VARIABLES, ...QUICK_REPLY_VARIABLES.variables]
/**
 * Upper and lower case are treated alike. A name in neither list gets a sentence saying that it
 * will stay as written.
 */
const meaningOf = (name: string) =>
  KNOWN.find(({ variable }) => variable.toLowerCase() === name.toLowerCase())?.descripcion ??
  'No está en el catálogo: queda como está escrita'

type MessageTemplateViewProps = {
  entry: MessageTemplateEntry
  kind: MessageTemplateKind
  onClose: () => void
}

/** The whole message, with what will stand for its placeholders. */
export function MessageTemplateView({ entry, kind, onClose }: MessageTemplateViewProps) {
  // Without placeholders the list of facts is left out entirely.
  const placeholders = placeholdersIn(entry.mensaje, kind)
  return (
    <Dialog
      open
      onOpenChange={open => !open && onClose()}
      title={entry.nombre}
      description={entry.descripcion}
      footer={
        <Button variant="outline" onClick={onClose}>
          Cerrar
        </Button>
      }
    >
      <p className="wrap-anywhere whitespace-pre-wrap rounded-md bg-muted p-3">{entry.mensaje}</p>
      {placeholders.length > 0 && (
        <Facts className="mt-4" facts={placeholders.map(name => [name, meaningOf(name)] as const)} />
      )}
    </Dialog>
  )
}
