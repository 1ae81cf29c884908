/*
 * Shows the form in which an agent is created or edited, depending on whether an agent was passed
 * in. The agent, or its absence, sets the starting fields, the form's identity, the request and
 * the wording. What is typed lives in the form from useDialogForm, which the inputs read and
 * change. Submitting sends it, and the dialog closes by itself once the outcome counts as done.
 */
import type { XcallyAgent } from '@/callcentre/agents/agent'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input } from '@/ui/Field'
import { SecretInput } from '@/ui/SecretInput'

type AgentDialogProps = { agent?: XcallyAgent; onClose: () => void }

/**
 * Inputs hold text, so ids become strings: 7 turns into '7', and an owner of null into ''. The
 * password begins empty because an agent carries none. No input here changes estado: it goes back
 * as it came, or as 'activo' for a new agent.
 */
const fieldsOf = (agent?: XcallyAgent) => ({
  id_usuario: String(agent?.id_usuario ?? ''),
  xcally_user_id: String(agent?.xcally_user_id ?? ''),
  xcally_internal: agent?.xcally_internal ?? '',
  nombre: agent?.nombre ?? '',
  sip_password: '',
  webrtc_enabled: agent ? Boolean(agent.webrtc_enabled) : true,
  estado: agent?.estado ?? 'activo',
})

export function AgentDialog({ agent, onClose }: AgentDialogProps) {
  const form = useDialogForm(true, () => fieldsOf(agent), {
    of: agent?.id ?? 'nuevo',
    isEdit: agent !== undefined,
  })
  const { fields, errors, change, send, busy, reset } = form
  const submit = async () => {
    // The const assertions keep the method's type at 'PUT' or 'POST' instead of widening it to
    // string.
    const [method, url] = agent
      ? (['PUT', route('admin.central.agentes.update', agent.id)] as const)
      : (['POST', route('admin.central.agentes.store')] as const)
    const outcome = await send(method, url, {
      // An empty password leaves the stored one as it is.
      data: ({ sip_password, ...others }) => (sip_password ? { ...others, sip_password } : others),
      preserveScroll: true,
      queuedAs: { title: `Agente ${fields.nombre}` },
    })
    // After any other outcome the dialog stays open with its fields.
    if (isDone(outcome)) onClose()
  }
  const text = (name: 'id_usuario' | 'xcally_user_id' | 'xcally_internal' | 'nombre') => ({
    required: true,
    value: fields[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })
  return (
    <FormDialog
      form={form}
      open
      onDismiss={onClose}
      onClose={() => {
        // This way out resets the form before the parent takes the dialog away; onDismiss leaves
        // out the reset.
        reset()
        onClose()
      }}
      title={agent ? 'Editar Agente' : 'Nuevo Agente xCALLY'}
      submitText={agent ? 'Guardar' : 'Crear'}
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input {...text('nombre')} />
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label="Extensión interna" required error={errors.xcally_internal}>
          <Input {...text('xcally_internal')} />
        </Field>
        <Field label="xCALLY User ID" required error={errors.xcally_user_id}>
          <Input type="number" {...text('xcally_user_id')} />
        </Field>
      </div>
      <Field label="ID Usuario (Velora)" required error={errors.id_usuario}>
        <Input type="number" {...text('id_usuario')} />
      </Field>
      <Field
        label={`Contraseña SIP ${agent ? '(dejar vacío para no cambiar)' : ''}`}
        error={errors.sip_password}
      >
        <SecretInput value={fields.sip_password} onValueChange={sip_password => change({ sip_password })} />
      </Field>
      <CheckboxField
        label="WebRTC habilitado"
        checked={fields.webrtc_enabled}
        onCheckedChange={webrtc_enabled => change({ webrtc_enabled })}
      />
    </FormDialog>
  )
}
