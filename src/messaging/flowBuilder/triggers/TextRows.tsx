/*
 * Edits a list of short texts that the parent owns: typing, adding and removing each pass a new
 * array to onChange, and the rows follow once it comes back as texts. What it holds itself is the
 * row keys and a ref to the list, which finds the input to focus.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useRef } from 'react'
import { useLineKeys } from '@/lib/useLineKeys'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'

type TextRowsProps = {
  title: string
  texts: string[]
  onChange: (texts: string[]) => void
  placeholder: string
  error?: string
  /** Enter begins another one. */
  addsOnEnter?: boolean
}

/** In a long dialog the list can stand out of sight. */
const showIt = (complaint: HTMLElement | null) => complaint?.scrollIntoView({ block: 'center' })

/** One or more short texts. The last one stays. */
export function TextRows({ title, texts, onChange, placeholder, error, addsOnEnter }: TextRowsProps) {
  // The text can't serve as key: it changes with every keystroke, and a new key would remount the
  // input and lose the focus.
  const keys = useLineKeys(texts)
  const list = useRef<HTMLUListElement>(null)
  const add = () => {
    onChange([...texts, ''])
    // The new input exists only after the parent has rendered the longer array, so the focus waits
    // for a later task.
    setTimeout(() => list.current?.querySelector<HTMLElement>('li:last-child input')?.focus())
  }
  return (
    <section className="flex flex-col gap-2">
      <header className="flex items-center justify-between gap-2 font-medium text-muted-foreground text-sm">
        {title}
        <Button size="small" variant="outline" onClick={add}>
          <Plus /> Añadir
        </Button>
      </header>
      {error && (
        <p role="alert" ref={showIt} className="text-error-ink text-xs">
          {error}
        </p>
      )}
      <ul ref={list} className="flex flex-col gap-2">
        {texts.map((text, at) => (
          <li key={keys[at]} className="flex gap-2">
            <Input
              aria-label={`${title} ${at + 1}`}
              value={text}
              maxLength={200}
              placeholder={placeholder}
              onChange={event =>
                onChange(texts.map((one, place) => (place === at ? event.target.value : one)))
              }
              onKeyDown={event => {
                // While an input method is composing, Enter accepts the suggested word and must
                // not add a row.
                if (!addsOnEnter || event.key !== 'Enter' || event.nativeEvent.isComposing) return
                // Inside a form, as in TriggerZone, Enter would otherwise submit it.
                event.preventDefault()
                add()
              }}
            />
            {texts.length > 1 && (
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Eliminar ${at + 1}`}
                onClick={() => onChange(texts.filter((_, place) => place !== at))}
              >
                <Trash2 />
              </Button>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}
