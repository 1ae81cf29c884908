export type PickerOption = { value: string; label: string }

const holds = (text: string, part: string) => text.toLowerCase().includes(part)

/** Whether an option's label holds the typed text; with `alsoValue`, its value counts too. */
export function optionMatches({ value, label }: PickerOption, search: string, alsoValue = false): boolean {
  const part = search.trim().toLowerCase()
  return holds(label, part) || (alsoValue && holds(value, part))
}
