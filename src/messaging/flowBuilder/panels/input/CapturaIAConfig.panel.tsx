/*
 * Lets the user choose which data the AI conversation should collect, kept as a list of names
 * under config.campos. CapturaIAConfig lays out the panel, and Captured, inside it, reads and
 * writes config through usePanel. Buttons switch names on and off, and a text input adds names of
 * one's own; both ways end in toggle, which stores a new list. The typed text is local state until
 * it is added.
 */
import { useState } from 'react'
import { afterPress } from '@/lib/afterPress'
import { plainText } from '@/lib/plainText'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Outputs } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

/**
 * The first item of each pair is the name that goes into config.campos, the second is what the
 * button says.
 */
const PREDEFINED = [
  ['nombre', '👤 Nombre'],
  ['email', '📧 Email'],
  ['telefono', '📱 Teléfono'],
  ['direccion', '📍 Dirección'],
  ['rut', '🪪 RUT'],
  ['empresa', '🏢 Empresa'],
  ['fecha', '📅 Fecha'],
  ['monto', '💰 Monto'],
] as const
/**
 * Limit for predefined and typed names together. The help text spells out the same 10.
 */
const MOST = 10

export default function CapturaIAConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="🧠 Captura con IA"
      help={{
        title: '🧠 Captura con IA',
        text: 'Conversa con el usuario hasta tener los datos elegidos y guarda cada uno en su variable.',
        lines: [
          ['Campos:', 'Hasta 10, de la lista o escritos por ti'],
          ['Instrucciones:', 'Contexto para la IA'],
        ],
        notes: ['Requiere que Tovix esté habilitado en Admin → Configuraciones.'],
      }}
    >
      <Captured />
      <TextKey
        name="instrucciones"
        label="📝 Instrucciones (opcional)"
        rows={3}
        max={500}
        placeholder="Ej: Pide el RUT con dígito verificador."
      />
    </Panel>
  )
}

function Captured() {
  const { config, set } = usePanel()
  const [typed, setTyped] = useState('')
  // Anything but an array counts as nothing chosen, which covers a node that has no campos yet.
  const chosen = Array.isArray(config.campos) ? (config.campos as string[]) : []
  // At the limit only the unchosen buttons are disabled; chosen ones stay active so that a place
  // can be freed.
  const isFull = chosen.length >= MOST
  // Appends or removes, so the list keeps the order of choosing. The limit is not checked here but
  // by the callers.
  const toggle = (name: string) =>
    set('campos', chosen.includes(name) ? chosen.filter(one => one !== name) : [...chosen, name])
  // Each run of characters other than unaccented letters, digits and underscores becomes one
  // underscore: 'numero de serie' gives 'numero_de_serie'. Trimming first keeps outer spaces from
  // turning into underscores.
  const name = plainText(typed).trim().replace(/\W+/g, '_')
  const canAdd = name !== '' && !isFull && !chosen.includes(name)
  const add = () => {
    // Enter and blur get here even while the Agregar button is disabled. Without this check,
    // typing a name that is already chosen would remove it through toggle.
    if (!canAdd) return
    toggle(name)
    setTyped('')
  }
  // Typed names get a button as well, which is the way to take them out again.
  const own = chosen.filter(name => !PREDEFINED.some(([value]) => value === name))
  return (
    <>
      <fieldset className="flex flex-wrap gap-2">
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">
          Datos a capturar ({chosen.length} de {MOST})
        </legend>
        {[...PREDEFINED, ...own.map(name => [name, `✏️ ${name}`] as const)].map(([value, label]) => (
          <Button
            key={value}
            size="small"
            variant={chosen.includes(value) ? 'default' : 'outline'}
            aria-pressed={chosen.includes(value)}
            disabled={isFull && !chosen.includes(value)}
            onClick={() => toggle(value)}
          >
            {label}
          </Button>
        ))}
      </fieldset>
      <div className="flex items-end gap-2">
        <Field label="Otro dato" className="flex-1">
          <Input
            value={typed}
            maxLength={50}
            placeholder="Ej: numero_de_serie"
            onChange={event => setTyped(event.target.value)}
            // Whoever saves without adding it means it too.
            onBlur={() => afterPress(add)}
            onKeyDown={event => {
              if (event.key !== 'Enter') return
              // Keeps Enter from also submitting a surrounding form.
              event.preventDefault()
              add()
            }}
          />
        </Field>
        <Button variant="outline" disabled={!canAdd} onClick={add}>
          Agregar
        </Button>
      </div>
      {chosen.length > 0 && <Outputs rows={chosen.map(name => [name, 'lo que diga el usuario'])} />}
    </>
  )
}

registerConfigurator('captura_ia', CapturaIAConfig)
