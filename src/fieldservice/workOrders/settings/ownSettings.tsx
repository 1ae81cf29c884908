/*
 * Binds the plain controls to a block: each component reads its setting from `bloque` under a key
 * and reports an object with that one key, which the parent has to merge into the block. A stored
 * value of the wrong type isn't shown; the usual one takes its place until somebody changes it.
 */
import type { BlockSettingsProps } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import { NumberSetting, numberIn, SwitchRow } from '@/fieldservice/workOrders/settings/controls'
import { Field, NativeSelect } from '@/ui/Field'

type OwnSettingProps = BlockSettingsProps & {
  /** The block's key that holds the setting. */
  name: string
  label: string
}

/** Each under the key that it switches. */
export const OwnSwitches = ({
  bloque,
  onChange,
  labels,
}: BlockSettingsProps & { labels: Record<string, string> }) =>
  Object.entries(labels).map(([name, label]) => (
    <SwitchRow key={name} label={label} value={bloque[name]} onChange={isOn => onChange({ [name]: isOn })} />
  ))

type OwnNumberProps = OwnSettingProps & { usual: number; zero?: boolean; min?: number; max?: number }

/**
 * `camposDinamicos` is taken out here because `NumberSetting` passes props that it doesn't know on
 * to its input.
 */
export const OwnNumber = ({
  bloque,
  onChange,
  camposDinamicos: _,
  name,
  usual,
  ...field
}: OwnNumberProps) => (
  <NumberSetting
    {...field}
    value={numberIn(bloque[name], usual)}
    fallback={usual}
    onChange={entered => onChange({ [name]: entered })}
  />
)

type OwnChoiceProps<Value> = OwnSettingProps & { usual: Value; options: { value: Value; label: string }[] }

/** What is chosen is written as it stands in the options. */
export function OwnChoice<Value extends string | number>(props: OwnChoiceProps<Value>) {
  // A select speaks in text, so the choice is looked up again by its text: with options 1 and 2,
  // picking '2' writes the number 2.
  const { bloque, onChange, name, label, usual, options } = props
  const stored = bloque[name]
  return (
    <Field label={label}>
      <NativeSelect
        value={typeof stored === typeof usual ? String(stored) : usual}
        options={options}
        onChange={({ target }) =>
          onChange({ [name]: options.find(({ value }) => String(value) === target.value)?.value })
        }
      />
    </Field>
  )
}
