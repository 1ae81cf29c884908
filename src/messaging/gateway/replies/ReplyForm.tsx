/*
 * The dialog in which a quick reply is written or changed. The presence of reply decides between
 * the two: it fills the fields, sets the title and picks the request. Typing goes through change
 * into the form's fields, submit sends them, and errors come back by field name to stand beside
 * their inputs.
 */
import { type GatewayQuickReply, REPLY_PLACEHOLDERS } from '@/messaging/model/gateway'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'
import { TextWithVariables } from '@/ui/TextWithVariables'

const NAME = 'textmebot.respuestas-rapidas'
/**
 * Turns each entry of REPLY_PLACEHOLDERS into a variable to offer: a key "x" becomes "{x}", with
 * its value as the description. Built once, when the module loads.
 */
const VARIABLES = [
  {
    titulo: 'Datos de la conversación',
    variables: Object.entries(REPLY_PLACEHOLDERS).map(([name, descripcion]) => ({
      variable: `{${name}}`,
      descripcion,
    })),
  },
]

type ReplyFormProps = {
  /** Left out for a new one. */
  reply?: GatewayQuickReply
  onClose: () => void
}

export function ReplyForm({ reply, onClose }: ReplyFormProps) {
  // With ?? a stored activo of false stays false; just a new reply starts as active. A missing
  // description becomes '' so that its input stays controlled.
  const form = useWriteForm(
    {
      nombre: reply?.nombre ?? '',
      descripcion: reply?.descripcion ?? '',
      mensaje: reply?.mensaje ?? '',
      activo: reply?.activo ?? true,
    },
    { of: reply?.id, isEdit: reply !== undefined },
  )
  const { fields, errors, change, send, busy } = form
  const submit = async () => {
    // A stored reply is replaced under its id, a new one is posted to the collection.
    const outcome = reply
      ? await send('PUT', route(`${NAME}.update`, reply.id))
      : await send('POST', route(`${NAME}.store`))
    // With any other outcome the dialog stays open, with what was typed and the errors.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={reply ? 'Editar respuesta rápida' : 'Nueva respuesta rápida'}
      submitText="Guardar"
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          maxLength={100}
          value={fields.nombre}
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Input
          maxLength={255}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <TextWithVariables
        label="Mensaje"
        maxLength={4096}
        groups={VARIABLES}
        value={fields.mensaje}
        error={errors.mensaje}
        onChange={mensaje => change({ mensaje })}
      />
      <SwitchField
        label="Activa"
        checked={fields.activo}
        error={errors.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </FormDialog>
  )
}
