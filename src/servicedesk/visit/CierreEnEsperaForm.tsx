/*
 * Shows the fields for a visit left waiting: a required reason and optional photos. It holds no
 * state; text and photos come in as props, and edits go back through the callbacks.
 */
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'
import { UploadedPhotos } from '@/shell/files/shelf/UploadedPhotos'
import { Alert } from '@/ui/Alert'
import { Field, Textarea } from '@/ui/Field'

type CierreEnEsperaFormProps = {
  /**
   * The field shows this value and nothing else, so a setter that didn't store the text would make
   * typing have no effect.
   */
  motivoEspera: string
  setMotivoEspera: (reason: string) => void
  fotosEspera: readonly UploadedPhotoEntry[]
  handleAgregarFotoEspera: (files: File[]) => void
  /**
   * Gets a position in `fotosEspera`, which the caller has to look up in the same list it handed
   * over.
   */
  handleEliminarFotoEspera: (index: number) => void
  onRetry: (photo: UploadedPhotoEntry) => void
  /**
   * `observaciones_asignacion` shows under the reason and `fotos_espera` under the photos.
   */
  errors: Record<string, string>
}

/** The visit has to be made again. */
export function CierreEnEsperaForm({
  motivoEspera,
  setMotivoEspera,
  fotosEspera,
  handleAgregarFotoEspera,
  handleEliminarFotoEspera,
  onRetry,
  errors,
}: CierreEnEsperaFormProps) {
  return (
    <>
      <Alert tone="warning">
        <p className="font-medium">Registrar visita en espera</p>
        <p>El incidente NO se cerrará. Podrás volver a intentar después.</p>
      </Alert>
      <Field label="Motivo de la espera" required error={errors.observaciones_asignacion}>
        <Textarea
          rows={3}
          placeholder="Ej: Cliente indica que regresa mañana a las 10:00..."
          value={motivoEspera}
          onChange={event => setMotivoEspera(event.target.value)}
        />
      </Field>
      <UploadedPhotos
        label="Fotos de evidencia (opcional)"
        addText="Agregar foto (opcional)"
        photos={fotosEspera}
        error={errors.fotos_espera}
        onPick={handleAgregarFotoEspera}
        onRemove={handleEliminarFotoEspera}
        onRetry={onRetry}
      />
    </>
  )
}
