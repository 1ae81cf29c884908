/*
 * Shows the fields for a visit that took nothing away: a reason from a list, free remarks, photos
 * of the place and the handover. It stores nothing; edits go up as partial forms that the caller
 * lays over the current one.
 */
import type { ComponentProps } from 'react'
import { HandoverFields } from '@/servicedesk/closing/HandoverFields'
import { failureReasons } from '@/servicedesk/model/fieldTask'
import type { UploadedClosing } from '@/servicedesk/visit/uploadedClosing'
import { UploadedPhotos } from '@/shell/files/shelf/UploadedPhotos'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

type CierreSinExitoFormProps = {
  form: UploadedClosing
  /**
   * The caller merges one level deep, so a nested object such as `motivo` has to be sent whole.
   * Sending just its `sin_exito` would drop the text kept under `en_espera`.
   */
  onChange: (changes: Partial<UploadedClosing>) => void
  photos: Omit<ComponentProps<typeof UploadedPhotos>, 'label'>
  handover: Omit<ComponentProps<typeof HandoverFields>, 'nameLabel' | 'signatureLabel'>
  errors: Record<string, string>
}

/** There was nothing to take away. */
export function CierreSinExitoForm({ form, onChange, photos, handover, errors }: CierreSinExitoFormProps) {
  // The handover gets no `required` flags here, unlike in the form of a successful pick-up.
  return (
    <>
      <Field label="Motivo" required error={errors.motivo_cierre_sin_exito}>
        <NativeSelect
          placeholder="Selecciona el motivo"
          options={failureReasons.options}
          value={form.motivo_cierre_sin_exito}
          onChange={event => onChange({ motivo_cierre_sin_exito: event.target.value })}
        />
      </Field>
      <Field label="Observaciones" error={errors.observaciones_asignacion}>
        <Textarea
          value={form.motivo.sin_exito}
          onChange={event => onChange({ motivo: { ...form.motivo, sin_exito: event.target.value } })}
        />
      </Field>
      <UploadedPhotos label="Fotos del lugar" required {...photos} />
      <HandoverFields
        nameLabel="Persona que te atendió"
        signatureLabel="Firma de quien te atendió"
        {...handover}
      />
    </>
  )
}
