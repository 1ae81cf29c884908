/*
 * Shows notes above a field for the next one, whose text lives in the caller's `drafts` under
 * `draftKey` and not in this component. The field's submit and the button both go through `add`,
 * which hands the trimmed text to `send` and then either shows an error or empties the draft and
 * passes the reply to `onSent`. The list isn't touched here: a new note shows once the caller
 * gives new `notes`.
 */
import { Plus } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { type KeptInput, useKeptInput } from '@/offline/typed/keptInput'
import type { CallOutcome } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { firstComplaint } from '@/shell/forms/write'
import { NoteInput } from '@/shell/notes/NoteInput'
import { NoteList, type ShownNote } from '@/shell/notes/NoteList'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Loading } from '@/ui/Loading'

type NotesTabProps<Reply> = {
  notes: ShownNote[]
  newest: 'first' | 'last'
  /** Where they are kept. */
  place: string
  placeholder: string
  maxLength: number
  drafts: KeptInput<string>
  draftKey: string
  send: (text: string) => Promise<CallOutcome<Reply>>
  onSent: (reply: Reply) => void
  /** Where the server gives no reason. */
  failed: string
}

/** Notes and the field for the next one, which is empty again once the server has it. */
export function NotesTab<Reply>({ notes, newest, place, drafts, draftKey, ...rest }: NotesTabProps<Reply>) {
  const { placeholder, maxLength, send, onSent, failed } = rest
  const text = useKeptInput(drafts, draftKey)
  const [error, setError] = useState<ReactNode>()
  const { busy, run } = useBusy<void>()

  const add = () => {
    // The field's submit doesn't pass through the button's `disabled`, so the same two conditions
    // are tested here: nothing is sent twice at once, and nothing blank.
    if (busy || !text.trim()) return
    void run(async () => {
      setError(undefined)
      const outcome = await send(text.trim())
      // Whatever was not recorded leaves the draft as it is, so the note can be sent again. A
      // refusal without a complaint to show falls back to `failed`, like the other outcomes.
      if (outcome.kind !== 'recorded')
        return setError((outcome.kind === 'refused' && firstComplaint(outcome.errors)) || failed)
      // `text` is from the render that started the call. A draft that has changed under this key
      // since then is kept.
      if (drafts.read(draftKey) === text) drafts.change(draftKey, '')
      onSent(outcome.data)
    })
  }
  return (
    <div className="flex flex-col gap-2">
      <NoteList
        notes={notes}
        newest={newest}
        className="max-h-64"
        empty={
          <div className="py-3 text-center">
            <p className="font-medium">Sin notas aún</p>
            <p className="text-muted-foreground text-xs">{place}</p>
          </div>
        }
      />
      {error && <Alert tone="error">{error}</Alert>}
      <div className="flex items-start gap-2">
        <NoteInput
          value={text}
          onChange={value => drafts.change(draftKey, value)}
          onSubmit={add}
          disabled={busy}
          maxLength={maxLength}
          placeholder={placeholder}
          className="min-w-0 flex-1"
        />
        <Button
          size="icon"
          aria-label="Agregar nota"
          title="Agregar nota"
          disabled={busy || !text.trim()}
          onClick={add}
        >
          {busy ? <Loading size="sm" /> : <Plus />}
        </Button>
      </div>
    </div>
  )
}
