/*
 * Draws a labelled textarea with a character count, and a menu that writes placeholders into it.
 * The caller holds the text: typing and inserting both end in `onChange`. Inserting works on the
 * textarea element itself, since the place to write at is its selection, which isn't kept in React
 * state.
 */
import { Braces } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { Button } from '@/ui/Button'
import { Field, Textarea } from '@/ui/Field'
import { Menu, MenuItem } from '@/ui/Menu'

/** Placeholders that belong together, each as it is written: "{{nombre}}". */
export type VariableGroup = { titulo: string; variables: { variable: string; descripcion: string }[] }

type TextWithVariablesProps = {
  label: string
  value: string
  onChange: (text: string) => void
  groups: VariableGroup[]
  maxLength: number
  error?: string
  placeholder?: string
  rows?: number
  hint?: ReactNode
}

/** A message to write, with the placeholders that it may hold at hand. */
export function TextWithVariables(props: TextWithVariablesProps) {
  const { label, value, onChange, groups, maxLength, error, placeholder, rows = 5, hint } = props
  const field = useRef<HTMLTextAreaElement>(null)
  // False until the textarea has first had the focus. Before that its selection says nothing about
  // where the user wants to write, so a placeholder goes to the end.
  const hasCaret = useRef(false)
  const insert = (variable: string) => {
    const text = field.current
    if (!text) return
    const end = text.value.length
    // Equal ends insert, different ends replace what is selected: with the caret at 5 in "Hola !",
    // "{{nombre}}" makes "Hola {{nombre}}!".
    const [from, to] = hasCaret.current ? [text.selectionStart, text.selectionEnd] : [end, end]
    // The next one goes in after this one.
    text.setRangeText(variable, from, to, 'end')
    // `setRangeText` fires no input event, so the caller has to be told here. The element already
    // shows the text that comes back as `value`, so the caret stays where it was put.
    onChange(text.value)
  }
  return (
    <div className="relative">
      <Field
        label={label}
        required
        error={error}
        hint={
          <span className="flex justify-between gap-3">
            <span>{hint}</span>
            <span className="tabular-nums">
              {value.length}/{maxLength}
            </span>
          </span>
        }
      >
        <Textarea
          ref={field}
          rows={rows}
          maxLength={maxLength}
          placeholder={placeholder}
          value={value}
          onFocus={() => {
            // Not reset on blur: a textarea keeps its selection when the focus goes to the menu,
            // and `insert` still needs it then.
            hasCaret.current = true
          }}
          onChange={event => onChange(event.target.value)}
        />
      </Field>
      <div className="absolute -top-1.5 right-0">
        <Menu
          trigger={
            <Button variant="ghost" size="small" className="text-primary-ink">
              <Braces />
              Insertar variable
            </Button>
          }
        >
          {groups.map(({ titulo, variables }) => (
            <div key={titulo}>
              <p className="px-2 pt-2 pb-1 font-medium text-muted-foreground text-xs">{titulo}</p>
              {variables.map(({ variable, descripcion }) => (
                <MenuItem key={variable} onClick={() => insert(variable)}>
                  <span className="flex min-w-0 flex-col">
                    <span className="font-medium">{variable}</span>
                    <span className="text-muted-foreground text-xs">{descripcion}</span>
                  </span>
                </MenuItem>
              ))}
            </div>
          ))}
        </Menu>
      </div>
    </div>
  )
}
