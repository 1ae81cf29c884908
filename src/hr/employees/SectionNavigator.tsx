/*
 * Lists the form's sections as toggle buttons, with a count of the open ones and one button that
 * opens or closes them all. Which sections are open belongs to the parent: a press only calls
 * `onToggle` or `onAll`, and the marks change when a new `open` comes in.
 */
import clsx from 'clsx'
import { Check } from 'lucide-react'
import type { FileSection, SectionKey } from '@/hr/employees/fileFields'
import { Button } from '@/ui/Button'

type SectionNavigatorProps = {
  sections: readonly FileSection[]
  open: readonly SectionKey[]
  onToggle: (key: SectionKey) => void
  onAll: (open: boolean) => void
}

/** The parts of the long form, each a press away. */
export function SectionNavigator({ sections, open, onToggle, onAll }: SectionNavigatorProps) {
  // Compares only lengths, so `open` must hold no key twice and none that `sections` lacks. With 3
  // of 11 open the button asks `onAll(true)`; with 11 of 11 it asks `onAll(false)`.
  const hasAll = open.length === sections.length
  return (
    <nav aria-label="Secciones del Formulario" className="card flex flex-col gap-1 p-3">
      <p className="px-2 font-semibold">Secciones del Formulario</p>
      <p className="px-2 text-muted-foreground text-sm">
        {open.length} de {sections.length} activas
      </p>
      <ul className="my-1 grid grid-cols-1 gap-0.5 max-phone:grid-cols-2">
        {sections.map(({ key, title, icon: Icon, required }) => {
          // An open section shows the check and a closed one the asterisk if it is required, never
          // both. Being required doesn't stop a press here from closing it.
          const isOpen = open.includes(key)
          return (
            <li key={key}>
              <button
                type="button"
                aria-pressed={isOpen}
                onClick={() => onToggle(key)}
                className={clsx(
                  'flex min-h-9 w-full items-center gap-2 rounded-sm px-2 py-1.5 text-left text-sm hover:bg-muted',
                  isOpen && 'bg-primary-soft font-medium text-primary-ink',
                )}
              >
                <Icon className="size-4 shrink-0" aria-hidden />
                <span className="min-w-0 flex-1">{title}</span>
                {isOpen ? (
                  <Check className="size-4 shrink-0" aria-hidden />
                ) : (
                  required && <span className="text-error-ink">*</span>
                )}
              </button>
            </li>
          )
        })}
      </ul>
      <Button variant="outline" onClick={() => onAll(!hasAll)}>
        {hasAll ? 'Ocultar todas' : 'Mostrar todas'}
      </Button>
    </nav>
  )
}
