/*
 * Shows the fields for a successful pick-up: the devices with a photo each, photos of the pick-up,
 * the address and the handover. The data stays with the caller, and device photos are kept apart
 * from the rows and looked up by device. A barcode read from a pick-up photo ends as the serial of
 * a device row, through the same `change` that typing uses.
 */
import type { ComponentProps } from 'react'
import { type DeviceRow, withSerial } from '@/servicedesk/closing/closingForm'
import { DeviceRows } from '@/servicedesk/closing/DeviceRows'
import { HandoverFields } from '@/servicedesk/closing/HandoverFields'
import { PickupAddress } from '@/servicedesk/closing/PickupAddress'
import { BarcodeButton, useBarcodeFromPhoto } from '@/servicedesk/visit/photos/BarcodeFromPhoto'
import { DevicePhoto } from '@/servicedesk/visit/photos/DevicePhoto'
import type { UploadedClosing } from '@/servicedesk/visit/uploadedClosing'
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'
import { UploadedPhotos } from '@/shell/files/shelf/UploadedPhotos'
import { appToast } from '@/ui/toast'

type CierreExitosoFormProps = {
  form: UploadedClosing
  /**
   * Takes a function, not a finished form, so that a result which comes late, such as a barcode,
   * is laid over what was typed meanwhile.
   */
  change: (edit: (form: UploadedClosing) => UploadedClosing) => void
  merchant: { code: string; address: string }
  photos: Omit<ComponentProps<typeof UploadedPhotos>, 'label' | 'caption'>
  devicePhotos: {
    of: (device: DeviceRow) => UploadedPhotoEntry | undefined
    change: (device: DeviceRow, file: File | null) => void
  }
  handover: Omit<ComponentProps<typeof HandoverFields>, 'nameLabel' | 'signatureLabel'>
  errors: Record<string, string>
}

/** The terminals leave with the technician. */
export function CierreExitosoForm({
  form,
  change,
  merchant,
  photos,
  devicePhotos,
  handover,
  errors,
}: CierreExitosoFormProps) {
  /** For the first device that has none yet. */
  const takeSerial = (serial: string) => {
    // A serial of spaces counts as none. With the series "A1", " " and "" the second row is
    // picked, and the third is left for the next reading.
    const empty = form.equipos.find(({ serie }) => !serie.trim())
    // With every row filled nothing is overwritten; the serial is only shown in the message.
    if (!empty) return void appToast.info(`Serie ${serial}: todos los equipos ya tienen la suya.`)
    // The row is found again by its key in the current form, as its position may have changed. If
    // it is gone, no row changes.
    change(now => ({
      ...now,
      equipos: now.equipos.map(row => (row.key === empty.key ? withSerial(row, serial) : row)),
    }))
  }
  const barcode = useBarcodeFromPhoto(takeSerial)

  return (
    <>
      <DeviceRows
        devices={form.equipos}
        error={errors.series_retiradas}
        merchant={merchant.code}
        onChange={edit => change(now => ({ ...now, equipos: edit(now.equipos) }))}
        photos={{
          show: (device, number) => {
            const photo = devicePhotos.of(device)
            // A device is marked only once there is a complaint about `fotos_equipos`, and only if
            // its photo has no path yet: of two devices with one photo up, just the other is
            // marked.
            return (
              <DevicePhoto
                number={number}
                photo={photo}
                isMissed={errors.fotos_equipos !== undefined && !photo?.path}
                onChange={file => devicePhotos.change(device, file)}
                onRetry={photos.onRetry}
              />
            )
          },
          // The file still held here comes before the address of the stored photo; with neither
          // the result is undefined.
          heldFor: device => {
            const photo = devicePhotos.of(device)
            return photo?.file ?? photo?.url
          },
          // Takes the same path as a picked photo, and so replaces the one the device had.
          onCapture: (device, photo) => devicePhotos.change(device, photo),
        }}
      />
      {errors.fotos_equipos && (
        <p role="alert" className="text-error-ink text-xs">
          {errors.fotos_equipos}
        </p>
      )}
      <UploadedPhotos
        label="Fotos del retiro"
        {...photos}
        caption={(photo, index) => (
          <>
            <span className="truncate text-muted-foreground text-xs tabular-nums">
              Foto {index + 1}
              {photo.file && ` (${Math.round(photo.file.size / 1024)}KB)`}
            </span>
            <BarcodeButton photo={photo} reading={barcode.reading} onPress={barcode.read} />
          </>
        )}
      />
      <PickupAddress
        value={form.direccion_retiro}
        expected={merchant.address}
        required
        error={errors.direccion_retiro}
        onChange={direccion_retiro => change(now => ({ ...now, direccion_retiro }))}
      />
      <HandoverFields
        nameLabel="Nombre completo de quien entrega"
        signatureLabel="Firma de quien entrega"
        required
        signaturesRequired
        {...handover}
      />
    </>
  )
}
