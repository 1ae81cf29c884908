/*
 * Shows a campaign step read-only: its timing in words, then its content. Content is a WhatsApp
 * template looked up by id, or else an e-mail drawn in a frame that is resized once it has loaded.
 */
import type { SyntheticEvent } from 'react'
import { counted } from '@/lib/format'
import { ChannelMark } from '@/messaging/campaigns/CampaignStatusBadge'
import { type CampaignStep, sendConditions } from '@/messaging/model/campaigns'
import { TemplatePreview } from '@/shell/templates/TemplatePreview'
import type { WhatsAppTemplate } from '@/shell/templates/templates'
import { onDemand } from '@/ui/onDemand'

/**
 * The dynamic import keeps the frame's module out of the initial load, and `then` picks its named
 * export.
 */
const LayoutFrame = onDemand(() => import('@/ui/richText/LayoutPaper').then(({ LayoutFrame }) => LayoutFrame))

type StepPreviewProps = { paso: CampaignStep; plantillas: readonly WhatsAppTemplate[] }

/** One message of a campaign as it goes out, and when it does. */
export const StepPreview = ({ paso, plantillas }: StepPreviewProps) => (
  <section className="card flex flex-col gap-3 p-4" aria-label={`Paso ${paso.numero_paso}`}>
    <header className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <h3 className="font-semibold">Paso {paso.numero_paso}</h3>
      <ChannelMark tipo={paso.canal} />
      <span className="text-muted-foreground">{whenOf(paso)}</span>
    </header>
    <StepContent paso={paso} plantillas={plantillas} />
  </section>
)

/** What a step says. */
export function StepContent({ paso, plantillas }: StepPreviewProps) {
  const { canal, asunto, cuerpo_html, whatsapp_template_id } = paso
  if (canal === 'whatsapp') {
    // No match has two meanings, told apart by the id: set means the template is gone from the
    // list, empty means none was chosen.
    const template = plantillas.find(({ id }) => id === whatsapp_template_id)
    return template ? (
      <TemplatePreview template={template} />
    ) : (
      <p className="text-muted-foreground">
        {whatsapp_template_id ? 'Su plantilla ya no existe.' : 'Sin plantilla.'}
      </p>
    )
  }
  return (
    <>
      <p className="wrap-anywhere">
        <span className="text-muted-foreground">Asunto: </span>
        {asunto || '-'}
      </p>
      <LayoutFrame
        html={cuerpo_html ?? ''}
        label={`Email del paso ${paso.numero_paso}`}
        className="max-h-120 max-w-2xl rounded-md border border-border"
        onLoad={asHighAsItsMail}
      />
    </>
  )
}

function asHighAsItsMail({ currentTarget: frame }: SyntheticEvent<HTMLIFrameElement>) {
  // Readable only once the mail has loaded, hence the call from `onLoad`. Without a height the
  // frame stays as it is.
  const height = frame.contentDocument?.documentElement.scrollHeight
  // A mail 300 pixels high gives 302px. The frame's `max-h` class still caps longer ones, which
  // then scroll.
  if (height) frame.style.height = `${height + 2}px`
}

function whenOf({ numero_paso, condicion_tipo, dias_espera, horas_espera }: CampaignStep) {
  // The first step has nothing to wait for, so its stored wait and condition are ignored.
  if (numero_paso === 1) return 'Primer envío'
  // Zero parts drop out: 2 days and 0 hours leave just the days, and two zeros give "Enseguida".
  const waits = [
    dias_espera > 0 && counted(dias_espera, 'día'),
    horas_espera > 0 && counted(horas_espera, 'hora'),
  ].filter(Boolean)
  const condition = sendConditions.find(({ value }) => value === condicion_tipo)?.label
  return [waits.length ? `${waits.join(' y ')} después` : 'Enseguida', condition?.toLowerCase()].join(', ')
}
