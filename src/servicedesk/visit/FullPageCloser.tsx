/*
 * Decides what the closing page shows below its header: a note that the closing waits on the
 * phone, the form, or nothing. For this it combines the queue of requests on the device with what
 * the server knows of the arrival. A waiting closing takes the place of the form, while a refused
 * one is handed to the form to be corrected.
 */
import { Head, Link } from '@inertiajs/react'
import { ArrowLeft } from 'lucide-react'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { CloserForm, type CloserFormProps } from '@/servicedesk/visit/CloserForm'
import { refusedClosing } from '@/shell/visits/closing/RefusedClosing'
import { useClosingPage } from '@/shell/visits/closing/useClosingPage'
import { queuedVisit } from '@/shell/visits/queuedVisit'
import { StepBar } from '@/shell/visits/StepBar'
import { Alert } from '@/ui/Alert'
import { ButtonLink } from '@/ui/Button'

/**
 * `refused` is left out because it is found in the queue here, not handed in by the screens.
 */
type FullPageCloserProps = Omit<CloserFormProps, 'refused'> & {
  /** Whether the server has the arrival. One that waits on this device counts too. */
  isOnSite: boolean
  title: string
  subtitle: string
}

/** Closes a visit on a page of its own, with a photo of every device. */
export function FullPageCloser(props: FullPageCloserProps) {
  const { record, title, subtitle } = props
  const { reached, closing } = queuedVisit(record, useQueuedRequests())
  // From here on, a `closing` without `refused` is one that still waits to be sent.
  const refused = refusedClosing(closing)
  // A queued arrival opens the form as well, so a visit begun without a connection can also be
  // closed without one. While this is false the form isn't rendered.
  const isOpen = useClosingPage(record, closing, props.isOnSite || reached === 'arrive')

  return (
    <>
      <Head title={title} />
      <header className="sticky top-(--banner) z-20 flex min-h-14 items-center gap-2 border-border border-b bg-navbar px-4 pt-(--inset-top) text-navbar-foreground">
        <Link
          href={record.page}
          replace
          aria-label="Volver"
          className="-ml-2 rounded-sm p-2 text-muted-foreground hover:text-foreground"
        >
          <ArrowLeft className="size-5" aria-hidden />
        </Link>
        <div className="min-w-0">
          <h1 className="truncate font-semibold text-lg">{title}</h1>
          <p className="truncate text-muted-foreground text-xs">{subtitle}</p>
        </div>
      </header>
      <main className="flex flex-col gap-5 p-4">
        {closing && !refused ? (
          <>
            <Alert tone="warning">
              <p className="font-medium">Cierre guardado en este teléfono</p>
              <p>Se enviará cuando vuelva la conexión. No tienes que hacer nada más.</p>
            </Alert>
            <StepBar>
              <ButtonLink href={record.page} replace>
                Seguir
              </ButtonLink>
            </StepBar>
          </>
        ) : (
          isOpen && <CloserForm {...props} refused={refused} />
        )}
      </main>
    </>
  )
}
