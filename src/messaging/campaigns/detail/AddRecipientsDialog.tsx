import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { idsIn } from '@/messaging/model/campaigns'
import { isConnected } from '@/messaging/writeNow'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

const MODES = [
  { value: 'empresa', label: 'Empresas del CRM', permission: 'ver crm empresas' },
  { value: 'contacto', label: 'Contactos del CRM', permission: 'ver crm contactos' },
]

type AddRecipientsDialogProps = { open: boolean; onClose: () => void; campana: { id: number } }

/** Companies or contacts of the CRM, by their ids. */
export function AddRecipientsDialog({ open, onClose, campana }: AddRecipientsDialogProps) {
  const user = useUser()
  const modes = MODES.filter(({ permission }) => can(user, permission))
  const empty = { modo: modes[0]?.value ?? '', ids: '' }
  const { fields, errors, change, send, busy, reset } = useDialogForm(open, () => empty, { of: campana.id })
  const addCampaignRecipients = async () => {
    const ids = idsIn(fields.ids)
    if (!ids.length || !isConnected()) return
    const [url, data] =
      fields.modo === 'empresa'
        ? [route('crm.herramientas.campanas.destinatarios.empresa', campana.id), { empresa_ids: ids }]
        : [route('crm.herramientas.campanas.destinatarios.crm', campana.id), { contacto_ids: ids }]
    const { kind } = await send('POST', url, { data, preserveScroll: true, neverQueued: true })
    // Without an answer nobody has told what became of them: the pasted ids stay.
    if (kind !== 'recorded' && kind !== 'refused') return
    reset(empty)
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Agregar destinatarios"
      description="Quienes ya están en la campaña no se repiten"
      submitText="Agregar"
      busyText="Agregando..."
      busy={busy}
      onSubmit={() => void addCampaignRecipients()}
    >
      <Field label="Tipo">
        <NativeSelect
          value={fields.modo}
          options={modes.map(({ value, label }) => ({ value, label }))}
          onChange={event => change({ modo: event.target.value })}
        />
      </Field>
      <Field label="IDs separados por comas" error={errors.ids}>
        <Textarea
          rows={3}
          placeholder="Ej: 12, 15, 48"
          value={fields.ids}
          onChange={event => change({ ids: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
