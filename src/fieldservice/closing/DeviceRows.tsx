/*
 * Draws one fieldset per device that the technician takes away, under a field that sets how many
 * there are. The rows belong to the parent: each edit goes up through `onChange` as a function
 * over the rows, while picked files go up through `onPick` and come back later as the `foto` of a
 * row. Until then `busy` holds the key of that row, and its photo slot shows as busy.
 */
import { CampoTexto } from '@/fieldservice/closing/CampoTexto'
import { type DeviceRow, MOST_DEVICES, withoutPhoto } from '@/fieldservice/closing/closingForm'
import { FotoEquipoSlot } from '@/fieldservice/closing/FotoEquipoSlot'
import { SeriesInput } from '@/shell/codes/serials/SeriesInput'
import { CountField } from '@/shell/visits/CountField'
import { useSetAside } from '@/shell/visits/useSetAside'

type DeviceRowsProps = {
  devices: DeviceRow[]
  /**
   * Takes an edit instead of a finished list, so an edit can work on the rows as they are when it
   * is applied.
   */
  onChange: (edit: (devices: DeviceRow[]) => DeviceRow[]) => void
  /** The keys of those whose photo is on its way. */
  busy: string[]
  onPick: (device: DeviceRow, index: number, file: File | undefined) => void
}

/** What leaves with the technician: how many devices, and each with its serial and its photo. */
export function DeviceRows({ devices, onChange, busy, onPick }: DeviceRowsProps) {
  const resize = useSetAside(devices, onChange, withoutPhoto, MOST_DEVICES)
  // Finds the row by key, since an index could point at another device once the count changes; a
  // key that is gone changes nothing. `changes` sees the current row, which lets a detected model
  // fill an empty `modelo` but leaves a typed one as it is.
  const change = (key: string, changes: (row: DeviceRow) => Partial<DeviceRow>) =>
    onChange(rows => rows.map(row => (row.key === key ? { ...row, ...changes(row) } : row)))

  return (
    <>
      <CountField label="Equipos retirados" value={devices.length} most={MOST_DEVICES} onChange={resize} />
      {devices.map((device, index) => {
        const { key, serie, modelo, foto } = device
        return (
          <fieldset key={key} className="flex flex-col gap-3 rounded-md border border-border bg-card p-3">
            <legend className="px-1 font-medium text-muted-foreground text-sm">Equipo {index + 1}</legend>
            <SeriesInput
              value={serie}
              placeholder="Serie del equipo *"
              foto={foto}
              onChange={text => change(key, () => ({ serie: text }))}
              onModeloDetected={read => change(key, row => ({ modelo: row.modelo || read }))}
              onPhotoCapture={photo => !foto && onPick(device, index, photo)}
            />
            <CampoTexto
              label="Modelo"
              value={modelo}
              autoComplete="off"
              onChange={text => change(key, () => ({ modelo: text }))}
            />
            <FotoEquipoSlot
              number={index + 1}
              photo={foto}
              busy={busy.includes(key)}
              onPick={file => onPick(device, index, file)}
              onRemove={() => change(key, () => ({ foto: null }))}
            />
          </fieldset>
        )
      })}
    </>
  )
}
