/*
 * Collects a serial number and two optional details and posts them as a terminal of the given
 * merchant. Only the serial is checked here; the server's messages for all three fields appear
 * beside their inputs. The dialog empties and closes once `isDone` accepts the outcome, and
 * otherwise keeps what was typed for another try.
 */
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, Input } from '@/ui/Field'
import { appToast } from '@/ui/toast'

const START = { serie: '', ddll: '', valorizado: '' }

type SerialDialogProps = { open: boolean; onClose: () => void; codigo_comercio: string }

/** Registers a terminal of the merchant's. */
export function SerialDialog({ open, onClose, codigo_comercio }: SerialDialogProps) {
  const form = useDialogForm(open, () => START)
  const { serie, ddll, valorizado } = form.fields

  const submit = async () => {
    // Blanks alone don't pass as a serial.
    if (!serie.trim()) return appToast.error('La serie es requerida')
    // An empty value is sent as 0. Anything else goes as a string of digits, since the input
    // strips the rest: "89.900" arrives as "89900".
    const outcome = await form.send('POST', route('qpl.series.store'), {
      data: { codigo_comercio, serie, ddll, valorizado: valorizado || 0 },
      preserveScroll: true,
      failed: 'Error al agregar serie',
      queuedAs: { title: `Agregar serie ${serie.trim()}` },
    })
    // `isDone` lets through more than recorded writes, which is why the success message below asks
    // for `recorded` on its own.
    if (!isDone(outcome)) return
    if (outcome.kind === 'recorded') appToast.success('Serie agregada correctamente')
    form.reset()
    onClose()
  }

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Agregar serie"
      submitText="Agregar serie"
      busy={form.busy}
      onSubmit={submit}
    >
      <Field label="Serie" required error={form.errors.serie}>
        <Input
          autoCapitalize="characters"
          value={serie}
          onChange={event => form.change({ serie: event.target.value })}
        />
      </Field>
      <Field label="DDLL" error={form.errors.ddll}>
        <Input value={ddll} onChange={event => form.change({ ddll: event.target.value })} />
      </Field>
      <Field label="Valorizado" hint="En pesos" error={form.errors.valorizado}>
        <Input
          inputMode="numeric"
          placeholder="89900"
          value={valorizado}
          // "89.900" is what people write, and a server would read 89,9.
          onChange={event => form.change({ valorizado: event.target.value.replace(/\D/g, '') })}
        />
      </Field>
    </FormDialog>
  )
}
