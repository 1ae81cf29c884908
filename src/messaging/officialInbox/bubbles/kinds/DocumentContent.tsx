/*
 * Draws a received or sent file as a card with its icon, name and size, and below it the actions
 * and the caption. The name and the MIME type go to `documentType`, which chooses the look and
 * says whether 'Ver' is offered. That button opens `DocumentViewer` through `show`, so the viewer
 * does not depend on this bubble staying mounted.
 */
import clsx from 'clsx'
import { Download, Eye } from 'lucide-react'
import { useBubbles } from '@/messaging/officialInbox/bubbles/bubblesContext'
import { documentType } from '@/messaging/officialInbox/bubbles/documentType'
import type { ContentProps } from '@/messaging/officialInbox/bubbles/MessageContent'
import { WrittenText } from '@/messaging/officialInbox/bubbles/WrittenText'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { fieldsOf, firstText, textOf } from '@/messaging/thread/body/payload'
import { Button, buttonClass } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

/**
 * Loaded by a dynamic import, so bubbles can be drawn without the viewer's code.
 */
const DocumentViewer = onDemand(() =>
  import('@/messaging/officialInbox/bubbles/kinds/DocumentViewer').then(file => file.DocumentViewer),
)

export function DocumentContent({ message }: ContentProps) {
  const { show } = useBubbles()
  const payload = fieldsOf(message.webhook_payload)
  // The payload's name wins over the record's. This one name also picks the icon, heads the viewer
  // and becomes the name of the download.
  const name = firstText(payload.filename, message.media_filename, 'Documento')
  const caption = firstText(payload.caption, message.contenido)
  // A missing size becomes 0 and an unreadable one NaN. Both fail `size > 0`, so no size is shown;
  // 2048 shows as 2 KB.
  const size = Number(textOf(payload.file_size))
  // Null when the address is not one that may be shown. Then the card stays, without its row of
  // actions.
  const source = mediaSource(message.media_url)
  const mime = textOf(payload.mime_type)
  const { icon: Icon, color, canPreview } = documentType(name, mime)
  // Takes the source as an argument because the check for null happens further down, where the
  // button is drawn.
  const view = (source: string) =>
    show(close => <DocumentViewer source={source} name={name} mime={mime} onClose={close} />)
  // A caption that merely repeats the file's name is left out at the end, or the name would stand
  // there twice.
  return (
    <>
      <div className="my-0.5 rounded-md border border-border bg-card">
        <div className="flex items-center gap-2.5 px-2.5 py-2">
          <Icon className={clsx('size-7 shrink-0', color)} strokeWidth={1.5} aria-hidden />
          <p className="min-w-0 flex-1">
            <span className="block truncate font-medium" title={name}>
              {name}
            </span>
            {size > 0 && (
              <span className="text-muted-foreground text-xs tabular-nums">{Math.round(size / 1024)} KB</span>
            )}
          </p>
        </div>
        {source && (
          <div className="flex border-border border-t *:flex-1">
            {canPreview && (
              <Button variant="ghost" size="small" onClick={() => view(source)}>
                <Eye /> Ver
              </Button>
            )}
            <a href={source} download={name} className={buttonClass({ variant: 'ghost', size: 'small' })}>
              <Download /> Descargar
            </a>
          </div>
        )}
      </div>
      {caption !== name && <WrittenText text={caption} />}
    </>
  )
}
