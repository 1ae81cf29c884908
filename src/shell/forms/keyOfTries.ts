import type { RequestPayload } from '@inertiajs/core'
import { readStored, session, writeStored } from '@/lib/storage'
import { contentOf, digestOf, newKey } from '@/offline/connection/writeKeys'
import { currentUser } from '@/offline/queue/currentUser'
import { WRITE_KEY } from '@/offline/queue/mayWait'
import { isSensitive } from '@/offline/queue/sensitive'
import { nameOf } from '@/offline/queue/writer'
import { FILLING, REGISTERED } from '@/shell/forms/registered'

type Write = Parameters<typeof contentOf>[0]

/**
 * What its sender knows of a write: its key, or the filling-in of a form that may outlive the page. `isEdit`: it changes
 * something that exists, so that a corrected try takes the place of the earlier one.
 */
export type KnownBy = { key?: string; filling?: string; isEdit?: boolean }

/** Writes under way, and those of which nobody knows whether the server has them. */
const open = new Map<string, { key: string; method: string; url: string }>()

/** How often a filling-in has got an answer already: what some forms send next is no further try. */
const answered = new Map<string, number>()

type Tries = {
  key: string
  /** For the request: they tell the server a second try from a second write, also where something was corrected between. */
  headers: Record<string, string>
  /** Hears how each try ended. */
  end: (outcome: { kind: string; errors?: object }) => void
}

/** Whether the server has judged a write: otherwise the next try is the same one. */
export const isJudged = ({ kind, errors = {} }: { kind: string; errors?: object }): boolean =>
  kind !== 'unanswered' && !('offline' in errors) && !(REGISTERED.text in errors)

/** By which the server knows the tries of one write. The key stays the same for the same content. */
export function keyOfTries(write: Write, known: KnownBy = {}): Tries {
  const { filling } = known
  const { key, end } = keyOf(write, known)
  const headers = { [WRITE_KEY]: key }
  if (filling && makesRecords(write, known)) {
    const count = answered.get(filling)
    Object.assign(headers, { [FILLING]: count ? `${filling}.${count}` : filling })
  }
  return {
    key,
    headers,
    end: outcome => {
      if (!isJudged(outcome)) return
      if (filling && ['recorded', 'queued'].includes(outcome.kind))
        answered.set(filling, (answered.get(filling) ?? 0) + 1)
      end()
    },
  }
}

/** Without a person there is no frame either that could ask what is meant. */
const makesRecords = ({ method, data }: Write, { isEdit }: KnownBy) =>
  method === 'POST' &&
  !isEdit &&
  !(data instanceof FormData && data.has('_method')) &&
  currentUser().user !== null

const OF_THIS_PAGE = 'page_'

/**
 * The filling of a dialog that keeps nothing on the device, for `useState`. After a reload the same content is taken for the
 * same write, and not by its filling.
 */
export const newFilling = () => OF_THIS_PAGE + newKey()

function keyOf(write: Write, { key, filling }: KnownBy): { key: string; end: () => void } {
  if (key) return { key, end: () => undefined }
  const content = contentOf(write)
  const { method, url } = write
  const isKept = filling !== undefined && !filling.startsWith(OF_THIS_PAGE)
  // A form's filling outlives the page by itself, and whatever is changed twice to the same is the same.
  const mark =
    isKept || method !== 'POST' || isSensitive(url, write.data as RequestPayload)
      ? undefined
      : markOf(content)
  const own =
    open.get(content)?.key ??
    (isKept ? `${filling}_${digestOf(content)}` : ((mark && leftOpen()[mark]?.key) ?? newKey()))
  open.set(content, { key: own, method, url })
  if (mark) leaveOpen({ ...leftOpen(), [mark]: { key: own, at: Date.now() } })
  const end = () => {
    open.delete(content)
    if (mark) {
      const { [mark]: _, ...others } = leftOpen()
      leaveOpen(others)
    }
    // What was asked for before this change isn't done any more: asked for again, it is a change of its own.
    if (method === 'POST') return
    for (const [earlier, other] of open)
      if (other.method === method && other.url === url) open.delete(earlier)
  }
  return { key: own, end }
}

/** What this tab had open before a reload, by a mark that tells nothing of its content. */
type LeftOpen = Record<string, { key: string; at: number }>

const KEY = 'open_writes'
/** Whoever asks for the same after that means another one. */
const SAME_MS = 3_600_000

const markOf = (content: string) => digestOf(`${nameOf(currentUser())} ${content}`)

const leftOpen = (): LeftOpen =>
  Object.fromEntries(
    Object.entries(readStored<LeftOpen>(KEY, session) ?? {}).filter(
      ([, { at }]) => at > Date.now() - SAME_MS,
    ),
  )

const leaveOpen = (writes: LeftOpen): void => void writeStored(KEY, writes, session)
