/*
 * Asks for the name and type of a new step and hands both to `onCreate`. The two values live in
 * `useTyped` under 'nodo', not in state of the dialog, so they are emptied explicitly once the
 * step is made. `TypeSelect` offers the types of the categories that `getCategoriesForModules`
 * gives for `modulos`.
 */
import { TypeSelect } from '@/messaging/flowBuilder/editor/TypeSelect'
import { getCategoriesForModules } from '@/messaging/model/flowCatalogue'
import type { FlowNode } from '@/messaging/model/flows'
import { useTyped } from '@/offline/typed/useTyped'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Field, Input } from '@/ui/Field'

type NewNodeDialogProps = {
  open: boolean
  onClose: () => void
  /** The company's modules decide what is offered. */
  modulos: string[]
  busy: boolean
  /** Gives whether the step was made. `filling`: by it a second try is known as one, also after a reload. */
  onCreate: (values: Pick<FlowNode, 'tipo' | 'nombre'>, filling: string) => Promise<boolean>
}

const EMPTY = { tipo: 'mensaje_simple', nombre: '' }

export function NewNodeDialog({ open, onClose, modulos, busy, onCreate }: NewNodeDialogProps) {
  const [fields, setFields, filling = ''] = useTyped('nodo', EMPTY)
  const create = async () => {
    // A name of nothing but spaces stops here before any call. When `onCreate` answers false, the
    // fields are left as they are and the dialog stays open, so that the same values can be sent
    // again.
    if (!fields.nombre.trim() || !(await onCreate(fields, filling))) return
    setFields(EMPTY)
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Agregar nodo"
      submitText="Crear nodo"
      busyText="Creando..."
      busy={busy}
      disabled={!fields.nombre.trim()}
      onSubmit={() => void create()}
    >
      <Field label="Nombre" required>
        <Input
          value={fields.nombre}
          maxLength={255}
          placeholder="ej: Bienvenida"
          onChange={event => setFields({ ...fields, nombre: event.target.value })}
        />
      </Field>
      <Field label="Tipo de nodo">
        <TypeSelect
          value={fields.tipo}
          categories={getCategoriesForModules(modulos)}
          onChange={tipo => setFields({ ...fields, tipo })}
        />
      </Field>
    </FormDialog>
  )
}
