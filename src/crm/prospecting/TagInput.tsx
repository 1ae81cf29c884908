/*
 * Lets the user build a list of short texts, shown as chips in front of a text field. The parent
 * owns the list and gets a new array through onChange; the component itself keeps just the
 * unfinished text. A comma, Enter and blur all end in add, while the chips' buttons and Backspace
 * take tags out.
 */
import { X } from 'lucide-react'
import { useState } from 'react'
import { afterPress } from '@/lib/afterPress'

type TagInputProps = {
  value: string[]
  onChange: (value: string[]) => void
  placeholder?: string
  'aria-label'?: string
}

/** A list of free texts: Enter, a comma or leaving the field adds what was typed; a pasted list adds all of its parts. */
export function TagInput({ value, onChange, placeholder, 'aria-label': label = placeholder }: TagInputProps) {
  const [text, setText] = useState('')
  // Without an argument it takes the field's text. With value ['Gerente'] and 'Gerente, , Socio'
  // the blank part drops out, the Set drops the repeat, and onChange gets ['Gerente', 'Socio'].
  const add = (typed = text) => {
    const tags = typed.split(',').map(tag => tag.trim())
    const added = [...new Set([...value, ...tags.filter(Boolean)])]
    // The value has to be free of duplicates, as lengths are compared here and each tag is also
    // its React key. Nothing new means no onChange, yet the field is emptied.
    if (added.length > value.length) onChange(added)
    setText('')
  }
  return (
    <div className="control flex h-auto min-h-control flex-wrap items-center gap-1 py-1">
      {value.map(tag => (
        <span
          key={tag}
          className="inline-flex max-w-full items-center gap-0.5 rounded-sm bg-muted pl-1.5 text-xs"
        >
          <span className="truncate">{tag}</span>
          <button
            type="button"
            aria-label={`Quitar ${tag}`}
            onClick={() => onChange(value.filter(other => other !== tag))}
            className="p-1 text-muted-foreground hover:text-foreground max-phone:p-2"
          >
            <X className="size-3" />
          </button>
        </span>
      ))}
      <input
        value={text}
        aria-label={label}
        placeholder={value.length ? undefined : placeholder}
        // Keyboards on screens don't say which key was pressed.
        onChange={({ target }) => (target.value.includes(',') ? add(target.value) : setText(target.value))}
        onBlur={() => afterPress(add)}
        onKeyDown={event => {
          if (event.key === 'Enter') {
            // Otherwise Enter would submit a form around the field.
            event.preventDefault()
            add()
          } else if (event.key === 'Backspace' && text === '' && value.length) onChange(value.slice(0, -1))
        }}
        className="min-w-24 flex-1 bg-transparent outline-none placeholder:text-muted-foreground"
      />
    </div>
  )
}
