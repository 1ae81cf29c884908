/*
 * Keeps each recorded voice note in the list of its conversation until the upload succeeds or the
 * note is discarded. A new recording is appended and goes straight into the same sending step that
 * a retry uses; that step marks the note as sending, awaits the upload, then either discards the
 * note or puts it back as not sending. All later changes find the note by its File object, as the
 * note itself is copied at each step.
 */
import { keptInput } from '@/messaging/engine/composer/keptInput'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { draftKey } from '@/messaging/officialInbox/composer/drafts'
import type { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { sendFile } from '@/messaging/officialInbox/state/sendMessage'
import { markUnsavedInput } from '@/offline/queue/unsavedInput'

export type VoiceNote = {
  file: File
  seconds: number
  isSending: boolean
  /** The page may be reloaded again as far as this note is concerned. */
  release: () => void
}

/**
 * Put back when the last note goes, so an emptied list is the same array as the initial one.
 */
const NONE: VoiceNote[] = []

/** What was recorded and isn't with the server yet, by conversation. */
export const unsentNotes = keptInput('voz', NONE)

/**
 * Without `next` the note is dropped; with one it is swapped in place, so the order of the others
 * holds. A file that is no longer listed changes nothing, so a late result can't bring back a
 * discarded note.
 */
const replace = (key: string, file: File, ...next: VoiceNote[]) => {
  const notes = unsentNotes.read(key).flatMap(note => (note.file === file ? next : note))
  unsentNotes.change(key, notes.length > 0 ? notes : NONE)
}

/** Keeps a recording until the server has it. */
export function sendVoiceNote(
  store: InboxStore,
  conversation: InboxConversation,
  file: File,
  seconds: number,
): Promise<void> {
  const key = draftKey(store.options.userId, conversation)
  const note = { file, seconds, isSending: false, release: markUnsavedInput() }
  unsentNotes.change(key, [...unsentNotes.read(key), note])
  return tryAgain(store, conversation, note)
}

export async function tryAgain(
  store: InboxStore,
  conversation: InboxConversation,
  note: VoiceNote,
): Promise<void> {
  const key = draftKey(store.options.userId, conversation)
  replace(key, note.file, { ...note, isSending: true })
  const isSent = await sendFile(store, conversation, 'audio', note.file)
  if (isSent) discard(store, conversation, note)
  else replace(key, note.file, { ...note, isSending: false })
}

export function discard(
  store: InboxStore,
  conversation: InboxConversation,
  { file, release }: VoiceNote,
): void {
  replace(draftKey(store.options.userId, conversation), file)
  release()
}

/** "01:15" */
export const clockOf = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map(part => String(part).padStart(2, '0')).join(':')
