import { useEffect, useState } from 'react'
import { useFieldTie } from '@/ui/fieldTie'
import type { PickerOption } from '@/ui/pickers/options'
import { SearchableSelect, SelectedText, selectTrigger } from '@/ui/pickers/SearchableSelect'

/** What every line offers, made once for all of them. */
export type Choices = { options: PickerOption[]; byValue: ReadonlyMap<string, PickerOption> }

export const choicesOf = (options: PickerOption[]): Choices => ({
  options,
  byValue: new Map(options.map(option => [option.value, option])),
})

type ProductChoiceProps = { value: string; choices: Choices; onChoose: (producto_id: string) => void }

const PLACEHOLDER = 'Seleccionar producto'

/** The product of a line. Two hundred lists of thousands of products would hold the page up: each comes when it is opened. */
export function ProductChoice({ value, choices, onChoose }: ProductChoiceProps) {
  const [isOpened, setOpened] = useState(false)
  const tie = useFieldTie()
  // Whoever opens it begins to type at once.
  useEffect(() => void SearchableSelect.fetch(), [])
  if (isOpened)
    return (
      <SearchableSelect
        defaultOpen
        value={value}
        placeholder={PLACEHOLDER}
        options={choices.options}
        onValueChange={onChoose}
      />
    )
  return (
    <button
      type="button"
      role="combobox"
      aria-expanded={false}
      aria-controls={undefined}
      {...tie}
      className={selectTrigger()}
      onClick={() => setOpened(true)}
      onKeyDown={({ key }) => key === 'ArrowDown' && setOpened(true)}
    >
      <SelectedText chosen={choices.byValue.get(value)} placeholder={PLACEHOLDER} />
    </button>
  )
}
