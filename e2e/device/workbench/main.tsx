/*
 * Renders the scanner, signature, photo and share widgets without the rest of the client, so that
 * browser tests can drive them. The show parameter of the address picks one bench, and without it
 * the whole set appears. Each bench keeps its result in React state and writes it into an output
 * element, as text or data attributes, which is where the tests read it. The form of those outputs
 * is therefore a contract with the specs.
 */
import '@/ui/theme.css'
import { useRef, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { Toaster } from 'sonner'
import { comprimirImagen } from '@/lib/device/comprimirImagen'
import { type OnDetected, useBarcodeScanner } from '@/lib/device/useBarcodeScanner'
import { ScanDialog } from '@/shell/codes/ScanDialog'
import { ScannerNotice } from '@/shell/codes/ScannerNotice'
import { ShareButton } from '@/shell/widgets/ShareButton'
import { SignatureCanvas, type SignatureHandle } from '@/shell/widgets/SignatureCanvas'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

/** The device widgets on a page of their own, for browser tests that no screen covers yet. */
function Workbench() {
  const show = new URLSearchParams(location.search).get('show')
  return (
    <main className="mx-auto max-w-xl space-y-4 p-4">
      {(!show || show === 'scanner') && <ScannerBench />}
      {(!show || show === 'signature') && <SignatureBench />}
      {(!show || show === 'photo') && <PhotoBench />}
      {(!show || show === 'share') && <ShareButton title="Visita 42" text="Comercial Andes" />}
      <Toaster position="bottom-right" richColors closeButton />
    </main>
  )
}

function ScannerBench() {
  // The notice, the buttons, the video element and the dialog share this one scanner, so a reading
  // started by a button shows up in the others.
  const scanner = useBarcodeScanner()
  const [open, setOpen] = useState(false)
  const [read, setRead] = useState('')
  // Serves the live, photo and video readings alike. Empty parts are dropped before joining: a
  // serial alone stays a serial, while a photo gives code, confidence and file name with single
  // spaces between them.
  const keep: OnDetected = (barcode, photo, _modelo, confianza) =>
    setRead([barcode, confianza, photo?.name].filter(Boolean).join(' '))
  return (
    <Card title="Serie del equipo" className="space-y-3">
      <output className="block min-h-6 font-medium tabular-nums">{read}</output>
      <ScannerNotice scanner={scanner} />
      <div className="flex flex-wrap gap-2">
        <Button onClick={() => setOpen(true)}>Escanear</Button>
        <Button variant="outline" onClick={() => scanner.scanWithPhoto(keep)}>
          Leer foto
        </Button>
        <Button variant="outline" onClick={() => scanner.startNativeStreamScanning(keep)}>
          Video
        </Button>
      </div>
      <video
        ref={scanner.nativeVideoRef}
        muted
        playsInline
        className="max-h-40 rounded-md"
        hidden={!scanner.isScanning}
      />
      <ScanDialog scanner={scanner} open={open} onOpenChange={setOpen} onDetected={keep} />
    </Card>
  )
}

/**
 * Shows the signature by two routes: data-saved holds what the pad last reported through onSave,
 * data-sent what its handle returned when the button was pressed. The tests compare the two.
 */
function SignatureBench() {
  const pad = useRef<SignatureHandle>(null)
  const [saved, setSaved] = useState<string | null>(null)
  // Null means that the button hasn't been pressed and becomes an empty attribute; a press on a
  // pad without data gives "sin firma" instead.
  const [sent, setSent] = useState<string | null>(null)
  return (
    <Card title="Firma del cliente" className="space-y-3">
      <SignatureCanvas ref={pad} onSave={setSaved} defaultSignature={SAVED_SIGNATURE} />
      <Button onClick={() => setSent(pad.current?.getSignatureData() ?? 'sin firma')} className="w-full">
        Cerrar visita
      </Button>
      <output
        className="block truncate text-muted-foreground text-xs"
        data-sent={sent ?? ''}
        data-saved={saved ?? ''}
      />
    </Card>
  )
}

/**
 * Encoding is needed because the # of the stroke colour would otherwise begin the URL's fragment
 * and cut the drawing short. The bench above reads this constant when it renders, which is after
 * the module has set it.
 */
const SAVED_SIGNATURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 100"><path d="M20 70C60 0 70 110 110 45s50 50 80 0 60 40 90 5" fill="none" stroke="#111" stroke-width="3"/></svg>',
)}`

function PhotoBench() {
  const [result, setResult] = useState('')
  const compress = async (file?: File) => {
    // Closing the chooser without a choice leaves no file, and the last result stays.
    if (!file) return
    const small = await comprimirImagen(file)
    // The dimensions come from decoding the compressed file itself, so the output describes what
    // would be sent.
    const { width, height } = await createImageBitmap(small)
    // The byte count has to stay last: the photo test splits the text at spaces and takes the
    // final part.
    setResult(`${small.name} ${width}×${height} ${small.size}`)
  }
  return (
    <Card title="Foto">
      <input type="file" aria-label="Foto" onChange={event => void compress(event.target.files?.[0])} />
      <output>{result}</output>
    </Card>
  )
}

createRoot(document.getElementById('app')!).render(<Workbench />)
