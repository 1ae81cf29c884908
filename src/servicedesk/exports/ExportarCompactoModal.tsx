/*
 * Lets the user pick the columns of a compact export, by preset or one switch at a time. The set
 * `chosen` is the only state: the switches, the pressed preset and the number on the export button
 * are all derived from it. A preset replaces the whole set, a switch changes one entry. The dialog
 * doesn't close itself on export; `open` belongs to the caller.
 */
import { useState } from 'react'
import { counted } from '@/lib/format'
import {
  COMPACT_KEYS,
  type CompactField,
  compactFields,
  compactPresets,
} from '@/servicedesk/exports/compactFields'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { SwitchField } from '@/ui/Switch'

type ExportarCompactoModalProps = {
  open: boolean
  onClose: () => void
  /** How many incidents there will be. */
  count: number
  /**
   * Gets the fields in the order of COMPACT_KEYS, whatever the order of choosing. The list is
   * never empty, because the button is disabled while nothing is chosen.
   */
  onExport: (fields: CompactField[]) => void
}

/**
 * `as const` keeps the names as literal types, so that they can index `compactPresets` and a
 * misspelt one fails to compile.
 */
const PRESETS = [
  ['minimal', 'Mínimo'],
  ['standard', 'Estándar'],
  ['complete', 'Completo'],
] as const

/** Which columns a compact workbook gets. The choice stands for the next one too. */
export function ExportarCompactoModal({ open, onClose, count, onExport }: ExportarCompactoModalProps) {
  // The choice lasts as long as the component stays mounted; changing `open` alone doesn't reset
  // it to the standard preset.
  const [chosen, setChosen] = useState<ReadonlySet<CompactField>>(new Set(compactPresets.standard))
  const toggle = (field: CompactField, on: boolean) => {
    // The change is made on a copy. React compares state by identity, so altering `chosen` itself
    // and setting it again would not draw the dialog anew.
    const next = new Set(chosen)
    if (on) next.add(field)
    else next.delete(field)
    setChosen(next)
  }
  // Equal size and every field present mean the same set, in any order, as long as a preset holds
  // no duplicates. The standard preset has 11 fields: switch one off and the sizes differ, switch
  // it on again and the preset shows as pressed once more.
  const isPreset = (fields: readonly CompactField[]) =>
    fields.length === chosen.size && fields.every(field => chosen.has(field))
  return (
    <Dialog
      open={open}
      onOpenChange={next => !next && onClose()}
      title="Exportación compacta"
      description={`${counted(count, 'incidente')}, solo con los campos que elijas.`}
      className="max-w-2xl"
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <Button
            disabled={chosen.size === 0}
            onClick={() => onExport(COMPACT_KEYS.filter(field => chosen.has(field)))}
          >
            Exportar {counted(chosen.size, 'campo')}
          </Button>
        </>
      }
    >
      <fieldset className="mb-4 flex flex-wrap gap-2">
        <legend className="sr-only">Campos a la vez</legend>
        {PRESETS.map(([preset, label]) => (
          <Button
            key={preset}
            variant={isPreset(compactPresets[preset]) ? 'secondary' : 'outline'}
            aria-pressed={isPreset(compactPresets[preset])}
            onClick={() => setChosen(new Set(compactPresets[preset]))}
          >
            {label}
          </Button>
        ))}
      </fieldset>
      <div className="grid phone:grid-cols-2 gap-x-6 gap-y-4">
        {Object.entries(compactFields).map(([group, fields]) => (
          <fieldset key={group} className="flex flex-col gap-2.5">
            <legend className="mb-2 font-semibold">{group}</legend>
            {(Object.entries(fields) as [CompactField, string][]).map(([field, label]) => (
              <SwitchField
                key={field}
                label={label}
                checked={chosen.has(field)}
                onCheckedChange={on => toggle(field, on)}
              />
            ))}
          </fieldset>
        ))}
      </div>
    </Dialog>
  )
}
