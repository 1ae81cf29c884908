import { plainText } from '@/lib/plainText'

export type PickerOption = {
  value: string
  label: string
  /** A second line in the list, such as a tax number. */
  note?: string
  /** Stands as a dot before the label. */
  color?: string
}

/** Thousands of options are asked the same at every key. */
const texts = new WeakMap<PickerOption, string>()
let asked = { search: '', part: '' }

/** Whether an option's texts hold the typed one; with `alsoValue`, its value counts too. */
export function optionMatches(option: PickerOption, search: string, alsoValue = false): boolean {
  if (asked.search !== search) asked = { search, part: plainText(search) }
  const { part } = asked
  return part === '' || textOf(option).includes(part) || (alsoValue && plainText(option.value).includes(part))
}

function textOf(option: PickerOption): string {
  let text = texts.get(option)
  if (text === undefined) {
    text = plainText(`${option.label} ${option.note ?? ''}`)
    texts.set(option, text)
  }
  return text
}
