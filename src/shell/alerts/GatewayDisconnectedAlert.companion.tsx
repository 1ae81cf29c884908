/*
 * Polls the gateway's status while an administrator has the app open, and shows a dialog with the
 * steps to reconnect. The outer component decides whether there is anything to watch; the inner
 * one holds the timer and the dialog. Each check either closes the dialog or, when enough time has
 * passed since it last opened, opens it again. The user's confirmation goes to the server first
 * and closes the dialog only once it is recorded.
 */
import { usePage } from '@inertiajs/react'
import clsx from 'clsx'
import { RefreshCw, TriangleAlert } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { dateAs } from '@/lib/dates'
import { call } from '@/lib/http'
import type { SharedPageProps } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { hasRole } from '@/lib/user'
import { writeJson } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

/**
 * Holding one of these roles is enough.
 */
const ADMINISTRATORS = ['Administrador', 'Velora SuperAdmin', 'Admin', 'SuperAdmin']
const CHECK_EVERY = 300_000
/** A little less than the pause between checks: an answer quicker than the one before must not skip a reminder. */
const REMIND_AFTER = CHECK_EVERY - 5000

type GatewayStatus = {
  desconectado: boolean
  /** This user may be told. */
  autorizado: boolean
  /**
   * When it is absent, the dialog leaves out the line with the time of detection.
   */
  detectado_at?: string | null
}

/** Tells administrators that the messaging gateway lost its number and nothing goes out. */
export default function GatewayDisconnectedAlert() {
  const { auth, textmebotUrl } = usePage<SharedPageProps>().props
  // Returning before `Watch` mounts means that other users cause no requests at all. The route is
  // checked here because `Watch` builds its address without asking whether it exists.
  if (!hasRole(auth?.user, ...ADMINISTRATORS) || !routeIfKnown('chat.api.textmebot-estado')) return null
  return <Watch siteUrl={textmebotUrl ?? ''} />
}

function Watch({ siteUrl }: { siteUrl: string }) {
  const [open, setOpen] = useState(false)
  const [status, setStatus] = useState<GatewayStatus | null>(null)
  const [sending, setSending] = useState(false)
  // Zero lets the first check that finds a disconnection open the dialog at once. A ref will do,
  // as nothing on the screen shows this time.
  const openedAt = useRef(0)

  // An effect event, so that the effect below can call it without listing it as a dependency and
  // restarting the interval.
  const check = useEffectEvent(async () => {
    const next = await call<GatewayStatus>('GET', route('chat.api.textmebot-estado'))
    // Losing the permission closes an open dialog just as a restored connection does.
    if (!next.desconectado || !next.autorizado) {
      setStatus(null)
      setOpen(false)
      return
    }
    setStatus(next)
    // Say the first answer took 2 s and the next one 0.5 s: they arrive 298.5 s apart. That is
    // over the 295 s asked for here, but would miss a limit of 300 s. The time counts from the
    // opening, not from when the user closed the dialog.
    if (Date.now() - openedAt.current < REMIND_AFTER) return
    openedAt.current = Date.now()
    setOpen(true)
  })

  useEffect(() => {
    // An unanswered question changes nothing; the next one follows soon enough.
    const ask = () => void check().catch(() => undefined)
    // The interval fires for the first time after five minutes, so the first question is asked by
    // hand.
    ask()
    const timer = setInterval(ask, CHECK_EVERY)
    return () => clearInterval(timer)
  }, [])

  const confirm = async () => {
    // Disables the confirm button until the answer is in, so that a second click doesn't send it
    // twice.
    setSending(true)
    const outcome = await writeJson('POST', route('chat.api.textmebot-reconectado'), undefined, {
      failed: 'No se pudo confirmar la reconexión',
    })
    setSending(false)
    // Otherwise the dialog stays, so that the user can try again.
    if (outcome.kind !== 'recorded') return
    // The interval goes on: if the number is still lost at a later check, the dialog returns.
    setOpen(false)
    setStatus(null)
  }

  return (
    <Dialog
      open={open}
      onOpenChange={setOpen}
      title={
        <span className="flex items-center gap-3">
          <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-error-soft text-error-ink">
            <TriangleAlert className="size-5" aria-hidden />
          </span>
          TextMeBot Desconectado
        </span>
      }
      description="Se requiere reconexión manual"
      className="border-error phone:max-w-[500px]!"
      footer={
        <>
          <Button variant="outline" onClick={() => setOpen(false)}>
            Cerrar (recordar en 5 min)
          </Button>
          <Button
            variant="outline"
            disabled={!siteUrl}
            onClick={() => window.open(siteUrl, '_blank', 'noopener,noreferrer')}
          >
            Ir a TextMeBot
          </Button>
          <Button variant="success" disabled={sending} onClick={() => void confirm()}>
            <RefreshCw className={clsx(sending && 'animate-spin')} />
            Ya reconecté
          </Button>
        </>
      }
    >
      <Steps siteUrl={siteUrl} detectedAt={status?.detectado_at} />
    </Dialog>
  )
}

function Steps({ siteUrl, detectedAt }: { siteUrl: string; detectedAt?: string | null }) {
  return (
    <div className="flex flex-col gap-3 rounded-md border border-error/25 bg-error-soft px-4 py-3">
      <p>
        <strong>¡Atención!</strong> El número de WhatsApp vinculado a TextMeBot se ha desconectado. Los
        mensajes no se están enviando.
      </p>
      <p>Para continuar enviando mensajes por WhatsApp, necesitas:</p>
      <ol className="flex list-decimal flex-col gap-1 pl-5">
        <li>
          Ir a <strong className="break-all">{siteUrl.replace(/^https?:\/\//, '')}</strong>
        </li>
        <li>Iniciar sesión con tu cuenta</li>
        <li>Escanear el código QR con WhatsApp</li>
        <li>Clickear "Ya reconecté" abajo</li>
      </ol>
      {detectedAt && (
        <p className="text-muted-foreground text-xs">
          Detectado: {dateAs('05-05-2025, 2:30:59 p. m.', detectedAt)}
        </p>
      )}
    </div>
  )
}
