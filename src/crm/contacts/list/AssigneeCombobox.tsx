/*
 * Shows who looks after a contact as a light button and brings in the searchable list only after a
 * click. The first click swaps the button for the list component, which opens by itself, so one
 * click is enough. The name and the classes are worked out by two helpers that the list's own
 * trigger uses too, which keeps the button from changing its look in the swap. Clicks stop at the
 * wrapper.
 */
import clsx from 'clsx'
import { ChevronsUpDown } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import type { Assignee } from '@/crm/contacts/contactRow'
import { onDemand } from '@/ui/onDemand'

export type AssigneeComboboxProps = {
  usuarios: readonly Assignee[]
  value?: number | null
  onChange: (id: number | null) => void
  placeholder?: string
  className?: string
}

/**
 * The plain trigger is given as the second argument, without a click handler, to stand where the
 * list will be.
 */
const OpenCombobox = onDemand<AssigneeComboboxProps>(
  () => import('@/crm/contacts/list/AssigneeList').then(file => file.AssigneeList),
  props => <AssigneeTrigger {...props} />,
)

/** Who looks after a contact. A list has one in each row: what opens is made when somebody opens it. */
export function AssigneeCombobox(props: AssigneeComboboxProps) {
  // Never goes back to false: once opened, a row keeps the full list component.
  const [isUsed, setIsUsed] = useState(false)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only keeps what happens here from the row underneath
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <span className="contents" onClick={event => event.stopPropagation()}>
      {isUsed ? <OpenCombobox {...props} /> : <AssigneeTrigger {...props} onClick={() => setIsUsed(true)} />}
    </span>
  )
}

type AssigneeTriggerProps = Pick<AssigneeComboboxProps, 'usuarios' | 'value' | 'placeholder' | 'className'> &
  Pick<ComponentProps<'button'>, 'onClick'>

function AssigneeTrigger({ onClick, ...props }: AssigneeTriggerProps) {
  const name = nameOf(props)
  return (
    <button type="button" aria-label={name} className={triggerClass(props)} onClick={onClick}>
      <span className="truncate">{name}</span>
      <ChevronsUpDown className="size-3.5 shrink-0 opacity-60" aria-hidden />
    </button>
  )
}

/**
 * An id that isn't among `usuarios` reads like no assignee, since both end at the placeholder.
 */
export const nameOf = ({ usuarios, value, placeholder = 'Asignar...' }: AssigneeTriggerProps) =>
  usuarios.find(({ id }) => id === value)?.name ?? placeholder

/**
 * A given `className` replaces the default widths and text sizes instead of adding to them.
 */
export const triggerClass = ({ value, className }: AssigneeTriggerProps) =>
  clsx(
    'flex h-8 min-w-0 items-center justify-between gap-1.5 rounded-sm px-2 text-left hover:bg-muted max-phone:h-11',
    !value && 'text-muted-foreground',
    className ?? 'phone:-ml-2 phone:w-36 xl:w-46 font-normal max-phone:flex-1 max-phone:text-sm',
  )
