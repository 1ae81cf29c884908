/*
 * Decides between three views of push in this browser: not supported, blocked, or a card with a
 * switch. One call of useWebPush holds the state, and the parts below receive it as props and
 * report changes back through its functions. The status is loaded after mounting. The categories
 * appear only while the browser is subscribed, and they stay folded until asked for.
 */
import clsx from 'clsx'
import { Bell, BellOff, CircleCheck, Info, type LucideIcon, Monitor, TriangleAlert } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { PushCategoryPreference } from '@/accounts/push/pushApi'
import { isChosen, useWebPush } from '@/accounts/push/useWebPush'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Switch } from '@/ui/Switch'

/** On the profile: whether this browser rings with no page open, and for what. */
export function PushNotificationsCard({ className = '' }: { className?: string }) {
  const push = useWebPush()
  // An effect event sees the current `push` without being a dependency. The effect can so keep an
  // empty list and load the status on mounting, not after each render.
  const start = useEffectEvent(() => void push.loadStatus())
  useEffect(() => start(), [])

  // Tested before the permission, so that a browser without push gets this explanation and not the
  // one about blocking.
  if (!push.isSupported) {
    return (
      <Unavailable
        icon={TriangleAlert}
        look="border-warning/30 bg-warning-soft text-warning-ink"
        title="Notificaciones Push no disponibles"
        text="Tu navegador no soporta notificaciones push. Usa Chrome, Firefox o Edge para esta funcionalidad."
        className={className}
      />
    )
  }
  // Once notifications are denied, a page can't make the browser ask again, so the text points to
  // the browser's own settings in place of a switch. A permission of 'default' is not a refusal
  // and goes on to the card.
  if (push.permission === 'denied') {
    return (
      <Unavailable
        icon={BellOff}
        look="border-error/25 bg-error-soft text-error-ink"
        title="Notificaciones bloqueadas"
        text="Has bloqueado las notificaciones para este sitio. Para activarlas, haz clic en el candado de la barra de direcciones y permite las notificaciones."
        className={className}
      />
    )
  }
  // Passes the hook's result on instead of calling the hook again, so that the status loaded above
  // is the one the card shows.
  return <SubscriptionCard push={push} className={className} />
}

/**
 * `look` carries the border, background and text colours together, which is all that sets the two
 * notices apart besides icon and words.
 */
type UnavailableProps = { icon: LucideIcon; look: string; title: string; text: string; className: string }

function Unavailable({ icon: Icon, look, title, text, className }: UnavailableProps) {
  return (
    <section className={clsx('card flex items-start gap-3 p-4', look, className)}>
      <Icon className="mt-0.5 size-5 shrink-0" aria-hidden />
      <div>
        <h3 className="font-semibold">{title}</h3>
        <p className="mt-0.5">{text}</p>
      </div>
    </section>
  )
}

/**
 * Taken from the hook's own return type, so the two can't drift apart.
 */
type SubscriptionCardProps = { push: ReturnType<typeof useWebPush>; className: string }

function SubscriptionCard({ push, className }: SubscriptionCardProps) {
  // The switch is bound to isSubscribed, not to the click: it moves when the hook reports the new
  // state, and an attempt that changes nothing leaves it where it was. While isLoading is true it
  // can't be used. A device count of 0 hides its line, even when this browser is subscribed.
  const { isSubscribed, isLoading, subscribe, unsubscribe, dispositivosSuscritos: devices } = push
  return (
    <section className={clsx('card p-4', className)}>
      <header className="flex items-center gap-3">
        <span
          className={clsx(
            'flex size-9 shrink-0 items-center justify-center rounded-md',
            isSubscribed ? 'bg-success-soft text-success-ink' : 'bg-muted text-muted-foreground',
          )}
        >
          <Bell className="size-5" aria-hidden />
        </span>
        <div className="min-w-0 flex-1">
          <h3 className="font-semibold">Notificaciones Push</h3>
          <p className="text-muted-foreground">Recibe notificaciones aunque no estés en la app</p>
        </div>
        {isSubscribed && (
          <Badge tone="success" icon={<CircleCheck />}>
            <span className="max-phone:sr-only">Activo</span>
          </Badge>
        )}
        <Switch
          aria-label="Notificaciones Push"
          checked={isSubscribed}
          disabled={isLoading}
          onCheckedChange={wanted => void (wanted ? subscribe() : unsubscribe())}
        />
      </header>
      {isSubscribed && (
        <div className="mt-4 flex flex-col gap-3">
          {devices > 0 && (
            <p className="flex items-center gap-2 text-muted-foreground">
              <Monitor className="size-4" aria-hidden />
              {counted(devices, 'dispositivo suscrito', 'dispositivos suscritos')}
            </p>
          )}
          <hr className="border-border" />
          <Categories categorias={push.categorias} onToggle={push.toggleCategoria} />
        </div>
      )}
    </section>
  )
}

type CategoriesProps = {
  categorias: PushCategoryPreference[]
  /**
   * The returned promise matters: toggle awaits it to know when the switches may be used again.
   */
  onToggle: (id: number, active: boolean) => Promise<void>
}

function Categories({ categorias, onToggle }: CategoriesProps) {
  // Lives only as long as this part is mounted. Unsubscribing removes it, so after subscribing
  // again the list starts folded.
  const [isOpen, setOpen] = useState(false)
  // One flag for the whole list, not one for each category: with five categories, changing one
  // disables all five switches until it is settled.
  const [sending, setSending] = useState(false)

  // Each change sends the whole list, so the next one waits until this one is known to hold.
  const toggle = async (id: number, active: boolean) => {
    setSending(true)
    await onToggle(id, active)
    setSending(false)
  }
  // Folded, the list gives way to a short explanation. Open, it shows either the categories or a
  // line saying there are none, so an empty list never leaves a blank space.
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center justify-between">
        <span className="font-medium">Categorías de notificación</span>
        <Button variant="ghost" size="small" className="text-primary-ink" onClick={() => setOpen(!isOpen)}>
          {isOpen ? 'Ocultar' : 'Personalizar'}
        </Button>
      </div>
      {!isOpen && (
        <p className="text-muted-foreground">
          Recibes push de todas las categorías activas. Haz clic en "Personalizar" para elegir cuáles.
        </p>
      )}
      {isOpen && categorias.length === 0 && (
        <p className="text-muted-foreground">No hay categorías disponibles</p>
      )}
      {isOpen && categorias.length > 0 && (
        <>
          <ul className="divide-y divide-border">
            {categorias.map(categoria => (
              <li key={categoria.id} className="flex items-center gap-3 py-2.5">
                {categoria.color_hex && (
                  <span
                    className="size-2.5 shrink-0 rounded-full"
                    style={{ background: categoria.color_hex }}
                    aria-hidden
                  />
                )}
                <div className="min-w-0 flex-1">
                  <p className="font-medium">
                    {categoria.icono_emoji ? `${categoria.icono_emoji} ` : ''}
                    {categoria.nombre}
                  </p>
                  {categoria.descripcion && (
                    <p className="text-muted-foreground text-xs">{categoria.descripcion}</p>
                  )}
                </div>
                <Switch
                  aria-label={categoria.nombre}
                  checked={isChosen(categoria)}
                  disabled={sending}
                  onCheckedChange={active => void toggle(categoria.id, active)}
                />
              </li>
            ))}
          </ul>
          <p className="flex gap-2 text-muted-foreground text-xs">
            <Info className="size-4 shrink-0" aria-hidden />
            Las categorías silenciadas en tus preferencias generales de notificación no enviarán push aunque
            estén activas aquí.
          </p>
        </>
      )}
    </div>
  )
}
