/*
 * Shows one document over the whole window, with its name, a download link and a close button. A
 * file from this site's own origin goes to `OwnFile`, which fetches it and shows the contents
 * under a type chosen here; a file from elsewhere is framed by its address, without a referrer.
 * `new URL` throws on a relative address, so `source` must be absolute.
 */
import { Dialog } from '@base-ui/react/dialog'
import { Download, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button, buttonClass } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'

type DocumentViewerProps = { source: string; name: string; mime: string; onClose: () => void }

/** A document over the whole window. */
export function DocumentViewer({ source, name, mime, onClose }: DocumentViewerProps) {
  // Either sign is enough: 'notas.TXT' without a MIME type is text, and so is any 'text/' type.
  // `OwnFile` takes the rest for a PDF.
  const isText = /\.txt$/i.test(name) || mime.startsWith('text/')
  return (
    <Dialog.Root open onOpenChange={open => !open && onClose()}>
      <Dialog.Portal>
        <Dialog.Backdrop className="backdrop z-50" />
        <Dialog.Popup className="fixed inset-0 z-50 flex flex-col bg-card pt-(--inset-top) outline-none phone:inset-4 phone:rounded-lg phone:shadow-float">
          <header className="flex items-center gap-2 border-border border-b px-4 py-2">
            <Dialog.Title className="min-w-0 flex-1 truncate font-semibold">{name}</Dialog.Title>
            <a
              href={source}
              download={name}
              aria-label="Descargar"
              className={buttonClass({ variant: 'ghost', size: 'icon' })}
            >
              <Download />
            </a>
            <Dialog.Close aria-label="Cerrar" className={buttonClass({ variant: 'ghost', size: 'icon' })}>
              <X />
            </Dialog.Close>
          </header>
          {new URL(source).origin === location.origin ? (
            <OwnFile source={source} name={name} isText={isText} />
          ) : (
            <iframe src={source} title={name} referrerPolicy="no-referrer" className="min-h-0 flex-1" />
          )}
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  )
}

/**
 * Either the text itself or the address of a blob. It hides the browser's global `File` within
 * this module.
 */
type File = { text: string } | { address: string }

/**
 * A customer names his file as he likes. Opened by its address, a web page called `boleta.pdf` would act with the agent's
 * session; so its contents are shown as a PDF or as plain text, whatever they are.
 */
function OwnFile({ source, name, isText }: { source: string; name: string; isText: boolean }) {
  // Null means still loading.
  const [file, setFile] = useState<File | 'failed' | null>(null)
  // Its value is never shown; a change merely makes the effect run again.
  const [tries, setTries] = useState(0)
  useEffect(() => {
    const asking = new AbortController()
    let address: string | undefined
    const load = async () => {
      const reply = await fetch(source, { signal: asking.signal })
      // `fetch` resolves for a 404 or a 500 too, so without this an error page would be shown as
      // the document.
      if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
      if (isText) return setFile({ text: await reply.text() })
      const contents = await reply.arrayBuffer()
      // The cleanup may have run while the contents arrived. A blob address made after that would
      // never be revoked.
      if (asking.signal.aborted) return
      // The type is set here and not taken from the reply, so the frame reads the bytes as a PDF
      // whatever the server called them.
      address = URL.createObjectURL(new Blob([contents], { type: 'application/pdf' }))
      setFile({ address })
    }
    // An abort also rejects, but it comes from closing or reloading and is no failure to report.
    load().catch(() => asking.signal.aborted || setFile('failed'))
    // Runs on closing and before each new load: it stops a request under way and frees the blob,
    // which would otherwise stay in memory.
    return () => {
      asking.abort()
      if (address) URL.revokeObjectURL(address)
    }
  }, [source, isText, tries])

  if (file === null) return <Loading />
  if (file === 'failed') {
    const again = () => {
      // Back to null first, so the loading sign replaces the error while the next try runs.
      setFile(null)
      setTries(count => count + 1)
    }
    return (
      <EmptyState
        title="No pudimos cargar el documento"
        action={
          <Button variant="outline" onClick={again}>
            Reintentar
          </Button>
        }
      />
    )
  }
  if ('text' in file)
    return (
      <pre className="wrap-anywhere min-h-0 flex-1 overflow-auto whitespace-pre-wrap p-4">{file.text}</pre>
    )
  return <iframe src={file.address} title={name} className="min-h-0 flex-1" />
}
