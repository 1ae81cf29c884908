import { plainText } from '@/lib/plainText'

export type PickerOption = {
  value: string
  label: string
  /** A second line in the list, such as a tax number. */
  note?: string
  /** Stands as a dot before the label. */
  color?: string
}

/** Whether an option's texts hold the typed one; with `alsoValue`, its value counts too. */
export function optionMatches(option: PickerOption, search: string, alsoValue = false): boolean {
  const part = plainText(search)
  const { value, label, note = '' } = option
  return (
    part === '' ||
    plainText(`${label} ${note}`).includes(part) ||
    (alsoValue && plainText(value).includes(part))
  )
}
