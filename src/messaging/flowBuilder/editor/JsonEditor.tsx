import { useState } from 'react'
import type { NodeConfig } from '@/messaging/model/flows'
import { isRecord, isSame } from '@/shell/forms/edits'
import { Field, Textarea } from '@/ui/Field'

type JsonEditorProps = {
  config: NodeConfig
  onChange: (config: NodeConfig) => void
  /** Whether what stands there can be stored. */
  onJudged: (isSound: boolean) => void
}

function read(text: string): NodeConfig | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return isRecord(value) ? value : undefined
  } catch {
    return undefined
  }
}

/** A configuration as text. Half-written text stays; only a whole object becomes the configuration. */
export function JsonEditor({ config, onChange, onJudged }: JsonEditorProps) {
  const [typed, setTyped] = useState<{ text: string; config?: NodeConfig }>()
  const isMine = typed && (!typed.config || isSame(typed.config, config))
  return (
    <Field
      label="Configuración (JSON)"
      error={isMine && !typed.config ? 'Escribe un objeto JSON válido.' : undefined}
    >
      <Textarea
        rows={8}
        className="font-mono"
        spellCheck={false}
        value={isMine ? typed.text : JSON.stringify(config, null, 2)}
        onChange={({ target: { value: text } }) => {
          const next = read(text)
          setTyped({ text, config: next })
          onJudged(next !== undefined)
          if (next) onChange(next)
        }}
      />
    </Field>
  )
}
