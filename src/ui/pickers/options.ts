import { plainText } from '@/lib/plainText'

export type PickerOption = { value: string; label: string }

/** Whether an option's label holds the typed text; with `alsoValue`, its value counts too. */
export function optionMatches({ value, label }: PickerOption, search: string, alsoValue = false): boolean {
  const part = plainText(search)
  return part === '' || plainText(label).includes(part) || (alsoValue && plainText(value).includes(part))
}
