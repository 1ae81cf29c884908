import { isDone } from '@/shell/forms/judgedWrite'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'

type TakeBackDialogProps = {
  open: boolean
  onClose: () => void
  /** What it is called: "MOV-00012" */
  number: string
  address: string
  /** A count that hasn't changed the stock yet is rejected; what has is taken back. */
  isRejection?: boolean
}

/** Asks why a movement or a count doesn't hold: whoever wrote it down reads the reason. */
export function TakeBackDialog({ open, onClose, number, address, isRejection = false }: TakeBackDialogProps) {
  const { busy, run } = useBusy<boolean>()
  const verb = isRejection ? 'Rechazar' : 'Anular'
  return (
    <ReasonDialog
      open={open}
      onClose={onClose}
      title={`${verb} ${number}`}
      description={
        isRejection
          ? 'Quien contó leerá el motivo.'
          : 'El stock y su valor quedan como si no se hubiera registrado.'
      }
      label="Motivo"
      of={verb}
      missing="Escribe el motivo."
      submitText={verb}
      busyText="Guardando..."
      busy={busy}
      onSubmit={motivo =>
        run(async () => isDone(await write('POST', address, { motivo }, { preserveScroll: true })))
      }
    />
  )
}
