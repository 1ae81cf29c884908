/*
 * Lists the kept voice notes of one conversation above their two ways out, discarding and trying
 * again. The notes come from a kept input shared with the code that sends them, so a change there
 * redraws the list.
 */
import { Mic } from 'lucide-react'
import { useKeptInput } from '@/messaging/engine/composer/keptInput'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { draftKey } from '@/messaging/officialInbox/composer/drafts'
import { clockOf, discard, tryAgain, unsentNotes } from '@/messaging/officialInbox/composer/voice/unsentNotes'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { Button } from '@/ui/Button'

/** Voice notes on their way, and those that didn't get through. */
export function UnsentNotes({ conversation }: { conversation: InboxConversation }) {
  const store = useInboxStore()
  // The key joins user and conversation, so the list follows both.
  const notes = useKeptInput(unsentNotes, draftKey(store.options.userId, conversation))
  // With no notes this draws nothing. A note that is being sent shows its status without buttons,
  // so it can't be discarded or sent a second time from here meanwhile.
  return notes.map(note => (
    <div key={note.file.name} className="flex min-h-control basis-full flex-wrap items-center gap-2 px-1">
      <Mic className="size-4 text-muted-foreground" aria-hidden />
      <span className="flex-1" role="status">
        Nota de voz <span className="tabular-nums">{clockOf(note.seconds)}</span>
        {note.isSending ? ': enviando...' : ': sin enviar'}
      </span>
      {!note.isSending && (
        <>
          <Button variant="ghost" onClick={() => discard(store, conversation, note)}>
            Descartar
          </Button>
          <Button variant="outline" onClick={() => void tryAgain(store, conversation, note)}>
            Reintentar
          </Button>
        </>
      )}
    </div>
  ))
}
