/*
 * The searchable list that takes the place of the plain assignee button after its first click. It
 * turns users into text options, puts the choice of nobody in front, and turns the picked option
 * back into an id or null for `onChange`.
 */
import { Combobox } from '@base-ui/react/combobox'
import { ChevronsUpDown } from 'lucide-react'
import { type AssigneeComboboxProps, nameOf, triggerClass } from '@/crm/contacts/list/AssigneeCombobox'
import { useFieldTie } from '@/ui/fieldTie'
import { optionMatches, type PickerOption } from '@/ui/pickers/options'
import { PickerChoices, PickerEmpty, PickerPopup, PickerSearch } from '@/ui/pickers/PickerPopup'

/**
 * Its '' is what a null or missing `value` is turned into, so this option shows as chosen when
 * nobody is assigned.
 */
const NOBODY: PickerOption = { value: '', label: 'Sin asignar' }

/** The list behind an assignee, open from the start. */
export function AssigneeList(props: AssigneeComboboxProps) {
  const tie = useFieldTie()
  const { usuarios, value, onChange } = props
  // Ids become strings to be options and numbers again when picked: '12' gives 12, and '' gives 0
  // and so null. An event without an option is ignored, so it can't unassign anybody.
  const options = [NOBODY, ...usuarios.map(({ id, name }) => ({ value: String(id), label: name }))]
  const name = nameOf(props)
  return (
    <Combobox.Root
      defaultOpen
      items={options}
      value={options.find(option => option.value === String(value ?? '')) ?? null}
      isItemEqualToValue={(item, other) => item.value === other.value}
      onValueChange={option => option && onChange(Number(option.value) || null)}
      filter={(option, search) => optionMatches(option, search)}
    >
      <Combobox.Trigger {...tie} aria-label={name} className={triggerClass(props)}>
        <span className="truncate">{name}</span>
        <ChevronsUpDown className="size-3.5 shrink-0 opacity-60" aria-hidden />
      </Combobox.Trigger>
      <PickerPopup label="Usuarios" className="w-64">
        <PickerSearch placeholder="Buscar usuario..." />
        <PickerEmpty>Sin resultados</PickerEmpty>
        <PickerChoices className="max-h-72" />
      </PickerPopup>
    </Combobox.Root>
  )
}
