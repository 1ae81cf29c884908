import type { RequestPayload } from '@inertiajs/core'
import { SerialDialog } from '@/servicedesk/serials/SerialDialog'
import { VerdictBanner, VerdictMark } from '@/shell/codes/serials/SerialVerdict'
import { useSerialCheck } from '@/shell/codes/serials/useSerialCheck'

type EditSerialDialogProps = {
  open: boolean
  onClose: () => void
  serial: string
  /** The merchant at which it is looked for; without one nothing is asked. */
  merchant: string | null
  url: string
  body: (serial: string) => RequestPayload
}

const plain = (serial: string) => serial.trim().toUpperCase()

/** Corrects a serial, and says meanwhile whether the new one is known. */
export function EditSerialDialog({ open, onClose, serial, merchant, url, body }: EditSerialDialogProps) {
  const { verdict, checking, check, checkSoon } = useSerialCheck({
    start: '',
    merchant: merchant || null,
    address: '/qpl/terreno/api/validar-serie',
  })
  return (
    <SerialDialog
      open={open}
      onClose={onClose}
      title="Editar serie"
      start={{ serie: serial }}
      asks={[]}
      method="PUT"
      url={url}
      body={({ serie }) => body(serie.trim())}
      onType={text => (plain(text) === plain(serial) ? void check('') : checkSoon(text))}
    >
      {checking ? <VerdictMark verdict={null} checking /> : <VerdictBanner verdict={verdict} />}
    </SerialDialog>
  )
}
