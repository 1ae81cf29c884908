/*
 * Edits the list of buttons below a template or below one card of a carousel. The list belongs to
 * the parent, and each edit hands back a whole new array instead of changing the old one. Rows are
 * addressed by position, both for edits and for their errors. A button gets its type when it is
 * added, and the type then decides which extra input its row has.
 */
import { Copy, ExternalLink, MessageCircle, Phone, Plus, Trash2 } from 'lucide-react'
import { useLineKeys } from '@/lib/useLineKeys'
import { TEMPLATE_LIMITS } from '@/messaging/model/templateDesign'
import { errorOf, errorsBelow, type PathErrors } from '@/messaging/templates/fieldErrors'
import type { TemplateButton } from '@/shell/templates/templates'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'
import { defineVocabulary } from '@/ui/vocabulary'

const { BUTTON_TEXT_MAX_CHARS, URL_MAX, PHONE_MAX } = TEMPLATE_LIMITS

/**
 * Gives each type its label and icon, and the options from which the add buttons are made. A type
 * added here gets an add button at once, but needs its own input in ButtonRow if it carries more
 * than a text.
 */
const buttonTypes = defineVocabulary({
  QUICK_REPLY: { label: 'Respuesta rápida', tone: 'neutral', icon: <MessageCircle /> },
  URL: { label: 'Abrir página', tone: 'neutral', icon: <ExternalLink /> },
  PHONE_NUMBER: { label: 'Llamar', tone: 'neutral', icon: <Phone /> },
  COPY_CODE: { label: 'Copiar código', tone: 'neutral', icon: <Copy /> },
})

/**
 * Types without an entry have no limit of their own in this editor.
 */
const MOST: Partial<Record<string, number>> = { URL: URL_MAX, PHONE_NUMBER: PHONE_MAX }

type TemplateButtonEditorProps = {
  buttons: TemplateButton[]
  /**
   * Receives the complete list, not a function as the carousel's onChange does.
   */
  onChange: (buttons: TemplateButton[]) => void
  errors: PathErrors
  /** Where the buttons stand among the errors. */
  path: string
  /**
   * Shown in the empty code input of a COPY_CODE button; the page chooses the wording.
   */
  codePlaceholder: string
}

/** What a customer can press below a template. */
export function TemplateButtonEditor(props: TemplateButtonEditorProps) {
  const { buttons, onChange, errors, path, codePlaceholder } = props
  // Counts the buttons of one type. With a limit of 1 and one URL button, 1 >= 1 disables adding
  // another. For QUICK_REPLY the limit is infinity, which no count reaches.
  const isFull = (type: string) =>
    buttons.filter(button => button.type === type).length >= (MOST[type] ?? Number.POSITIVE_INFINITY)
  // Complaints about the list as a whole are looked up at the path itself, those of a row below
  // it. In the second card the path is cards.1.buttons, and its first row asks for
  // cards.1.buttons.0.
  const own = errorOf(errors, path)
  // Buttons carry no id, so the keys for their rows come from this hook and are read by position.
  // A text may be empty or occur twice and wouldn't do as a key.
  const keys = useLineKeys(buttons)
  // A change is merged into the button at its place, which leaves its other fields alone. A new
  // button goes to the end with an empty text and no url, phone number or example until something
  // is typed.
  return (
    <fieldset className="flex min-w-0 flex-col gap-3">
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Botones</legend>
      {buttons.map((button, place) => (
        <ButtonRow
          key={keys[place]}
          button={button}
          number={place + 1}
          complaints={errorsBelow(errors, `${path}.${place}`)}
          codePlaceholder={codePlaceholder}
          onChange={changes =>
            onChange(buttons.map((one, at) => (at === place ? { ...one, ...changes } : one)))
          }
          onRemove={() => onChange(buttons.filter((_, at) => at !== place))}
        />
      ))}
      {own && (
        <p role="alert" className="text-error-ink text-xs">
          {own}
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        {buttonTypes.options.map(({ value: type, label }) => (
          <Button
            key={type}
            variant="outline"
            size="small"
            disabled={isFull(type)}
            onClick={() => onChange([...buttons, { type, text: '' }])}
          >
            <Plus />
            {label}
          </Button>
        ))}
      </div>
    </fieldset>
  )
}

type ButtonRowProps = {
  button: TemplateButton
  number: number
  /**
   * Already narrowed to this row, whichever of its fields they concern.
   */
  complaints: string[]
  codePlaceholder: string
  onChange: (changes: Partial<TemplateButton>) => void
  onRemove: () => void
}

function ButtonRow({ button, number, complaints, codePlaceholder, onChange, onRemove }: ButtonRowProps) {
  // The optional fields fall back to an empty string, so their inputs stay controlled from the
  // first render, before the button has such a field.
  const { type, text, url = '', phone_number = '', example = '' } = button
  // The icon is optional in a term, hence the fallback for a type that comes without one.
  const { label, icon = <MessageCircle /> } = buttonTypes.term(type)
  // The text input is marked invalid by any complaint of the row, including one about the address
  // or phone number, and the messages are listed together at the end. For a type other than URL,
  // PHONE_NUMBER and COPY_CODE the text is the only input.
  return (
    <div className="flex flex-col gap-2 rounded-md border border-border p-3">
      <div className="flex items-center justify-between">
        <Badge icon={icon}>{label}</Badge>
        <Button variant="ghost" size="icon" aria-label={`Quitar botón ${number}`} onClick={onRemove}>
          <Trash2 />
        </Button>
      </div>
      <Input
        aria-label={`Texto del botón ${number}`}
        placeholder="Texto del botón"
        maxLength={BUTTON_TEXT_MAX_CHARS}
        aria-invalid={complaints.length > 0}
        value={text}
        onChange={event => onChange({ text: event.target.value })}
      />
      <p className="-mt-1 text-right text-muted-foreground text-xs tabular-nums">
        {text.length}/{BUTTON_TEXT_MAX_CHARS}
      </p>
      {type === 'URL' && (
        <Input
          inputMode="url"
          aria-label={`Dirección del botón ${number}`}
          placeholder="https://www.ejemplo.cl/pedido/{{1}}"
          value={url}
          onChange={event => onChange({ url: event.target.value })}
        />
      )}
      {type === 'PHONE_NUMBER' && (
        <Input
          type="tel"
          aria-label={`Teléfono del botón ${number}`}
          placeholder="+56912345678"
          value={phone_number}
          onChange={event => onChange({ phone_number: event.target.value })}
        />
      )}
      {type === 'COPY_CODE' && (
        <Input
          aria-label={`Código del botón ${number}`}
          placeholder={codePlaceholder}
          value={example}
          onChange={event => onChange({ example: event.target.value })}
        />
      )}
      {complaints.map(complaint => (
        <p key={complaint} role="alert" className="text-error-ink text-xs">
          {complaint}
        </p>
      ))}
    </div>
  )
}
