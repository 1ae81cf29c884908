/*
 * Chooses the type of a media message, uploads its file and edits the caption or file name that
 * goes with it. The config holds the outcome, while progress, error and the short success notice
 * live in useMediaUpload. A file goes from the hidden input to send, and its reply comes back
 * through onSent into the config. Changing the type or closing the panel aborts the upload under
 * way, so a late reply cannot land on something it was not meant for.
 */
import { CircleCheck, Upload } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { HttpError } from '@/lib/http'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Choices, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { useRunningUpload } from '@/messaging/flowBuilder/panels/parts/uploads'
import { CHANNEL_FILES } from '@/messaging/model/messageKinds'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { uploadTo } from '@/shell/files/useUploads'
import { Button } from '@/ui/Button'
import { ProgressBar } from '@/ui/ProgressBar'
import { appToast } from '@/ui/toast'

/**
 * The first entry is also the fallback for a missing or unknown tipo_media. size and formats are
 * text for the user; the file picker's own filter comes from CHANNEL_FILES, so the two must be
 * kept in step.
 */
const TIPOS_MEDIA = [
  { value: 'image', label: '🖼️ Imagen', hasCaption: true, size: '5 MB', formats: 'JPEG, PNG' },
  { value: 'video', label: '🎬 Video', hasCaption: true, size: '16 MB', formats: 'MP4, 3GP' },
  { value: 'audio', label: '🔊 Audio', hasCaption: false, size: '16 MB', formats: 'AAC, AMR, MP3, M4A, OGG' },
  {
    value: 'document',
    label: '📄 Documento',
    hasCaption: true,
    size: '100 MB',
    formats: 'PDF, DOC, XLS, PPT, TXT',
  },
] as const

type Reply = { url: string; filename?: string }

/** The channel takes these as stickers alone. */
const STICKERS = 'webp'

export default function MensajeMediaConfig(props: ConfiguratorProps) {
  const { config, onChange } = props
  const kind = TIPOS_MEDIA.find(({ value }) => value === config.tipo_media) ?? TIPOS_MEDIA[0]
  // onSent belongs to the render in which send was called, so kind here is the type at that time.
  // It still fits when the reply comes, because switching type stops the upload first. For types
  // other than document the spread of false adds nothing, and no filename is written.
  const upload = useMediaUpload(kind.value, ({ url, filename }) =>
    // A minute may have passed: only what the upload brought is set.
    onChange(now => ({ ...now, url, ...(kind.value === 'document' && { filename }) })),
  )
  const file = useRef<HTMLInputElement>(null)
  const url = mediaSource(config.url)
  return (
    <Panel
      of={props}
      title="🖼️ Mensaje Media"
      help={{ title: '🖼️ Mensaje Media', text: 'Envía una imagen, un video, un audio o un documento.' }}
      target={kind.hasCaption ? 'caption' : undefined}
    >
      <Choices
        label="Tipo de archivo"
        options={TIPOS_MEDIA}
        value={kind.value}
        onChoose={value => {
          // Choosing the current type again must not drop the file already uploaded.
          if (value === kind.value) return
          upload.stop()
          // The file belongs to the old type, so url and filename go in the same update that sets
          // the new one. Other keys stay, the caption among them.
          onChange(({ url: _, filename: __, ...now }) => ({ ...now, tipo_media: value }))
        }}
      />
      <div className="flex flex-col gap-2">
        <input
          ref={file}
          type="file"
          hidden
          aria-label="Archivo"
          accept={CHANNEL_FILES[kind.value].endings
            .filter(ending => ending !== STICKERS)
            .map(ending => `.${ending}`)
            .join(',')}
          onChange={({ target }) => {
            // Closing the picker without a choice may leave no file; chosen is then undefined and
            // nothing is sent.
            const [chosen] = target.files ?? []
            if (chosen) void upload.send(chosen)
            // The same file can be chosen again.
            target.value = ''
          }}
        />
        <Button
          variant="outline"
          disabled={upload.progress !== undefined}
          onClick={() => file.current?.click()}
        >
          <Upload /> {url ? 'Reemplazar archivo' : 'Elegir archivo'}
        </Button>
        <p className="text-muted-foreground text-xs">
          Máximo {kind.size}. Formatos: {kind.formats}
        </p>
        {upload.progress !== undefined && (
          <div className="flex items-center gap-3 text-sm">
            <ProgressBar value={upload.progress} label="Subiendo" />
            {upload.progress}%
          </div>
        )}
        {upload.isDone && (
          <p role="status" className="flex items-center gap-1.5 text-sm text-success-ink">
            <CircleCheck className="size-4" aria-hidden /> Archivo subido
          </p>
        )}
        {upload.error && (
          <p role="alert" className="text-error-ink text-sm">
            {upload.error}
          </p>
        )}
        {url &&
          (kind.value === 'image' ? (
            <img src={url} alt="Archivo del mensaje" className="max-h-48 rounded-md object-contain" />
          ) : (
            <a href={url} target="_blank" rel="noreferrer" className="truncate text-primary-ink text-sm">
              {textOf(config.filename) || 'Abrir archivo'}
            </a>
          ))}
      </div>
      {kind.hasCaption && <TextKey name="caption" label="Texto (opcional)" rows={3} max={1024} inserts />}
      {kind.value === 'document' && <TextKey name="filename" label="Nombre del archivo" />}
    </Panel>
  )
}

/** One upload at a time. It ends with the panel: its answer would land in another step. */
function useMediaUpload(tipo: string, onSent: (reply: Reply) => void) {
  // Undefined means no upload is running, while 0 is one that has just begun. Tests must compare
  // with undefined, since a plain truth test would miss the start.
  const [progress, setProgress] = useState<number>()
  const [error, setError] = useState('')
  const [isDone, setDone] = useState(false)
  // A ref, so that the unmount cleanup, created on the first render, sees the controller of the
  // latest upload. It is emptied when an upload ends, which tells a running one from a finished
  // one.
  const running = useRef<AbortController>(undefined)
  useRunningUpload(progress !== undefined)
  useEffect(
    () => () => {
      // Without this check, closing the panel after a finished upload would warn that it had been
      // stopped.
      if (!running.current) return
      running.current.abort()
      appToast.warning('La subida se detuvo', 'El archivo no quedó en el mensaje: vuelve a elegirlo.')
    },
    [],
  )
  // The success notice goes away after three seconds. A new upload sets isDone to false, which
  // clears the old timer, so it cannot cut short the notice of the next file.
  useEffect(() => {
    if (!isDone) return
    const timer = setTimeout(() => setDone(false), 3000)
    return () => clearTimeout(timer)
  }, [isDone])

  // It does not end an earlier upload by itself; the button is disabled while progress is set, and
  // that keeps uploads to one at a time.
  const send = async (file: File) => {
    const controller = new AbortController()
    running.current = controller
    setProgress(0)
    setError('')
    setDone(false)
    const url = route('whatsapp.flujos.upload-media')
    // Success and failure are both turned into a value, so the await does not throw and the check
    // for an abort below covers the two of them.
    const outcome = await uploadTo<Reply>(url, 'file', { tipo })(file, {
      signal: controller.signal,
      // The share is a fraction: 0.426 shows as 43%.
      onUploadProgress: share => setProgress(Math.round(share * 100)),
    }).then(
      reply => ({ reply }),
      (failure: unknown) => ({ failure }),
    )
    // This must come before the ref and the state are touched. After stop a new upload may already
    // be running, and the late end of the old one would otherwise clear its controller and
    // progress, or report the abort as an error.
    if (controller.signal.aborted) return
    running.current = undefined
    setProgress(undefined)
    if ('reply' in outcome) {
      onSent(outcome.reply)
      setDone(true)
    } else setError(reasonOf(outcome.failure))
  }
  // Resets the state here because send returns early once its signal is aborted and leaves it
  // alone. With nothing running the abort is skipped, and any old error is still cleared.
  const stop = () => {
    running.current?.abort()
    running.current = undefined
    setProgress(undefined)
    setError('')
  }
  return { progress, error, isDone, send, stop }
}

/**
 * An HttpError with a message of its own is shown as it stands. One that begins with "HTTP ", such
 * as "HTTP 500", tells the user little and gives way to the general text, as do failures of other
 * kinds.
 */
const reasonOf = (failure: unknown) =>
  failure instanceof HttpError && !failure.message.startsWith('HTTP ')
    ? failure.message
    : 'Error al subir el archivo'

registerConfigurator('mensaje_media', MensajeMediaConfig)
