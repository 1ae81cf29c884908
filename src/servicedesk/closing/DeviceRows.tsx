/*
 * Lets the technician say how many terminals are taken and give a serial for each. The rows belong
 * to the parent, and each change goes up as a function that edits the current rows. Kept here are
 * only the verdicts on the serials and the row whose serial is being marked as special. A row
 * shows either an input with its check or, for a special value, a label with a way back. The
 * summary at the foot gathers the verdicts of the present rows.
 */
import { type ReactNode, useState } from 'react'
import { type DeviceRow, withSerial } from '@/servicedesk/closing/closingForm'
import { MarcarSerieEspecialDialog, SPECIAL_SERIALS } from '@/servicedesk/closing/MarcarSerieEspecialDialog'
import { ResumenValidacionSeries } from '@/servicedesk/closing/ResumenValidacionSeries'
import { SeriesInput } from '@/shell/codes/serials/SeriesInput'
import type { SerialValidation } from '@/shell/codes/serials/serial'
import { CountField } from '@/shell/visits/CountField'
import { emptyDevice } from '@/shell/visits/closing/devices'
import { useSetAside } from '@/shell/visits/useSetAside'
import { Button } from '@/ui/Button'
import { Field, Star } from '@/ui/Field'

type DeviceRowsProps = {
  devices: DeviceRow[]
  /**
   * Takes an edit and not a finished list, so that a late callback, such as a detected model, is
   * applied to the rows of that moment and does not bring back older ones.
   */
  onChange: (edit: (devices: DeviceRow[]) => DeviceRow[]) => void
  merchant: string
  /** Said of the rows that have no serial yet. */
  error?: string
  /** Where each device has a photo of its own. */
  photos?: DevicePhotos
}

type DevicePhotos = {
  /** The photo itself and what can be done to it. */
  show: (device: DeviceRow, number: number) => ReactNode
  /** From which the serial can be read again. */
  heldFor: (device: DeviceRow) => File | string | undefined
  /** The one on which the serial was read serves as the device's own. */
  onCapture: (device: DeviceRow, photo: File) => void
}

/**
 * Names one edition of one row, such as 'a.1'. Once the edition is 2 the name is 'a.2': the field
 * gets a new key and starts afresh, and the verdict stored under 'a.1' no longer counts for the
 * row.
 */
const verdictOf = ({ key, edition }: DeviceRow) => `${key}.${edition}`

/** The terminals that leave with the technician: how many, and the serial of each. */
export function DeviceRows({ devices, onChange, merchant, error, photos }: DeviceRowsProps) {
  // A late verdict is filed under the edition it was made for, so it cannot pass for one on a
  // newer serial. Entries of removed rows stay in the record but are not read, because the summary
  // looks up only the devices that are there.
  const [verdicts, setVerdicts] = useState<Record<string, SerialValidation | null>>({})
  // The index of the row for which the dialog is open, or null when it is closed. The first row is
  // 0, so it has to be compared with null and not tested for truth.
  const [marking, setMarking] = useState<number | null>(null)
  const resize = useSetAside(devices, onChange, emptyDevice)
  // Finds the row by key, so the right one is changed even if the rows have moved. The typed
  // serial is merged in without touching the edition; otherwise the input would be mounted again,
  // and lose the focus, at each letter.
  const change = (key: string, changes: Partial<DeviceRow>) =>
    onChange(rows => rows.map(row => (row.key === key ? { ...row, ...changes } : row)))
  // For a serial that is set from outside the input, by the dialog or by the change button. It
  // goes through withSerial instead of a plain merge, and leaves the other rows as they are.
  const replace = (index: number, serie: string) =>
    onChange(rows => rows.map((row, place) => (place === index ? withSerial(row, serie) : row)))

  return (
    <div className="flex flex-col gap-4">
      <CountField label="Equipos retirados" value={devices.length} onChange={resize} />
      <fieldset className="flex flex-col gap-3">
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">
          Número de serie
          <Star />
        </legend>
        {devices.map((device, index) => {
          // A special value is stored in serie like any other serial, so comparing the text is
          // enough to recognise it. Emptying it with the change button makes the comparison fail,
          // and the input comes back.
          const special = SPECIAL_SERIALS.find(({ value }) => value === device.serie)
          // The number appears only from two devices on: a single one is 'Serie del equipo', the
          // second of three is 'Serie del equipo 2'.
          const name = devices.length > 1 ? `Serie del equipo ${index + 1}` : 'Serie del equipo'
          if (special) {
            return (
              <div key={device.key} className="flex flex-col gap-2">
                <div className="flex items-center justify-between gap-2 rounded-md border border-border bg-card px-3 py-1.5">
                  <span>
                    {special.icon} {special.label}
                  </span>
                  <Button variant="ghost" onClick={() => replace(index, '')}>
                    Cambiar
                  </Button>
                </div>
                {photos?.show(device, index + 1)}
              </div>
            )
          }
          // The error goes only to rows whose serial is blank after trimming, so a row already
          // filled in is not blamed. The key of the edition sits on the field and not on the outer
          // block, so the photo beneath stays mounted when the input is renewed.
          return (
            <div key={device.key}>
              <Field
                key={verdictOf(device)}
                label={<span className="sr-only">{name}</span>}
                error={device.serie.trim() ? undefined : error}
              >
                <SeriesInput
                  value={device.serie}
                  placeholder={name}
                  codigoComercio={merchant}
                  onChange={serie => change(device.key, { serie })}
                  onModeloDetected={modelo => change(device.key, { modelo })}
                  onValidationChange={verdict =>
                    setVerdicts(known => ({ ...known, [verdictOf(device)]: verdict }))
                  }
                  foto={photos?.heldFor(device)}
                  onPhotoCapture={photo => photos?.onCapture(device, photo)}
                />
              </Field>
              {device.serie === '' && (
                <button
                  type="button"
                  onClick={() => setMarking(index)}
                  className="py-1.5 text-primary-ink text-sm hover:underline"
                >
                  No se puede leer la serie
                </button>
              )}
              {photos?.show(device, index + 1)}
            </div>
          )
        })}
      </fieldset>
      <ResumenValidacionSeries
        verdicts={devices.map(device => verdicts[verdictOf(device)])}
        isMarked={photos !== undefined}
      />
      <MarcarSerieEspecialDialog
        open={marking !== null}
        onOpenChange={() => setMarking(null)}
        equipo={(marking ?? 0) + 1}
        onChoose={serial => marking !== null && replace(marking, serial)}
      />
    </div>
  )
}
