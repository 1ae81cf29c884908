/*
 * Draws a message that still waits in the outbox, with its files, words and time of writing. While
 * nothing is wrong it shows how the upload goes; once the letter has trouble it shows the reason
 * and offers to discard, edit or retry. It changes nothing itself: the buttons call the outbox
 * with the conversation's line and the letter.
 */
import { Clock, FileText } from 'lucide-react'
import { formatTime } from '@/lib/format'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { type Letter, postAgain, useShare, withdraw } from '@/messaging/engine/outbox'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { Button } from '@/ui/Button'

type LetterBubbleProps = {
  /** Its conversation, by the name under which it waits. */
  line: string
  letter: Letter
  /** Puts its words back to where messages are written. */
  onEdit?: (letter: Letter) => void
}

/** A message that the server doesn't have yet, in its place in the thread. */
export function LetterBubble({ line, letter, onEdit }: LetterBubbleProps) {
  const { text, files, label, writtenAt, trouble, isFixed } = letter
  // Hands the letter over before taking it out of the outbox, so its words are already back with
  // the writer when it disappears here.
  const edit = () => {
    onEdit?.(letter)
    withdraw(line, letter)
  }
  // Editing is offered only when the trouble is final, the letter isn't fixed and there is
  // somewhere to put the words. Discarding and retrying are there for any trouble.
  return (
    <article aria-label="Por enviar" className="flex flex-col items-end px-4 py-[3px] max-phone:px-3">
      <div className="min-w-0 max-w-[min(75%,36rem)] rounded-lg rounded-tr-xs border border-primary/30 border-dashed bg-card px-3 py-1.5 text-muted-foreground max-phone:max-w-[88%]">
        {label && <p className="text-2xs">{label}</p>}
        {files.map(file => (
          <WaitingFile key={`${file.name} ${file.lastModified}`} file={file} />
        ))}
        {text && <p className="wrap-anywhere whitespace-pre-line">{text}</p>}
        <p className="-mb-0.5 flex items-center justify-end gap-1 text-2xs tabular-nums">
          {!trouble && <Progress letter={letter} />}
          <time dateTime={writtenAt}>{formatTime(writtenAt, '')}</time>
          <Clock className="size-3.5" role="img" aria-label="Por enviar" />
        </p>
      </div>
      {trouble && (
        <div className="mt-0.5 flex flex-wrap items-center justify-end gap-1 text-xs">
          <p role="status" className="text-error-ink">
            {trouble.reason}
          </p>
          <Button variant="ghost" size="small" onClick={() => withdraw(line, letter)}>
            Descartar
          </Button>
          {onEdit && trouble.isFinal && !isFixed && (
            <Button variant="ghost" size="small" onClick={edit}>
              Editar
            </Button>
          )}
          <Button variant="outline" size="small" onClick={() => postAgain(line, letter)}>
            Reintentar
          </Button>
        </div>
      )}
    </article>
  )
}

function WaitingFile({ file }: { file: File }) {
  // Only images get an object URL. Other files pass null, and as long as there is no URL the file
  // shows as an icon with its name.
  const picture = useObjectUrl(file.type.startsWith('image/') ? file : null)
  if (picture) return <img src={picture} alt={file.name} className="my-1 max-h-48 rounded-md opacity-70" />
  return (
    <p className="flex items-center gap-1.5">
      <FileText className="size-4 shrink-0" aria-hidden /> <span className="truncate">{file.name}</span>
    </p>
  )
}

function Progress({ letter }: { letter: Letter }) {
  const share = useShare(letter)
  const { isOnline } = useNetworkInfo()
  // Being offline comes before any share, so a half-finished upload shows the waiting text and not
  // a percentage that stands still.
  if (!isOnline) return 'Saldrá cuando vuelva la conexión'
  // A share of 0.456 reads "Subiendo... 46%". Nothing is shown before a share is known or once it
  // reaches 1.
  return share !== undefined && share < 1 ? `Subiendo... ${Math.round(share * 100)}%` : null
}
