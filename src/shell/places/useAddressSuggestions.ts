/*
 * Turns typed text into address suggestions after a short pause, with one abort controller per
 * search that stops both the waiting timer and the request.
 */
import { useEffect, useRef, useState } from 'react'
import { type GeocodingSuggestion, searchAddresses } from '@/shell/places/addressSearch'

const SHORTEST_QUERY = 3
const TYPING_PAUSE_MS = 150

/** Addresses for what is being typed. A newer text cancels the older one's question, so late answers never win. */
export function useAddressSuggestions(pause = TYPING_PAUSE_MS) {
  const [suggestions, setSuggestions] = useState<GeocodingSuggestion[]>([])
  const [searching, setSearching] = useState(false)
  const running = useRef<AbortController>(undefined)
  // Leaving the page part cancels the last search, so it sets no state afterwards.
  useEffect(() => () => running.current?.abort(), [])

  const clear = () => {
    running.current?.abort()
    setSuggestions([])
    setSearching(false)
  }

  const search = (text: string) => {
    if (text.length < SHORTEST_QUERY) return clear()
    running.current?.abort()
    const question = new AbortController()
    const { signal } = question
    running.current = question
    setSearching(true)
    const timer = setTimeout(async () => {
      // A failed search counts as one that found nothing, so `searching` still ends.
      const found = await searchAddresses(text, signal).catch(() => [])
      if (signal.aborted) return
      setSuggestions(found)
      setSearching(false)
    }, pause)
    // Typing on within the pause stops the timer, and the older text is never sent.
    signal.addEventListener('abort', () => clearTimeout(timer))
  }

  return { suggestions, searching, search, clear }
}
