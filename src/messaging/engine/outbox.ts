import { useEffect, useSyncExternalStore } from 'react'
import { HeldState } from '@/messaging/engine/heldState'
import { newKey } from '@/offline/connection/writeKeys'
import { currentUser, knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { canGoAgain, unanswered } from '@/offline/queue/judge'
import { nameOf } from '@/offline/queue/writer'
import { keepAtOnce, keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { tellEndedSession } from '@/shell/forms/endedSession'
import { type CallOutcome, judgedCall } from '@/shell/forms/judgedCall'
import { whyNot } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

/** A message that the server doesn't have yet, as far as anybody knows. */
export type Letter = {
  /** Names it in its thread, and tells the server another try from another message. */
  id: string
  url: string
  /** A record goes out as JSON, a list as the fields of a form. */
  body: Record<string, unknown> | [name: string, value: string | File][]
  /** What the thread shows of it. */
  text: string
  files: File[]
  /** Above that: "🔒 Nota interna". */
  label?: string
  /** It can't go back to where messages are written. */
  isFixed?: boolean
  writtenAt: string
  /** The last message that stood there before it. */
  after: number
  /** It may have reached a server that would take a second try for a second message. */
  hasLeft?: boolean
  /** Why it hasn't arrived. `isFinal`: it goes out again only when its writer says so. */
  trouble?: { reason: string; isFinal: boolean }
}

export type NewLetter = Pick<Letter, 'url' | 'body' | 'text' | 'label' | 'isFixed'> &
  Partial<Pick<Letter, 'files' | 'after'>>
export type Delivery = { conversation: string; letter: Letter; outcome: CallOutcome<unknown> }

const NONE: readonly Letter[] = []

/** By conversation, such as `chat 12`. They outlive the page, and a sign-out until their writer is back. */
const letters = keptInput<readonly Letter[]>('por enviar', NONE, { isWaiting: true })

export const lettersTo = letters.read
export const useLetters = (conversation: string) => useKeptInput(letters, conversation)

function change(conversation: string, edit: (all: readonly Letter[]) => readonly Letter[]): void {
  const next = edit(letters.read(conversation))
  letters.change(conversation, next.length > 0 ? next : NONE)
}

const changeOne = (conversation: string, id: string, changes: Partial<Letter>): void =>
  change(conversation, all => all.map(one => (one.id === id ? { ...one, ...changes } : one)))

/** Gives a letter up. */
export const withdraw = (conversation: string, { id }: Letter): void =>
  change(conversation, all => all.filter(one => one.id !== id))

type Listener = (delivery: Delivery) => boolean
const listeners = new Set<Listener>()

/** The open chats hear of each verdict of the server, also on letters of an earlier page, and say whether it was theirs. */
export function whenDelivered(listener: Listener): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/**
 * Sends a message once, however often its answer is lost, the page reloaded or the browser killed. Those of one
 * conversation go out in their order. Empty the composer right after this call: so the device keeps one of both. Gives
 * the letter's id.
 */
export function post(conversation: string, { files = [], after = 0, ...letter }: NewLetter): string {
  const id = newKey()
  const writtenAt = new Date().toISOString()
  change(conversation, all => [...all, { ...letter, files, after, writtenAt, id }])
  void sendLetters(conversation)
  return id
}

export function postAgain(conversation: string, { id }: Letter): void {
  changeOne(conversation, id, { trouble: undefined, hasLeft: undefined })
  void sendLetters(conversation)
}

const underWay = new Set<string>()

/** Stops at the first that got no answer: those after it would overtake it. */
async function sendLetters(conversation: string): Promise<void> {
  const writer = nameOf(currentUser())
  const line = `${writer} ${conversation}`
  if (underWay.has(line)) return
  underWay.add(line)
  // Whatever happens to the page from now on, it is known to be on its way.
  await keepAtOnce()
  const isWriters = () => nameOf(currentUser()) === writer
  const next = () => letters.read(conversation).find(({ trouble }) => !trouble?.isFinal)
  for (let letter = next(); letter && isWriters(); letter = next()) {
    if (!navigator.onLine) break
    const outcome = letter.hasLeft ? unanswered() : await deliverOnce(conversation, letter)
    if (!isWriters() || !settle({ conversation, letter, outcome })) break
  }
  underWay.delete(line)
}

/** Also when the page is closed before the answer comes. */
async function deliverOnce(conversation: string, letter: Letter): Promise<CallOutcome<unknown>> {
  if (knowsRepeatedWrites()) return deliver(letter)
  changeOne(conversation, letter.id, { hasLeft: true })
  await keepAtOnce()
  return deliver(letter)
}

/** Photos out of a basement take their time. */
const patienceFor = ({ files }: Letter) => (files.length > 0 ? 300_000 : 30_000)

async function deliver(letter: Letter): Promise<CallOutcome<unknown>> {
  const { id, url, body, files } = letter
  const outcome = await judgedCall('POST', url, {
    body: Array.isArray(body) ? formOf(body) : { ...body },
    timeout: patienceFor(letter),
    headers: { 'Idempotency-Key': id },
    onUploadProgress: files.length > 0 ? share => shares.set(all => new Map(all).set(id, share)) : undefined,
  })
  shares.set(all => (all.has(id) ? new Map([...all].filter(([other]) => other !== id)) : all))
  return outcome
}

function formOf(fields: Extract<Letter['body'], unknown[]>): FormData {
  const form = new FormData()
  for (const [name, value] of fields) form.append(name, value)
  return form
}

const tellOf = (delivery: Delivery): boolean =>
  [...listeners].map(listener => listener(delivery)).some(Boolean)

/** Whether the next one may follow. */
function settle(delivery: Delivery): boolean {
  const { conversation, letter, outcome } = delivery
  if (outcome.kind === 'unanswered' && !canGoAgain(outcome)) {
    const reason = `${whyNot(outcome)} Revisa si llegó antes de enviarlo otra vez.`
    changeOne(conversation, letter.id, { trouble: { reason, isFinal: true } })
    if (!tellOf(delivery)) toast.warning('Un mensaje quedó sin respuesta', { description: reason })
    return true
  }
  if (outcome.kind === 'unanswered' || outcome.kind === 'signedOut') {
    const trouble = { reason: whyNot(outcome), isFinal: false }
    changeOne(conversation, letter.id, { trouble, hasLeft: undefined })
    // The next sign-in sends it; until then every try would end the same way.
    if (outcome.kind === 'signedOut') tellEndedSession(true)
    else tryLater()
    return false
  }
  if (outcome.kind === 'refused') {
    changeOne(conversation, letter.id, { trouble: { reason: whyNot(outcome), isFinal: true } })
    // Whoever has gone on to another page hears of it there.
    if (!tellOf(delivery)) toast.error('Un mensaje no se envió', { description: whyNot(outcome) })
    return true
  }
  pause = FIRST_PAUSE
  tellOf(delivery)
  const { mensaje } = (outcome.data ?? {}) as { mensaje?: { id?: unknown } }
  const last = Number(mensaje?.id) || 0
  change(conversation, all =>
    all.flatMap(one => (one.id === letter.id ? [] : { ...one, after: Math.max(one.after, last) })),
  )
  return true
}

const FIRST_PAUSE = 3000
const LONGEST_PAUSE = 60_000
let pause = FIRST_PAUSE
let timer: ReturnType<typeof setTimeout> | undefined

function tryLater(): void {
  clearTimeout(timer)
  timer = setTimeout(sendWaitingLetters, pause)
  pause = Math.min(pause * 2, LONGEST_PAUSE)
}

/** After so long nobody knows whether a message still makes sense: its writer decides. */
const STALE = 12 * 3_600_000

/** What earlier pages and lost connections left behind. */
export async function sendWaitingLetters(): Promise<void> {
  for (const conversation of await letters.restoreAll()) {
    for (const { id, writtenAt, trouble } of letters.read(conversation)) {
      if (trouble?.isFinal || Date.now() - Date.parse(writtenAt) < STALE) continue
      changeOne(conversation, id, { trouble: { reason: 'Quedó sin enviar.', isFinal: true } })
    }
    void sendLetters(conversation)
  }
}

let isWatched = false

/** Once for each page: letters go out by themselves from now on, whatever is on screen. */
export function watchLetters(): void {
  void sendWaitingLetters()
  if (isWatched) return
  isWatched = true
  window.addEventListener('online', () => {
    pause = FIRST_PAUSE
    void sendWaitingLetters()
  })
}

/** How much of its files is out, by letter. */
const shares = new HeldState<ReadonlyMap<string, number>>(new Map())

export const useShare = ({ id }: Letter): number | undefined =>
  useSyncExternalStore(shares.subscribe, () => shares.get().get(id))

/** What a thread shows below its messages. One that waits for its writer is done with once it stands among them. */
export function useNotYetIn<Message extends { id: number }>(
  conversation: string,
  messages: readonly Message[],
  letters: readonly Letter[],
  isIt: (message: Message, letter: Letter) => boolean,
): readonly Letter[] {
  const waiting = notYetIn(messages, letters, isIt)
  const arrived = letters.filter(one => one.trouble?.isFinal && !waiting.includes(one))
  useEffect(() => {
    for (const letter of arrived) withdraw(conversation, letter)
  })
  return waiting
}

/** Without those that the thread shows already: their news can be here before their answer. */
export function notYetIn<Message extends { id: number }>(
  messages: readonly Message[],
  waiting: readonly Letter[],
  isIt: (message: Message, letter: Letter) => boolean,
): readonly Letter[] {
  const found = new Set<number>()
  return waiting.filter(letter => {
    const message = messages.findLast(one => one.id > letter.after && !found.has(one.id) && isIt(one, letter))
    if (message) found.add(message.id)
    return !message
  })
}
