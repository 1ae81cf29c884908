/*
 * Chooses the control for one catalogue field by its kind and reports each change as a plain
 * value: a string, a boolean or a list of strings. It keeps no value itself, so what is shown is
 * what the form passes in. The exception is Texts, which holds the text being typed until it is
 * added to the list.
 */
import { Plus, X } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import type { EntryField } from '@/shell/catalogue/catalogue'
import { Button } from '@/ui/Button'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type EntryInputProps = {
  field: EntryField
  id?: string
  /**
   * Has to be defined for the kinds shown as text, since String(undefined) would put the word
   * undefined into the control.
   */
  value: unknown
  error?: string
  autoFocus: boolean
  onChange: (value: unknown) => void
}

export function EntryInput({ field, id, value, error, autoFocus, onChange }: EntryInputProps) {
  const { label, needed } = field
  switch (field.kind) {
    case 'color':
      return (
        <ColorField
          label={label}
          error={error}
          swatches={field.swatches}
          value={String(value)}
          onChange={onChange}
        />
      )
    case 'flag':
      return <SwitchField label={label} error={error} checked={Boolean(value)} onCheckedChange={onChange} />
    case 'choice':
      return (
        <Field label={label} required={Boolean(needed)} error={error}>
          <NativeSelect
            placeholder={field.placeholder}
            options={[...field.options]}
            value={String(value)}
            onChange={event => onChange(event.target.value)}
          />
        </Field>
      )
    // The cast checks nothing: the form must supply an array here, as Texts calls includes and map
    // on it.
    case 'texts':
      return (
        <Texts
          label={label}
          addText={field.addText}
          error={error}
          texts={value as string[]}
          onChange={onChange}
        />
      )
    // A field without a kind ends here, such as the name and code of a bank. This is the one
    // control that receives id and autoFocus.
    default:
      return (
        <Field label={label} required={Boolean(needed)} error={error}>
          <Input
            id={id}
            autoFocus={autoFocus}
            placeholder={field.placeholder}
            value={String(value)}
            onChange={event => onChange(event.target.value)}
          />
        </Field>
      )
  }
}

type TextsProps = {
  label: string
  addText: string
  error?: string
  texts: string[]
  onChange: (texts: string[]) => void
}

function Texts({ label, addText, error, texts, onChange }: TextsProps) {
  // Text not yet added; the form knows nothing of it until add runs.
  const [next, setNext] = useState('')
  const add = () => {
    const text = next.trim()
    // Blank and repeated texts are dropped, and the input is emptied either way: ' VIP ' added to
    // ['VIP'] changes nothing, while 'vip' is added because case counts. Texts must stay unique,
    // since each one is its own React key and removal filters by value.
    if (text && !texts.includes(text)) onChange([...texts, text])
    setNext('')
  }
  const addByKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return
    // Enter in an input would otherwise submit the form around it instead of adding the text.
    event.preventDefault()
    add()
  }
  return (
    <div className="flex flex-col gap-2">
      <Field label={label} error={error}>
        <Input
          value={next}
          onChange={event => setNext(event.target.value)}
          onKeyDown={addByKey}
          // Whoever saves without adding the last one means it too.
          onBlur={add}
        />
      </Field>
      <Button variant="outline" size="small" className="self-start" disabled={!next.trim()} onClick={add}>
        <Plus aria-hidden />
        {addText}
      </Button>
      <ul className="flex flex-wrap gap-1.5">
        {texts.map(text => (
          <li key={text} className="flex items-center gap-1 rounded-md border border-border bg-card pl-2">
            {text}
            <button
              type="button"
              aria-label={`Quitar ${text}`}
              className="rounded-sm p-1.5 text-muted-foreground hover:text-foreground max-phone:p-3"
              onClick={() => onChange(texts.filter(one => one !== text))}
            >
              <X className="size-3.5" aria-hidden />
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}
