import { router } from '@inertiajs/react'
import { useEffect, useEffectEvent } from 'react'

type Hold = (event: PopStateEvent) => void

/** The last one to come hears it. */
let holds: Hold[] = []

/** Hears of moves through the browser's history before the page router does. Returns the way to end that. */
export function holdHistory(next: Hold): () => void {
  holds = [...holds, next]
  return () => {
    holds = holds.filter(hold => hold !== next)
  }
}

type Layer = {
  /** Takes it away, unless it has a reason to stay. */
  close?: () => void
  /** Stands over another one that has to be asked about first. */
  question?: () => Promise<boolean>
  needsStep?: boolean
}

/** What stands in front of the page, the topmost last. */
let layers: Layer[] = []
/** The entry of the browser's history above the page's own: the way back takes it first. */
let step: { pathname: string } | undefined
/** It was left, and the page's own entry takes over what it held. */
let left: { state: unknown; url: string } | undefined
/** Visits under way, whose pages will take the place of the step. */
const replacing = new Set<string>()
let settling: ReturnType<typeof setTimeout>

/**
 * Called once, before the page router begins: what it hears first, it can't be kept from.
 *
 * On a small screen one thing stands in front of another: a dialog before its page, a conversation before its list. The
 * device's way back closes the topmost before it leaves the page. All of them share one step in the browser's history.
 */
export function watchHistory(): void {
  window.addEventListener('popstate', event => {
    stopFollowing()
    if (!left && !step) return holds.at(-1)?.(event)
    // The router would load the page anew that is there already.
    event.stopImmediatePropagation()
    if (left) history.replaceState(left.state, '', left.url)
    else closeTopmost()
    left = undefined
    step = undefined
    settleSoon()
  })
  router.on('before', ({ detail: { visit } }) => {
    if (step && !visit.prefetch) visit.replace = true
  })
  router.on('start', ({ detail: { visit } }) => {
    if (step && !visit.prefetch) replacing.add(visit.id)
  })
  router.on('finish', ({ detail: { visit } }) => {
    if (replacing.delete(visit.id)) settleSoon()
  })
}

/** Once everything that belongs together was opened and closed: one dialog may follow another. */
function settleSoon(): void {
  clearTimeout(settling)
  settling = setTimeout(() => {
    if (step && step.pathname !== location.pathname) step = undefined
    if (left || replacing.size > 0) return
    const isNeeded = layers.some(({ needsStep }) => needsStep)
    if (isNeeded && !step) {
      history.pushState(history.state, '')
      step = { pathname: location.pathname }
    } else if (!isNeeded && step) {
      left = { state: history.state, url: location.href }
      step = undefined
      followEntry()
      history.back()
    }
  })
}

/** What the page writes into the entry that is just being left, such as a tab or a closed dialog, goes along. */
function followEntry(): void {
  const own = history.replaceState
  history.replaceState = (state, unused, url) => {
    own.call(history, state, unused, url)
    if (left) left = { state, url: location.href }
  }
  stopFollowing = () => {
    history.replaceState = own
    stopFollowing = () => undefined
  }
}
let stopFollowing: () => void = () => undefined

function closeTopmost(): void {
  const closable = layers.findLast(({ close }) => close)
  const question = layers.at(-1)?.question
  if (question) void question().then(yes => yes && closable?.close?.())
  else closable?.close?.()
}

/** Returns the way to take it away again. */
export function layInFront(layer: Layer): () => void {
  layers = [...layers, layer]
  settleSoon()
  return () => {
    layers = layers.filter(other => other !== layer)
    settleSoon()
  }
}

/**
 * While something stands in front, the device's way back leads to what lies behind it, by `goBack`, and not off the page:
 * one step at a time, as long as something is still in front. Dialogs, sheets, menus and the lists of selects do it by
 * themselves, `onPhones` alone.
 */
export function useBackStep(isInFront: boolean, goBack: () => void, { onPhones = false } = {}): void {
  const leave = useEffectEvent(goBack)
  useEffect(() => {
    if (!isInFront) return
    return layInFront({ close: () => leave(), needsStep: !onPhones || matchMedia(PHONE).matches })
  }, [isInFront, onPhones])
}

const PHONE = '(width < 48rem)'
