/*
 * Draws messages that offer choices, and the choice a customer made. The contents come from the
 * payload, with the record's own columns to fall back on, and the kind then picks the reply
 * buttons or a button that opens `ListDialog`. A request for a location has its own look and
 * leaves the rest out.
 */
import { List, MapPin } from 'lucide-react'
import { useBubbles } from '@/messaging/officialInbox/bubbles/bubblesContext'
import type { ContentProps } from '@/messaging/officialInbox/bubbles/MessageContent'
import { WrittenText } from '@/messaging/officialInbox/bubbles/WrittenText'
import { fieldsOf, firstText, listOf, shortened } from '@/messaging/thread/body/payload'
import { onDemand } from '@/ui/onDemand'

const ListDialog = onDemand(() =>
  import('@/messaging/officialInbox/bubbles/kinds/ListDialog').then(file => file.ListDialog),
)

/** A message with choices, or what the customer chose. */
export function InteractiveContent({ message }: ContentProps) {
  // `??` falls back only when the payload lacks `interactive`; one that is there but sparse is
  // still used, and the fallbacks below fill its gaps.
  const payload = fieldsOf(message.webhook_payload).interactive ?? message.interactive_data
  const { type, body, action } = fieldsOf(payload)
  const kind = firstText(type, message.interactive_type)
  // The last fallback makes sure that there is text, which the test for the pin and the list's
  // description both use.
  const text = firstText(fieldsOf(body).text, message.contenido, message.mensaje, 'Mensaje interactivo')
  // The pin in the text is enough, whatever the kind says. A message with buttons whose text
  // contains 📍 is therefore drawn as a location request, without its buttons.
  if (kind === 'location_request_message' || text.includes('📍')) return <LocationRequest text={text} />

  // What the customer tapped, as the channel reported it; a button's payload wins over a list
  // row's id.
  const choice = firstText(message.button_payload, message.list_reply_id)
  return (
    <>
      <WrittenText text={text} />
      {kind === 'button' && (
        <ReplyButtons buttons={buttonsOf(fieldsOf(action).buttons, message.interactive_buttons)} />
      )}
      {kind === 'list' && <ListButton action={fieldsOf(action)} text={text} />}
      {choice && (
        <p className="mt-1 text-muted-foreground text-xs">
          Seleccionó: <span className="wrap-anywhere font-medium text-foreground">{choice}</span>
        </p>
      )}
    </>
  )
}

/**
 * The drawn pin replaces the one in the text: '📍 ¿Dónde estás?' becomes '¿Dónde estás?'. Only the
 * first pin goes. 'Enviar ubicación' is a plain label, since the customer is the one who can press
 * it.
 */
function LocationRequest({ text }: { text: string }) {
  return (
    <div className="flex flex-col items-center gap-2 py-2 text-center">
      <MapPin className="size-7 text-error" aria-hidden />
      <WrittenText text={text.replace(/📍 ?/u, '').trim()} />
      <span className="rounded-full bg-success-soft px-3 py-1 font-medium text-success-ink text-xs">
        Enviar ubicación
      </span>
    </div>
  )
}

/**
 * The payload's buttons win if there are any, or else the record's; the two are never mixed. A
 * label may sit in `reply.title`, `title` or `text`, and a button without one is dropped.
 */
function buttonsOf(ofPayload: unknown, ofRecord: unknown): string[] {
  const buttons = listOf(ofPayload)
  const known = buttons.length > 0 ? buttons : listOf(ofRecord)
  return known.map(({ reply, title, text }) => firstText(fieldsOf(reply).title, title, text)).filter(Boolean)
}

/** What the customer can tap. */
export function ReplyButtons({ buttons }: { buttons: string[] }) {
  // An empty list would still draw its top border.
  if (buttons.length === 0) return null
  return (
    <ul className="mt-1.5 divide-y divide-border border-border border-t text-center">
      {buttons.map((label, place) => (
        <li key={place} className="wrap-anywhere py-1.5 font-medium text-primary-ink">
          {label}
        </li>
      ))}
    </ul>
  )
}

/**
 * The loose fields that `fieldsOf` returns, with nothing known about which are present.
 */
type Action = ReturnType<typeof fieldsOf>

function ListButton({ action, text }: { action: Action; text: string }) {
  const { show } = useBubbles()
  // Empty when the channel sent no label. The button and the dialog's title then use different
  // words of their own.
  const label = firstText(action.button)
  const open = () =>
    show(close => (
      <ListDialog
        title={label || 'Selecciona una opción'}
        description={shortened(text, 60)}
        sections={listOf(action.sections)}
        onClose={close}
      />
    ))
  return (
    <button
      type="button"
      onClick={open}
      className="mt-1.5 flex w-full items-center justify-center gap-2 border-border border-t py-1.5 font-medium text-primary-ink"
    >
      <List className="size-4" aria-hidden /> {label || 'Ver opciones'}
    </button>
  )
}
