import type { Errors } from '@inertiajs/core'
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { isConfidential } from '@/offline/queue/confidential'
import { currentVisit } from '@/offline/queue/place'
import { onQueueChange, readQueue, remove } from '@/offline/queue/requestQueue'
import { isSecretName, isSignInAddress } from '@/offline/queue/sensitive'
import { keepAtOnce } from '@/offline/typed/keptInput'
import { formKey, isOlderForm } from '@/offline/typed/keptNames'
import { type Owner, present } from '@/offline/typed/onDevice'
import { sameFields } from '@/shell/forms/edits'
import type { CallOutcome } from '@/shell/forms/judgedCall'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { arriving, type Filled, forms, type KeptForm } from '@/shell/forms/keptForms'
import { firstComplaint } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

export type FoundForm = Filled<object> & {
  typedAt: number
  /** Its person is back where it was typed, as after a reload. */
  isSameVisit: boolean
  /** What the server said against it, after it had waited for the connection. */
  errors?: Errors
}

/** `isShown`: the form still holds what waits. Otherwise an earlier one has sent it. */
export type Waiting = {
  id: string
  isShown: boolean
  /** Empties the form for the next entry. */
  next?: () => void
}

type Options = {
  changed: boolean
  /** The record that the form is about, where its page has several. */
  of?: string | number
  /** A dialog's form begins when it opens. */
  isShown: boolean
  onFound: (found: FoundForm) => void
}

/** Of two forms alike, as in the rows of a list, one is kept: nobody could tell the other's words from its own. */
const standing = new Set<string>()
/** What is on its way doesn't stand in the form of the page that answers. */
const underWay = new Map<string, Promise<void>>()

const written = new WeakSet<Blob>()

/** A photo isn't left to the moment in which a page is closed: that is too short for it. */
function hasNewFile(fields: object): boolean {
  const files = Object.values(fields).flat()
  const fresh = files.filter((value): value is Blob => value instanceof Blob && !written.has(value))
  for (const file of fresh) written.add(file)
  return fresh.length > 0
}

/** Keeps what a form holds on the device until it was sent, and hands over what an earlier page left. */
export function useKeptForm<Fields extends object>(
  { filling, fields, base }: Filled<Fields>,
  { changed, of, isShown, onFound }: Options,
) {
  const names = Object.keys(fields).filter(name => !isSecretName(name))
  const place = isShown ? formKey(location.pathname, of ?? '', names) : undefined
  /** `refused`: the request that the server didn't take, and that is corrected here. */
  const own = useRef<{ place: string; owner: Owner; visit?: string; refused?: string }>(undefined)
  const looking = useRef<Promise<void>>(undefined)
  const [waiting, setWaiting] = useState<Waiting>()
  const [corrected, setCorrected] = useState<string>()
  const takeUp = (refused: string | undefined) => {
    if (own.current) own.current.refused = refused
    setCorrected(refused)
  }

  const handOver = useEffectEvent((kept: KeptForm, errors?: Errors) => {
    if (!own.current) return
    takeUp(kept.sentAs)
    arriving.add(own.current.place)
    const isSameVisit = kept.visit !== undefined && kept.visit === own.current.visit
    onFound({ ...kept, isSameVisit, errors })
  })
  useLayoutEffect(() => {
    if (!place || standing.has(place) || isSignInAddress(location.href)) return
    standing.add(place)
    own.current = { place, owner: present(), visit: currentVisit() }
    let left = false
    const known = forms.read(place)
    // On the way back it stands there at once.
    if (known && !known.sentAs && !underWay.has(place)) handOver(known)
    else
      looking.current = earlier(place).then(({ kept, errors, waiting }) => {
        if (left) return
        if (kept) handOver(kept, errors)
        setWaiting(waiting)
      })
    return () => {
      left = true
      standing.delete(place)
      own.current = undefined
      void keepAtOnce()
    }
  }, [place])

  /** Refused while its page is open: it is put right here, unless something new is being written. */
  const takeBack = useEffectEvent(({ kept, errors = {}, isUnknown }: Earlier) => {
    if (!kept || changed || kept.sentAs !== waiting?.id) return
    handOver(kept, errors)
    setWaiting(undefined)
    const description = firstComplaint(errors)
    const title = isUnknown ? 'Sin respuesta del servidor' : 'El servidor no lo aceptó'
    toast.error(title, { id: kept.sentAs, description, duration: isUnknown ? 10_000 : 5000 })
  })
  const awaited = waiting?.id
  useEffect(() => {
    if (!place || !awaited) return
    return onQueueChange(() => void earlier(place).then(takeBack))
  }, [place, awaited])

  const keep = useEffectEvent(() => {
    if (!own.current) return
    const { place, owner, visit, refused } = own.current
    arriving.delete(place)
    if (!changed || isConfidential()) return
    const kept = { fields: only(names, fields), base: only(names, base) }
    const isTyped = !sameFields(kept.fields, kept.base)
    const typed = isTyped ? { ...kept, filling, typedAt: Date.now(), visit, sentAs: refused } : null
    forms.change(place, typed, owner)
    if (hasNewFile(fields)) void keepAtOnce()
  })
  useEffect(() => keep(), [fields, base, filling, changed])

  /** The form has done its work, or is given up. */
  const finish = (form: typeof own.current, sentAs?: string) => {
    if (!form) return
    if (form.refused) void remove(form.refused)
    form.refused = undefined
    setCorrected(undefined)
    // By now the sign-in page may be on screen.
    const kept = forms.read(form.place, form.owner)
    forms.change(form.place, kept && sentAs ? { ...kept, sentAs } : null, form.owner)
    // A page that is killed now must not take it for unsent.
    if (sentAs) void keepAtOnce()
    setWaiting(sentAs === undefined ? undefined : { id: sentAs, isShown: true })
  }
  return {
    looked: async () => looking.current,
    forget: () => {
      const sentAs = own.current && forms.read(own.current.place)?.sentAs
      // What waits to be sent is wanted again if the server refuses it.
      if (!sentAs || sentAs === own.current?.refused) finish(own.current)
    },
    /** Call it when a request begins, and what it gives with the outcome. */
    follow: () => {
      const form = own.current
      let end = () => {}
      if (form) underWay.set(form.place, new Promise(resolve => (end = resolve)))
      return (outcome: WriteOutcome | CallOutcome<unknown>) => {
        if (outcome.kind === 'recorded') finish(form)
        else if ('id' in outcome && outcome.id) finish(form, outcome.id)
        if (form) underWay.delete(form.place)
        end()
      }
    },
    /** The request that has it on its way, until the server has answered. */
    waiting,
    /** The refused request that is put right here, and goes once that was sent. */
    corrected,
    takeUp,
    /** The form holds something else from now on. */
    release: () => setWaiting(now => now && { ...now, isShown: false }),
  }
}

/** `isUnknown`: only its person can find out whether the server has it. */
type Earlier = { kept?: KeptForm | null; errors?: Errors; isUnknown?: boolean; waiting?: Waiting }

/** What stood here before: not what was sent since, nor what a request has on its way. */
async function earlier(place: string): Promise<Earlier> {
  await underWay.get(place)
  await forms.restore(place, other => !standing.has(other) && isOlderForm(other, place))
  const kept = forms.read(place)
  if (!kept?.sentAs) return { kept }
  const request = (await readQueue().catch(() => [])).find(({ id }) => id === kept.sentAs)
  if (request?.failure?.refused) return { kept, errors: request.failure.errors, isUnknown: request.hasLeft }
  if (!request) forms.change(place, null)
  return { waiting: request && { id: request.id, isShown: false } }
}

const only = (names: string[], fields: object): object =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => names.includes(name)))
