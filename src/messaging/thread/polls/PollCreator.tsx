/*
 * Collects a question, its answers and two switches, and passes them to the page's handler to
 * create a poll. All fields live in one write form tied to the conversation; every edit goes
 * through its change function, and what is sent is derived from the fields on each render. The
 * form is emptied only after the handler answers with something truthy. Enter is caught before it
 * submits and moves the focus down the lines instead.
 */
import { BarChart3, Plus, Trash2, X } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { newKey } from '@/offline/connection/writeKeys'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button, SubmitButton } from '@/ui/Button'
import { Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type PollCreatorProps = {
  /** The conversation that it is for. */
  of?: number
  /** The third value is for later: nothing uses it. */
  onCrear: (
    pregunta: string,
    opciones: string[],
    unused: null,
    opcionMultiple: boolean,
    anonima: boolean,
    filling: string,
  ) => Promise<unknown>
  /**
   * Called by the cross in the header alone; creating a poll doesn't close the form from here.
   */
  onCerrar: () => void
}

/**
 * The key stays with its answer when others are removed. With the place as key, React would reuse
 * the wrong input after a removal from the middle.
 */
type Option = { key: string; text: string }
const newOption = (): Option => ({ key: newKey(), text: '' })
/**
 * A function, so that each fresh start gets options with new keys.
 */
const START = () => ({
  question: '',
  options: [newOption(), newOption()],
  isMultiple: false,
  isAnonymous: false,
})

/**
 * Holds in three places: sending needs this many filled answers, the remove buttons vanish at this
 * many lines, and only lines beyond these take the focus when they appear, which leaves it on the
 * question at first.
 */
const FEWEST = 2
/**
 * At this many lines the button for adding another disappears.
 */
const MOST = 10

/** Keeps what was written until the poll exists. */
export function PollCreator({ of, onCrear, onCerrar }: PollCreatorProps) {
  const form = useWriteForm(START, { of })
  const { question, options, isMultiple, isAnonymous } = form.fields
  const { busy, run } = useBusy<void>()
  const pregunta = question.trim()
  // Blank lines are left out, so "Sí", "  " and "No" make two answers, enough to send. The rest go
  // as typed: only the question loses its outer spaces.
  const answers = options.map(({ text }) => text).filter(text => text.trim())
  // Edits receive the options as they are at the time of the change, so two quick ones build on
  // each other.
  const setOptions = (edit: (all: Option[]) => Option[]) =>
    form.change(now => ({ options: edit(now.options) }))
  const create = async () => {
    // A falsy answer leaves every field in place for another try. The filling goes along as the
    // handler's last argument.
    if (await onCrear(pregunta, answers, null, isMultiple, isAnonymous, form.filling)) form.reset()
  }

  return (
    <form
      className="flex flex-col gap-3 p-4"
      onKeyDown={goOnWithEnter}
      onSubmit={event => {
        event.preventDefault()
        // React passes submit events up through the component tree, even out of a portal; a form
        // further up would otherwise take this one for its own.
        event.stopPropagation()
        // The same condition that disables the submit button, checked again for any submit that
        // doesn't come from it.
        if (pregunta && answers.length >= FEWEST) void run(create)
      }}
    >
      <header className="-mt-1 -mr-1.5 flex items-center gap-2">
        <BarChart3 className="size-4 text-primary-ink" aria-hidden />
        <h3 className="flex-1 font-semibold">Crear encuesta</h3>
        <Button variant="ghost" size="icon" aria-label="Cerrar" onClick={onCerrar}>
          <X />
        </Button>
      </header>
      <Input
        autoFocus
        value={question}
        maxLength={500}
        onChange={event => form.change({ question: event.target.value })}
        placeholder="Pregunta de la encuesta"
        aria-label="Pregunta de la encuesta"
      />
      <div className="flex flex-col gap-1.5">
        {options.map(({ key, text }, place) => {
          // Numbered by place, so after "Opción 2" is removed the third line takes over that name
          // while keeping its key and text.
          const name = `Opción ${place + 1}`
          return (
            <div key={key} className="flex gap-1">
              <Input
                // One that was just added is there to be filled in.
                autoFocus={place >= FEWEST}
                value={text}
                maxLength={200}
                onChange={({ target }) =>
                  setOptions(all => all.map(one => (one.key === key ? { key, text: target.value } : one)))
                }
                placeholder={name}
                aria-label={name}
              />
              {options.length > FEWEST && (
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Quitar ${name}`}
                  onClick={() => setOptions(all => all.filter(one => one.key !== key))}
                >
                  <Trash2 />
                </Button>
              )}
            </div>
          )
        })}
        {options.length < MOST && (
          <Button
            variant="ghost"
            size="small"
            className="self-start"
            onClick={() => setOptions(all => [...all, newOption()])}
          >
            <Plus /> Agregar opción
          </Button>
        )}
      </div>
      <SwitchField
        label="Opción múltiple"
        checked={isMultiple}
        onCheckedChange={isMultiple => form.change({ isMultiple })}
      />
      <SwitchField
        label="Anónima"
        checked={isAnonymous}
        onCheckedChange={isAnonymous => form.change({ isAnonymous })}
      />
      <SubmitButton busy={busy} busyText="Creando..." disabled={!pregunta || answers.length < FEWEST}>
        Crear encuesta
      </SubmitButton>
    </form>
  )
}

/** To the next line: with two answers it would send what may be half a poll to everybody. */
function goOnWithEnter(event: KeyboardEvent<HTMLFormElement>) {
  // In document order: the question, then the answers. The placeholder tells these lines from
  // other inputs, so a new text field needs one to join in.
  const lines = [...event.currentTarget.querySelectorAll<HTMLElement>('input[placeholder]')]
  const place = lines.indexOf(event.target as HTMLElement)
  // A target outside the lines gives -1 and keeps its usual Enter: buttons can still be pressed
  // with it.
  if (event.key !== 'Enter' || place < 0) return
  // Stops the browser from submitting the form. It applies on the last line too, where there is no
  // next one and the focus stays put.
  event.preventDefault()
  lines[place + 1]?.focus()
}
