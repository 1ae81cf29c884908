import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { RecipientChoice } from '@/messaging/campaigns/form/RecipientChoice'
import { type ContactKind, idsIn, strayIn } from '@/messaging/model/campaigns'
import { isConnected } from '@/messaging/writeNow'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

type Mode = { value: ContactKind; label: string; permission?: string; word: string; field: string }

const MODES: Mode[] = [
  {
    value: 'empresa',
    label: 'Empresas del CRM',
    permission: 'ver crm empresas',
    word: 'empresa',
    field: 'empresa_ids',
  },
  {
    value: 'contacto',
    label: 'Contactos del CRM',
    permission: 'ver crm contactos',
    word: 'crm',
    field: 'contacto_ids',
  },
  { value: 'comercio', label: 'Contactos de comercios', word: 'comercio', field: 'contacto_qpl_ids' },
]

type AddRecipientsDialogProps = { open: boolean; onClose: () => void; campana: { id: number } }

/** Merchants' contacts, and companies or contacts of the CRM: chosen from a list, or by ids that somebody has already. */
export function AddRecipientsDialog({ open, onClose, campana }: AddRecipientsDialogProps) {
  const user = useUser()
  const modes = MODES.filter(({ permission }) => !permission || can(user, permission))
  const empty = { modo: modes[0]!.value, elegidos: [] as number[], ids: '' }
  const { fields, errors, change, send, busy, reset } = useDialogForm(open, () => empty, { of: campana.id })
  const mode = modes.find(({ value }) => value === fields.modo) ?? modes[0]!
  const pasted = mode.value === 'comercio' ? '' : fields.ids
  const stray = strayIn(pasted)
  const ids = [...new Set([...fields.elegidos, ...idsIn(pasted)])]
  const addCampaignRecipients = async () => {
    if (!ids.length || !isConnected()) return
    const url = route(`crm.herramientas.campanas.destinatarios.${mode.word}`, campana.id)
    const data = { [mode.field]: ids }
    const { kind } = await send('POST', url, { data, preserveScroll: true, neverWaits: true })
    // Without an answer nobody has told what became of them: whoever was chosen stays.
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
      disabled={!ids.length}
      onSubmit={() => void addCampaignRecipients()}
      className="phone:max-w-2xl"
    >
      <Field label="Tipo">
        <NativeSelect
          value={mode.value}
          options={modes.map(({ value, label }) => ({ value, label }))}
          // Ids of one kind mean somebody else in another.
          onChange={event => change({ modo: event.target.value as ContactKind, elegidos: [] })}
        />
      </Field>
      <RecipientChoice
        key={mode.value}
        tipo={mode.value}
        elsewhere={modes.length > 1 ? 'Elige arriba otro tipo de destinatarios.' : undefined}
        chosen={fields.elegidos}
        onChange={next => change(now => ({ elegidos: next(now.elegidos) }))}
      />
      {mode.value !== 'comercio' && (
        <Field
          label="IDs separados por comas"
          error={errors.ids}
          hint={
            stray.length > 0
              ? `No son IDs y no se agregarán: ${stray.join(', ')}`
              : 'Si ya los tienes, por ejemplo de una planilla'
          }
        >
          <Textarea
            rows={2}
            placeholder="Ej: 12, 15, 48"
            value={fields.ids}
            onChange={event => change({ ids: event.target.value })}
          />
        </Field>
      )}
    </FormDialog>
  )
}
