import { readConfig } from '@/messaging/flowBuilder/editor/workingCopy'
import type { NodeConfig } from '@/messaging/model/flows'
import { isSame } from '@/shell/forms/edits'
import { Field, Textarea } from '@/ui/Field'

type JsonEditorProps = {
  config: NodeConfig
  /** As somebody left it, which may be half an object. */
  typed: string | undefined
  /** Without a configuration where the text is none. */
  onChange: (typed: string, config?: NodeConfig) => void
}

/** A configuration as text. Half-written text stays; only a whole object becomes the configuration. */
export function JsonEditor({ config, typed, onChange }: JsonEditorProps) {
  const meant = typed === undefined ? undefined : readConfig(typed)
  const isTyped = typed !== undefined && (!meant || isSame(meant, config))
  return (
    <Field
      label="Configuración (JSON)"
      error={typed !== undefined && !meant ? 'Escribe un objeto JSON válido.' : undefined}
    >
      <Textarea
        rows={8}
        className="font-mono"
        spellCheck={false}
        value={isTyped ? typed : JSON.stringify(config, null, 2)}
        onChange={({ target }) => onChange(target.value, readConfig(target.value))}
      />
    </Field>
  )
}
