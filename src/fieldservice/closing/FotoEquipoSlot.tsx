/*
 * Shows the photo of one device if there is one, and otherwise the button to take it. It keeps no
 * state, so `onPick` and `onRemove` must change `photo` in the parent.
 */
import { HeldPhoto } from '@/fieldservice/closing/HeldPhoto'
import { TakePhoto } from '@/fieldservice/closing/TakePhoto'

type FotoEquipoSlotProps = {
  /** Of the device, counted from 1. */
  number: number
  photo: File | null
  busy: boolean
  onPick: (file: File | undefined) => void
  onRemove: () => void
}

export function FotoEquipoSlot({ number, photo, busy, onPick, onRemove }: FotoEquipoSlotProps) {
  const name = `Equipo ${number}`
  if (photo) return <HeldPhoto photo={photo} name={name} onRemove={onRemove} className="size-24" />
  return <TakePhoto text="Foto del equipo *" label={name} busy={busy} onPick={([file]) => onPick(file)} />
}
