/*
 * Mounts one bench page with the components for files, imports or voice notes, chosen by the show
 * parameter of the address. The components are the ones from the shell; the benches around them
 * hold plain local state and print it, so that a test can read the result from the page. Nothing
 * here answers the requests for uploads and imports: they go to whatever serves those paths, such
 * as a test's route.
 */
import '@/ui/theme.css'
import { type ComponentType, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { Toaster } from 'sonner'
import { useVoiceRecorder } from '@/lib/device/useVoiceRecorder'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { FileCard } from '@/shell/files/FileCard'
import { FilesField } from '@/shell/files/FilesField'
import { Gallery } from '@/shell/files/Gallery'
import { PhotoField } from '@/shell/files/PhotoField'
import { UploadField } from '@/shell/files/UploadField'
import { uploadTo } from '@/shell/files/useUploads'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import { inOneCall } from '@/shell/imports/inOneCall'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

/**
 * Photo, chosen files and sent documents live in separate states. The photo's name and type are
 * printed in an output element, whose implicit role is status; that is how a test finds them.
 */
function FilesBench() {
  const [photo, setPhoto] = useState<File | null>(null)
  const [files, setFiles] = useState<File[]>([])
  // A finished upload adds the name from the server's answer, not that of the local file. The
  // updater form keeps every name when several uploads finish before the next render.
  const [documents, setDocuments] = useState<string[]>(['Contrato de servicio.pdf'])
  return (
    <>
      <Card title="Equipo" className="flex flex-col gap-4">
        <PhotoField label="Foto del equipo" value={photo} onChange={setPhoto} maxMB={10} required />
        <output>{photo && `${photo.name} ${photo.type}`}</output>
        <FilesField
          label="Respaldos"
          files={files}
          onChange={setFiles}
          accept=".pdf,image/*"
          maxMB={5}
          most={3}
        />
      </Card>
      <Card title="Documentos" className="flex flex-col gap-4">
        <UploadField
          label="Agregar documentos"
          send={uploadTo<{ nombre: string }>('/documentos')}
          onSent={({ nombre }) => setDocuments(all => [...all, nombre])}
        />
        {documents.map(name => (
          <FileCard key={name} name={name} stored={name} size="240 KB" note="Ana Soto, hace 2 días" />
        ))}
      </Card>
      <Card title="Fotos de la visita">
        <Gallery
          photos={['/images/banner-dashboard.png', '/images/icons/icon-512x512.png', '/no-existe.png']}
        />
      </Card>
    </>
  )
}

/**
 * The reply as the server sends it: a number of accepted rows, but a list of refused ones, each
 * with its row, reason and original data.
 */
type SeriesReply = { exitosos: number; errores: { fila: number; error: string; datos: object }[] }

/**
 * Turns the reply into what the panel shows. With exitosos 1 and one error for row 3, counts
 * becomes 1 and 1, and refused holds one entry with row 3. The keys of counts have to match those
 * given to ImportPanel below. Being created outside the component, the job stays the same object
 * across renders.
 */
const importSeries = inOneCall<SeriesReply>('/series/importar', ({ exitosos, errores }) => ({
  counts: { exitosos, errores: errores.length },
  refused: errores.map(({ fila, error, datos }) => ({ row: fila, reason: error, data: { ...datos } })),
}))

/**
 * The names in columns must be in the heading of the chosen file: one with "Serie;Comuna" is
 * reported as lacking Código Comercio.
 */
function ImportBench() {
  return (
    <Card title="Importar series">
      <ImportPanel
        kind="series"
        job={importSeries}
        columns={['Serie', 'Código Comercio']}
        counts={{ exitosos: ['importadas', 'success'], errores: ['rechazadas', 'error'] }}
        example={{
          name: 'series_ejemplo',
          heading: ['Serie', 'Código Comercio'],
          rows: [['SN-4471', '10023']],
        }}
      />
    </Card>
  )
}

/**
 * Prints the recorder's state on one line and hands its controls straight to the buttons. Until
 * there is a note the name is left empty; afterwards the player gets an object URL for it.
 */
function VoiceBench() {
  const { state, seconds, note, start, pause, resume, stop, discard } = useVoiceRecorder()
  return (
    <Card title="Nota de voz" className="flex flex-wrap items-center gap-2">
      <output>{`${state} ${seconds} s ${note?.name ?? ''}`}</output>
      <Button onClick={start}>Grabar</Button>
      <Button onClick={pause}>Pausar</Button>
      <Button onClick={resume}>Seguir</Button>
      <Button onClick={stop}>Detener</Button>
      <Button onClick={discard}>Descartar</Button>
      {/* biome-ignore lint/a11y/useMediaCaption: nobody writes captions for a voice note */}
      <audio controls src={useObjectUrl(note)} />
    </Card>
  )
}

/**
 * The keys are the values that show accepts.
 */
const BENCHES: Record<string, ComponentType> = { files: FilesBench, import: ImportBench, voice: VoiceBench }

/** Pieces for files on a page of their own: an example of each, and what the browser tests use. */
const asked = new URLSearchParams(location.search)
// The mere presence of the parameter counts, so "?dark" is enough without a value.
document.documentElement.classList.toggle('dark', asked.has('dark'))
/**
 * A missing or unknown name falls back to a component that returns the text "files, import,
 * voice", so the bare page tells what can be asked for.
 */
const Bench = BENCHES[asked.get('show') ?? ''] ?? (() => Object.keys(BENCHES).join(', '))
createRoot(document.getElementById('app')!).render(
  <main className="mx-auto flex max-w-2xl flex-col gap-4 p-4">
    <Bench />
    <Toaster position="bottom-right" richColors closeButton />
  </main>,
)
