/*
 * Lets a provider report how a visit ended: equipment collected, with its serial number, or closed
 * without success, with a reason. The chosen result steers the rest, since it decides whether the
 * serial is asked for, which entry is required and which texts the dialog uses. Photos are
 * compressed one by one as they are picked and join the form as files, and submitting is held back
 * meanwhile. Submitting checks the required entry first, then packs the fields as form data, and
 * the form is cleared only after an outcome that counts as done.
 */
import { useState } from 'react'
import { comprimirImagen } from '@/lib/device/comprimirImagen'
import { useIsHere } from '@/lib/useIsHere'
import { CodeInput } from '@/shell/codes/CodeInput'
import { PhotoGrid } from '@/shell/files/PhotoGrid'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

/**
 * `as const` keeps each value a literal type, so what ChoiceBar hands to change fits the union of
 * resultado instead of being a plain string.
 */
const RESULTS = [
  { value: 'exitoso' as const, label: 'Equipo retirado' },
  { value: 'sin_exito' as const, label: 'Sin éxito' },
]
const MOST = 10

type PickupDialogProps = {
  ticketId: number
  /** Serials that the merchant is known to have. */
  expected: string[]
  open: boolean
  onClose: () => void
}

/** How the provider's visit ended. What was entered outlives the page: phones close it while their camera is open. */
export function PickupDialog({ ticketId, expected, open, onClose }: PickupDialogProps) {
  const form = useDialogForm(
    open,
    () => ({
      resultado: 'exitoso' as 'exitoso' | 'sin_exito',
      numero_serie: '',
      /** The server knows it to be elsewhere, and it was looked at once more. */
      serie_segura: false,
      observaciones: '',
      evidencias: [] as File[],
    }),
    { of: ticketId },
  )
  const { fields, errors, change } = form
  const [isCompressing, setCompressing] = useState(false)
  const isHere = useIsHere()
  const isSuccess = fields.resultado === 'exitoso'

  // Takes the files one after another, so the photos join in the order they were picked. The
  // updater form of change matters: during each await the user may remove a photo, and `now` has
  // that edit where `fields` would be the state from the moment of picking. With 8 photos held and
  // 5 picked, the list stops at 10 and the last three are left out.
  const addPhotos = async (files: File[]) => {
    setCompressing(true)
    for (const file of files) {
      // A failed compression becomes undefined instead of a rejection, so one unreadable file gets
      // its own message and the loop goes on with the next.
      const photo = await comprimirImagen(file).catch(() => undefined)
      if (!photo) appToast.error(`"${file.name}" no es una imagen que se pueda abrir.`)
      else change(now => ({ evidencias: [...now.evidencias, photo].slice(0, MOST) }))
    }
    // Compression can outlast the dialog's place on the page, so the flag is only touched while
    // the component is still there.
    if (isHere.current) setCompressing(false)
  }

  const submit = async () => {
    // Spaces alone count as missing, because they trim to an empty text. Just the entry that the
    // chosen result needs is checked.
    if (isSuccess && !fields.numero_serie.trim()) {
      return form.complain('Debe ingresar el número de serie del equipo retirado')
    }
    if (!isSuccess && !fields.observaciones.trim()) {
      return form.complain('Debe especificar el motivo del cierre sin éxito')
    }
    const data = new FormData()
    data.append('exitoso', isSuccess ? '1' : '0')
    data.append('numero_serie', fields.numero_serie.trim())
    // Sent only when ticked. Typing another serial sets it back to false, so a confirmation can't
    // carry over to a different number.
    if (fields.serie_segura) data.append('serie_segura', '1')
    data.append('observaciones', fields.observaciones)
    // Each photo gets its own indexed name: two photos go as `evidencias[0]` and `evidencias[1]`.
    for (const [index, photo] of fields.evidencias.entries()) data.append(`evidencias[${index}]`, photo)
    const outcome = await form.send('POST', route('qpl.proveedor.tickets.confirmar-retiro', ticketId), {
      data,
      preserveScroll: true,
      success: isSuccess ? 'Retiro de equipo confirmado exitosamente' : 'Ticket cerrado sin éxito',
      failed: 'Error al confirmar el cierre. Intente nuevamente.',
      queuedAs: { title: 'Confirmar el retiro del ticket' },
    })
    // With any other outcome the dialog stays open and keeps its entries, so nothing has to be
    // typed again.
    if (!isDone(outcome)) return
    form.reset()
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Confirmar retiro"
      submitText={isSuccess ? 'Confirmar retiro' : 'Cerrar sin éxito'}
      busyText="Enviando..."
      busy={form.busy}
      disabled={isCompressing}
      checksItself
      onSubmit={submit}
    >
      <ChoiceBar
        label="Resultado de la visita"
        value={fields.resultado}
        options={RESULTS}
        onChange={resultado => change({ resultado })}
      />
      {isSuccess && (
        <Field
          label="Número de serie del equipo"
          required
          error={errors.numero_serie ?? errors.serie_segura}
          hint={expected.length > 0 && `Esperadas: ${expected.slice(0, 4).join(', ')}`}
        >
          <CodeInput
            value={fields.numero_serie}
            onChange={numero_serie => change({ numero_serie, serie_segura: false })}
          />
        </Field>
      )}
      {isSuccess && (errors.serie_segura || fields.serie_segura) && (
        <CheckboxField
          label="Es la serie del equipo que retiré aquí"
          checked={fields.serie_segura}
          onCheckedChange={serie_segura => change({ serie_segura })}
        />
      )}
      <Field
        label={isSuccess ? 'Observaciones' : 'Motivo del cierre sin éxito'}
        required={!isSuccess}
        error={errors.observaciones}
      >
        <Textarea
          value={fields.observaciones}
          onChange={event => change({ observaciones: event.target.value })}
        />
      </Field>
      <PhotoGrid
        label="Fotos"
        photos={fields.evidencias}
        most={MOST}
        busy={isCompressing}
        error={errors.evidencias}
        onPick={files => void addPhotos(files)}
        onRemove={place =>
          change(now => ({ evidencias: now.evidencias.filter((_, index) => index !== place) }))
        }
      />
    </FormDialog>
  )
}
