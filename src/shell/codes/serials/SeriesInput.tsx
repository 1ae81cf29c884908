/*
 * Keeps one serial in step between a text field, the camera and the server's verdict. Typed text
 * goes to the caller as it stands and is checked after a pause. A read from the shell, the live
 * dialog or a new photo first becomes a detection, which someone may correct and must confirm
 * before the caller gets it and the check starts. A photo that the caller already holds skips that
 * confirmation.
 */
import { Camera, ImageUp, ScanLine } from 'lucide-react'
import { useState } from 'react'
import { nothingRead } from '@/lib/device/barcode/read'
import { reportRead } from '@/lib/device/barcode/scannerState'
import { chooseImages } from '@/lib/device/chooseImages'
import { useBarcodeScanner } from '@/lib/device/useBarcodeScanner'
import { CodeButton, CodeLine } from '@/shell/codes/CodeLine'
import { ScanDialog } from '@/shell/codes/ScanDialog'
import { ScannerNotice } from '@/shell/codes/ScannerNotice'
import { detectionOf, type ScanDetection, sendFeedback } from '@/shell/codes/serials/detection'
import { PhotoTips } from '@/shell/codes/serials/PhotoTips'
import { readPickedPhoto } from '@/shell/codes/serials/readPickedPhoto'
import { ScanConfirmation } from '@/shell/codes/serials/ScanConfirmation'
import { VerdictBanner, VerdictMark, verdictEdge } from '@/shell/codes/serials/SerialVerdict'
import { normaliseSerial, type SerialValidation } from '@/shell/codes/serials/serial'
import { useSerialCheck } from '@/shell/codes/serials/useSerialCheck'
import { Alert } from '@/ui/Alert'

export type SeriesInputProps = {
  value?: string
  /**
   * Gets typed text untouched, but a serial that was read in its normalised form.
   */
  onChange: (serial: string) => void
  onValidationChange?: (verdict: SerialValidation | null) => void
  /** Receives the photo on which a confirmed serial was read. */
  onPhotoCapture?: (photo: File) => void
  onModeloDetected?: (model: string) => void
  /** A photo of this device that the caller holds already: a file or its address. */
  foto?: File | string | null
  disabled?: boolean
  placeholder?: string
  /** The merchant to check against. Null switches checking off. */
  codigoComercio?: string | null
  /**
   * While this is set it stands as the verdict, and neither typing nor reading asks the server.
   */
  preloadedValidation?: SerialValidation | null
}

/** The serial of one terminal: typed, or read by the camera and confirmed, and checked against its merchant. */
export function SeriesInput({
  value = '',
  onChange,
  onValidationChange,
  onPhotoCapture,
  onModeloDetected,
  foto,
  disabled = false,
  placeholder = 'Serie del equipo',
  codigoComercio = null,
  preloadedValidation = null,
}: SeriesInputProps) {
  // What the field shows lives here, so typing shows even if the caller doesn't hand the new value
  // back.
  const [text, setText] = useState(value)
  const [lastValue, setLastValue] = useState(value)
  const [detection, setDetection] = useState<ScanDetection | null>(null)
  const [confirmation, setConfirmation] = useState('')
  const [liveView, setLiveView] = useState(false)
  const [tips, setTips] = useState(false)
  const [readingPhoto, setReadingPhoto] = useState(false)
  const [message, setMessage] = useState<string | null>(null)
  const scanner = useBarcodeScanner()
  const serial = useSerialCheck({
    start: value,
    merchant: codigoComercio,
    given: preloadedValidation,
    onVerdict: onValidationChange,
  })

  // A value changed from outside replaces the text during render, before the old one can be
  // painted. Comparing with lastValue stops this from repeating on every render and overwriting
  // what is typed.
  if (value !== lastValue) {
    setLastValue(value)
    setText(value)
  }

  const type = (typed: string) => {
    setText(typed)
    onChange(typed)
    serial.checkSoon(typed)
  }

  // A finished serial needs no typing pause. The check also cancels one that typing had scheduled.
  const take = (read: string) => {
    setText(read)
    onChange(read)
    void serial.check(read)
  }

  // Shares the parameters of detectionOf, so a read that brings the barcode alone fits as well as
  // one with photo and model. Nothing reaches the caller yet.
  const propose = (...read: Parameters<typeof detectionOf>) => {
    const found = detectionOf(...read)
    setLiveView(false)
    setDetection(found)
    setConfirmation(found.barcode)
  }

  const dropMessages = () => {
    setMessage(null)
    scanner.clearError()
  }

  // Three ways to the same proposal: the shell's scanner, the live dialog where the device isn't
  // mobile, or else a photo from the camera. If no photo comes back, nothing more happens.
  const scan = async () => {
    dropMessages()
    if (scanner.isNativeShell) return void scanner.startShellScanning(propose)
    if (!scanner.isMobile) return setLiveView(true)
    const [photo] = await chooseImages({ camera: true })
    if (photo) await readPhoto(photo)
  }

  const readPhoto = async (photo: File) => {
    setReadingPhoto(true)
    try {
      const read = await readPickedPhoto(photo)
      if (read) reportRead(propose, { ...read, barcode: read.barcode.toUpperCase() }, photo)
      else setMessage(nothingRead('Intenta con mejor luz o más cerca.'))
    } catch {
      setMessage('Error al procesar la imagen.')
    }
    // Reached after a failure too, because the catch swallows it; otherwise the buttons would stay
    // disabled.
    setReadingPhoto(false)
  }

  const takePhoto = () => {
    dropMessages()
    void scanner.scanWithPhoto(propose)
  }

  // Normalises again because the text may have been edited: "ab-12 3" becomes "AB123". Feedback
  // goes out only if the read left a barcode to compare with.
  const confirm = () => {
    const confirmed = normaliseSerial(confirmation)
    take(confirmed)
    if (detection?.foto) onPhotoCapture?.(detection.foto)
    if (detection?.modelo) onModeloDetected?.(detection.modelo)
    if (detection?.barcode) sendFeedback(detection, confirmed)
    setDetection(null)
  }

  // Low or medium confidence brings up the tips first, and so does a missing detection. A
  // detection without a confidence counts as '', which is neither, so the camera opens directly.
  const retake = () => {
    const wasHardToRead = !detection || ['BAJA', 'MEDIA'].includes(detection.confianza ?? '')
    setDetection(null)
    if (wasHardToRead) setTips(true)
    else takePhoto()
  }

  const readHeldPhoto = async () => {
    if (!foto || disabled) return
    dropMessages()
    const address = typeof foto === 'string' ? foto : URL.createObjectURL(foto)
    // This read goes straight into the field and to the check, with neither confirmation nor
    // feedback.
    await scanner.scanExistingPhoto(address, (barcode, _photo, modelo) => {
      take(normaliseSerial(barcode))
      if (modelo) onModeloDetected?.(modelo)
    })
    // Only a URL made here is revoked, and only once the scan that uses it has ended. For a photo
    // given as text, address and foto are equal.
    if (address !== foto) URL.revokeObjectURL(address)
  }

  const isReading = readingPhoto || scanner.isProcessing
  const edge = !disabled && verdictEdge(serial.verdict)
  return (
    <div className="flex flex-col gap-2">
      <CodeLine
        className={edge || undefined}
        mark={<VerdictMark verdict={serial.verdict} checking={serial.checking} />}
        value={text}
        onChange={event => type(event.target.value)}
        placeholder={placeholder}
        aria-label={placeholder}
        disabled={disabled}
      >
        <CodeButton label="Escanear serie" disabled={disabled || isReading} onClick={scan}>
          <ScanLine aria-hidden />
        </CodeButton>
        {scanner.isNativeShell && (
          <CodeButton label="Fotografiar la serie" disabled={disabled || isReading} onClick={takePhoto}>
            <Camera aria-hidden />
          </CodeButton>
        )}
        {foto && (
          <CodeButton
            label="Leer la serie de la foto"
            disabled={disabled || isReading}
            onClick={readHeldPhoto}
          >
            <ImageUp aria-hidden />
          </CodeButton>
        )}
      </CodeLine>
      {text !== '' && <VerdictBanner verdict={serial.verdict} />}
      {readingPhoto && <Alert>Leyendo la foto…</Alert>}
      {message && <Alert tone="warning">{message}</Alert>}
      {!liveView && <ScannerNotice scanner={scanner} />}
      {detection && (
        <ScanConfirmation
          detection={detection}
          text={confirmation}
          onTextChange={setConfirmation}
          onConfirm={confirm}
          onRetake={retake}
        />
      )}
      {liveView && (
        <ScanDialog
          open
          onOpenChange={setLiveView}
          scanner={scanner}
          onDetected={propose}
          title="Escanear serie"
        />
      )}
      <PhotoTips
        open={tips}
        onOpenChange={setTips}
        onContinue={() => {
          setTips(false)
          takePhoto()
        }}
      />
    </div>
  )
}
