import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { request } from '@/lib/http'

/**
 * The key of a conversation with a bank. It lives in the screen alone and is given back when the screen or the
 * conversation is left, also the key that an answer brings too late.
 */
export function useBankSession() {
  const [key, setKey] = useState('')
  const held = useRef('')
  const conversation = useRef(0)
  const end = () => {
    conversation.current++
    giveBack(held.current)
    held.current = ''
    setKey('')
  }
  const leave = useEffectEvent(end)
  useEffect(() => {
    const close = () => leave()
    window.addEventListener('pagehide', close)
    return () => {
      window.removeEventListener('pagehide', close)
      close()
    }
  }, [])

  return {
    key,
    /** Ends the conversation before. Gives its number, for the answers that are still to come. */
    begin: () => {
      end()
      return conversation.current
    },
    /** The number of the one that goes on. */
    current: () => conversation.current,
    /** False when the conversation was left meanwhile: its key is given back at once. */
    take: (number: number, next: string) => {
      if (number !== conversation.current) {
        giveBack(next)
        return false
      }
      held.current = next
      setKey(next)
      return true
    },
    isOver: (number: number) => number !== conversation.current,
    end,
  }
}

/** Ends the conversation that a key stands for. */
export function giveBack(key: string | undefined) {
  if (!key) return
  // The page may close meanwhile, and nobody waits for the answer.
  request('POST', route('contabilidad.bancos.logout'), { body: { session_key: key }, keepalive: true }).catch(
    () => undefined,
  )
}
