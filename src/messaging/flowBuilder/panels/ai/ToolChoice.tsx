/*
 * Draws the checklist of tools an AI agent may use, grouped as in `AI_TOOLS`. It keeps no state:
 * the ticks come from `chosen`, and each tick or button press hands the complete new list, not a
 * difference, to `onChange`.
 */
import { AI_TOOL_NAMES, AI_TOOLS } from '@/messaging/model/flows'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'

type ToolChoiceProps = { chosen: readonly string[]; onChange: (names: string[]) => void }

/** What an AI agent may do by itself. */
export function ToolChoice({ chosen, onChange }: ToolChoiceProps) {
  // One missing name makes this false, so the button then picks every tool; it clears the list
  // only when none is missing.
  const hasAll = AI_TOOL_NAMES.every(name => chosen.includes(name))
  // A tick filters `AI_TOOL_NAMES` instead of editing `chosen`, so the new list keeps the
  // catalogue's order, repeats nothing that the catalogue does not repeat and drops names it does
  // not know.
  return (
    <fieldset className="flex flex-col gap-3">
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">
        🔧 Herramientas ({chosen.length} de {AI_TOOL_NAMES.length})
      </legend>
      {AI_TOOLS.map(({ titulo, items }) => (
        <div key={titulo} className="flex flex-col gap-1">
          <span className="font-medium text-sm">{titulo}</span>
          {items.map(({ name, label }) => (
            <CheckboxField
              key={name}
              label={label}
              checked={chosen.includes(name)}
              onCheckedChange={isChosen =>
                onChange(AI_TOOL_NAMES.filter(one => (one === name ? isChosen : chosen.includes(one))))
              }
            />
          ))}
        </div>
      ))}
      <Button
        size="small"
        variant="outline"
        className="self-start"
        onClick={() => onChange(hasAll ? [] : [...AI_TOOL_NAMES])}
      >
        {hasAll ? 'Quitar todas' : 'Elegir todas'}
      </Button>
    </fieldset>
  )
}
