import { CircleCheck, Clock, TriangleAlert } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { call } from '@/lib/http'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { WINDOW_LEVELS, type WindowInfo, windowLevel } from '@/messaging/officialInbox/actions/ventana'
import { Badge } from '@/ui/Badge'

const POLL_EVERY = 60_000
/** After the page changed the expiry by itself the server has the last word. */
const CONFIRM_AFTER = 2000

type VentanaTimerProps = {
  conversacionId: InboxConversation['id']
  ventanaActiva?: boolean | null
  ventanaExpira?: string | null
  /** What the server says; it comes back through the other props. */
  onVentanaUpdate: (info: WindowInfo) => void
}

/** Whether a customer can still be answered freely, and for how long. */
export function VentanaTimer(props: VentanaTimerProps) {
  const { conversacionId, ventanaActiva, ventanaExpira, onVentanaUpdate } = props
  const latest = useRef<AbortController>(undefined)
  const known = useRef(ventanaExpira)
  const [now, setNow] = useState(Date.now)

  const ask = useEffectEvent(async () => {
    latest.current?.abort()
    const asking = new AbortController()
    latest.current = asking
    const url = route('whatsapp.chat-oficial.conversacion.ventana-info', {
      conversacion: conversacionId,
      canal: 'whatsapp',
    })
    const info = await call<WindowInfo>('GET', url, { signal: asking.signal }).catch(() => undefined)
    if (!info || asking.signal.aborted) return
    const { ventana_activa, ventana_expira, ventana_inicio } = info
    known.current = ventana_expira
    onVentanaUpdate({ ventana_activa, ventana_expira, ventana_inicio })
  })
  useEffect(() => {
    // The conversation itself shows first.
    const first = setTimeout(() => void ask())
    const polling = setInterval(() => void ask(), POLL_EVERY)
    return () => {
      clearTimeout(first)
      clearInterval(polling)
      latest.current?.abort()
    }
  }, [conversacionId])
  useEffect(() => {
    if (known.current === ventanaExpira) return
    known.current = ventanaExpira
    // An answer on its way knows nothing of the change.
    latest.current?.abort()
    const confirming = setTimeout(() => void ask(), CONFIRM_AFTER)
    return () => clearTimeout(confirming)
  }, [ventanaExpira])

  const { level, left } = windowLevel({ ventana_activa: ventanaActiva, ventana_expira: ventanaExpira }, now)
  const isRunning = left !== undefined
  useEffect(() => {
    if (!isRunning) return
    const ticking = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(ticking)
  }, [isRunning])

  const { text, tone } = WINDOW_LEVELS[level]
  const Icon = level === 'verde' ? CircleCheck : level === 'expirada' ? Clock : TriangleAlert
  return (
    <Badge tone={tone} icon={<Icon aria-hidden />} className="tabular-nums">
      {left ? (
        <>
          {/* Beside the other controls only wide windows have room for the words. */}
          <span className="max-[100rem]:sr-only">{text} · </span>
          <span title={text}>{left}</span>
        </>
      ) : (
        text
      )}
    </Badge>
  )
}
