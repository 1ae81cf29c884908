import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { counted } from '@/lib/format'
import { useIsHere } from '@/lib/useIsHere'
import { useInOrder } from '@/shell/forms/useInOrder'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'

export type CodeVerdict = {
  tone: 'success' | 'warning' | 'error'
  text: string
  /** Nobody knows whether it arrived: it can be sent again. */
  isLost?: boolean
}

export type CodeEntry = { id: number; code: string; byCamera: boolean; readAt: Date; verdict?: CodeVerdict }

const LONGEST = 100

const isUnsent = ({ verdict }: CodeEntry) => !verdict || verdict.isLost === true

/**
 * Sends codes one after the other, in the order in which they came, and keeps what became of the last ones. What was
 * lost with the connection goes out when that returns. Whoever leaves with codes unsent is asked first.
 */
export function useCodes(
  send: (code: string, byCamera: boolean) => CodeVerdict | Promise<CodeVerdict>,
  { most = 50 } = {},
) {
  const [entries, setEntries] = useState<CodeEntry[]>([])
  const inOrder = useInOrder()
  const isHere = useIsHere()
  const count = useRef(0)
  const newest = useRef(send)
  useEffect(() => {
    newest.current = send
  })
  const waiting = entries.filter(({ verdict }) => !verdict).length
  const unsent = entries.filter(isUnsent).length
  useLeaveQuestion(
    unsent > 0,
    `Se ${unsent === 1 ? 'perderá' : 'perderán'} ${counted(unsent, 'código')} sin enviar.`,
  )

  const judge = async ({ code, byCamera }: CodeEntry): Promise<CodeVerdict> => {
    if (code.length > LONGEST) return { tone: 'error', text: `Un código tiene ${LONGEST} letras a lo más.` }
    try {
      return await newest.current(code, byCamera)
    } catch {
      return { tone: 'error', text: 'No se pudo enviar.', isLost: true }
    }
  }

  const line = (entry: CodeEntry) =>
    void inOrder(async () => {
      if (!isHere.current) return
      const verdict = await judge(entry)
      setEntries(entries => entries.map(other => (other.id === entry.id ? { ...other, verdict } : other)))
    })

  const again = (entry: CodeEntry) => {
    const fresh = { ...entry, verdict: undefined }
    setEntries(entries => entries.map(other => (other.id === entry.id ? fresh : other)))
    line(fresh)
  }
  const sendLost = useEffectEvent(() => {
    for (const entry of entries.toReversed()) if (entry.verdict?.isLost) again(entry)
  })
  useEffect(() => {
    const online = () => sendLost()
    window.addEventListener('online', online)
    return () => window.removeEventListener('online', online)
  }, [])

  return {
    /** Newest first. */
    entries,
    waiting,
    take: (code: string, byCamera = false) => {
      const entry: CodeEntry = { id: ++count.current, code, byCamera, readAt: new Date() }
      setEntries(entries => [entry, ...entries].filter((entry, place) => place < most || isUnsent(entry)))
      line(entry)
    },
    again,
    /** Once their form was sent, with or without those that were lost: they don't belong to the next one. */
    clear: () => setEntries([]),
  }
}

export type Codes = ReturnType<typeof useCodes>
