import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { request } from '@/lib/http'
import type { SerialValidation } from '@/shell/codes/serials/serial'

type Options = {
  /** What the field holds when it is first shown, as a draft or a closing to be corrected. */
  start: string
  /** Null switches checking off. */
  merchant: string | null
  /** A verdict that the caller holds already: it stands, and nothing is asked. */
  given?: SerialValidation | null
  /** Who is asked. */
  address?: string
  onVerdict?: (verdict: SerialValidation | null) => void
}

const TYPING_PAUSE_MS = 500
const ADDRESS = '/qpl/incidentes/api/validar-serie'

/** The server's verdict on what stands in a serial field. Only the newest question's answer counts. */
export function useSerialCheck({ start, merchant, given = null, address = ADDRESS, onVerdict }: Options) {
  const [verdict, setVerdict] = useState(given)
  const [checking, setChecking] = useState(false)
  const [lastGiven, setLastGiven] = useState(given)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const question = useRef<AbortController>(undefined)
  const isOn = merchant !== null

  if (given !== lastGiven) {
    setLastGiven(given)
    setVerdict(given)
  }

  const report = useEffectEvent((news: SerialValidation | null) => onVerdict?.(news))
  useEffect(() => {
    if (isOn) report(verdict)
  }, [isOn, verdict])
  useEffect(
    () => () => {
      clearTimeout(timer.current)
      question.current?.abort()
    },
    [],
  )

  const check = async (text: string) => {
    clearTimeout(timer.current)
    question.current?.abort()
    if (!isOn || given) return
    if (!text.trim()) {
      setChecking(false)
      setVerdict(null)
      return
    }
    const asked = new AbortController()
    question.current = asked
    setChecking(true)
    const answer = await ask(address, text, merchant, asked.signal)
    if (asked.signal.aborted) return
    setVerdict(answer)
    setChecking(false)
  }

  const checkStart = useEffectEvent(() => {
    if (start.trim()) void check(start)
  })
  useEffect(() => checkStart(), [])

  return {
    verdict: isOn ? verdict : null,
    checking,
    check,
    /** Once the typing pauses. */
    checkSoon: (text: string) => {
      clearTimeout(timer.current)
      // What was asked before belongs to another text.
      question.current?.abort()
      if (isOn) timer.current = setTimeout(() => void check(text), TYPING_PAUSE_MS)
    },
  }
}

async function ask(
  address: string,
  text: string,
  merchant: string,
  signal: AbortSignal,
): Promise<SerialValidation | null> {
  const query = new URLSearchParams({ serie: text.trim().toUpperCase(), codigo_comercio: merchant })
  const reply = await request<SerialValidation>('GET', `${address}?${query}`, { signal }).catch(() => null)
  return reply?.ok ? reply.data : null
}
