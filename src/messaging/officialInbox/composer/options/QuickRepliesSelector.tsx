/*
 * Composes a message with tappable answers and sends it through `useSending`. Text and options
 * form one draft per conversation, and the answer still being typed is kept apart under the same
 * key. `add` lets `withOption` check that answer and stores the longer list; `submit` checks the
 * draft and sends it. The callback given to `useSending` empties the draft, while closing the
 * dialog by hand leaves it as it is.
 */
import { Plus, X } from 'lucide-react'
import { channelOf, chatKey } from '@/messaging/model/officialInbox'
import { ReplyButtons } from '@/messaging/officialInbox/bubbles/kinds/InteractiveContent'
import {
  LONGEST_TITLE,
  MOST_OPTIONS,
  type QuickReplyOption,
  withOption,
} from '@/messaging/officialInbox/composer/options/quickReplyOptions'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useSending } from '@/messaging/officialInbox/composer/useSending'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { useTyped } from '@/offline/typed/useTyped'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'

/**
 * Stored as a whole: each change hands over both parts, so whoever edits the text passes the
 * options along, and the other way round.
 */
type Draft = { text: string; options: QuickReplyOption[] }
/**
 * Both the starting value and what a draft is reset to. As conversations share this one object,
 * its array must not be changed in place; adding and removing build new arrays.
 */
const NOTHING: Draft = { text: '', options: [] }
const drafts = keptInput('opciones', NOTHING)

/** A Messenger or Instagram message that the customer can answer with a tap. */
export function QuickRepliesSelector({ conversation, onClose }: ToolProps) {
  const key = chatKey(conversation)
  const { text, options } = useKeptInput(drafts, key)
  // Outside the draft, so an answer that was typed but not added isn't sent: `submit` looks at
  // `options` alone.
  const [title, setTitle] = useTyped('opción', '', key)
  const { send, busy, complain } = useSending({
    conversation,
    // The dialog's own `onClose` skips this step, which is why a half-written message is still
    // there when the dialog opens again.
    onClose: () => {
      drafts.change(key, NOTHING)
      onClose()
    },
  })

  const add = () => {
    const next = withOption(options, title)
    // A string is the reason for a refusal. The title then stays in the field to be corrected: `
    // sí ` is refused beside `Sí`, because titles are compared trimmed and in lower case.
    if (typeof next === 'string') return complain(next)
    // Typing ` Sí, me interesa ` adds the title `Sí, me interesa` with the payload
    // `SÍ,_ME_INTERESA`.
    drafts.change(key, { text, options: next })
    setTitle('')
  }
  // Checks the same two conditions that disable the button, but says which one is missing.
  // Trimming serves the check only: the text goes out with its blanks and line breaks.
  const submit = () => {
    if (!text.trim()) return complain('Escribe un mensaje para enviar')
    if (options.length === 0) return complain('Agrega al menos una opción de respuesta rápida')
    const canal = channelOf(conversation)
    void send(route('whatsapp.chat-oficial.enviar-mensaje-social-inbox'), {
      body: {
        conversacion_id: conversation.id,
        mensaje: text,
        canal,
        tipo: 'quick_replies',
        quick_replies: JSON.stringify(options),
      },
      success: 'Mensaje con opciones enviado',
      failed: 'Error al enviar el mensaje',
      filling: drafts.filling(key),
    })
  }
  return (
    <FormDialog
      open
      onClose={onClose}
      title={
        <span className="flex flex-wrap items-center gap-2">
          Mensaje con Respuestas Rápidas
          <Badge tone="info">{channelOf(conversation) === 'instagram' ? 'Instagram' : 'Messenger'}</Badge>
        </span>
      }
      submitText="Enviar con Opciones"
      busyText="Enviando..."
      busy={busy}
      disabled={!text.trim() || options.length === 0}
      onSubmit={submit}
    >
      <Field label="Mensaje">
        <Textarea
          rows={3}
          maxLength={4096}
          disabled={busy}
          placeholder="Escribe tu mensaje aquí..."
          value={text}
          onChange={event => drafts.change(key, { text: event.target.value, options })}
        />
      </Field>
      <Field
        label={`Agregar Botón de Respuesta (${options.length}/${MOST_OPTIONS})`}
        hint={`${title.length}/${LONGEST_TITLE}`}
      >
        <div className="flex gap-2">
          <Input
            maxLength={LONGEST_TITLE}
            placeholder="Ej: Sí, me interesa"
            value={title}
            onChange={event => setTitle(event.target.value)}
            onKeyDown={event => {
              // Shift+Enter passes through, and so does the Enter that merely confirms a word in
              // an input method.
              if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
              // Enter in an input would otherwise submit the form around it, sending the message
              // instead of adding the answer.
              event.preventDefault()
              // This way bypasses the disabled button, so it is `withOption` that turns away a
              // blank title or a fourteenth option.
              add()
            }}
          />
          <Button
            variant="outline"
            disabled={busy || !title.trim() || options.length >= MOST_OPTIONS}
            onClick={add}
          >
            <Plus /> Agregar
          </Button>
        </div>
      </Field>
      {options.length > 0 && (
        <section aria-label="Opciones de respuesta">
          <p className="mb-1.5 font-medium text-muted-foreground text-sm">Opciones de respuesta</p>
          <ul className="flex flex-wrap gap-1.5">
            {options.map(option => (
              <li
                key={option.title}
                className="flex items-center gap-1 rounded-full border border-border pl-3 font-medium"
              >
                {option.title}
                <button
                  type="button"
                  aria-label={`Eliminar ${option.title}`}
                  title="Eliminar"
                  disabled={busy}
                  className="flex size-7 items-center justify-center rounded-full hover:bg-muted max-phone:size-10"
                  onClick={() =>
                    drafts.change(key, { text, options: options.filter(other => other !== option) })
                  }
                >
                  <X className="size-3.5" aria-hidden />
                </button>
              </li>
            ))}
          </ul>
        </section>
      )}
      {(text || options.length > 0) && (
        <section aria-label="Vista previa">
          <p className="mb-1.5 font-medium text-muted-foreground text-sm">Vista previa</p>
          <div className="w-fit max-w-full rounded-lg rounded-tr-xs border border-primary/15 bg-primary-soft px-3 py-1.5">
            <p className="wrap-anywhere whitespace-pre-line">{text}</p>
            <ReplyButtons buttons={options.map(option => option.title)} />
          </div>
        </section>
      )}
      <p className="text-muted-foreground text-xs">
        💡 Las respuestas rápidas aparecerán como botones debajo de tu mensaje. El usuario puede tocar uno
        para responder automáticamente.
      </p>
    </FormDialog>
  )
}
