/*
 * Draws a form from a description of its fields instead of from code written for one type of node.
 * DynamicNodeConfigurator takes the description from its schema prop or from useNodeRegistry, and
 * gives each field its value from config by key. ConfigSchemaField picks the control by type and
 * reports each edit as key and value. The values live with the caller; nothing is kept here.
 */
import { useNodeRegistry } from '@/messaging/flowBuilder/schema/useNodeRegistry'
import type { NodeConfig } from '@/messaging/model/flows'
import type { ConfigSchemaItem } from '@/messaging/model/nodeTypes'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/**
 * One key at a time: the caller has to merge the value into its config.
 */
type Change = (key: string, value: unknown) => void
type ConfigSchemaFieldProps = { field: ConfigSchemaItem; value: unknown; onChange: Change }

/** One field that the server described. */
export function ConfigSchemaField({ field, value, onChange }: ConfigSchemaFieldProps) {
  const { key, type, label, required, helpText, placeholder, maxLength, min, max, options = [] } = field
  const set = (next: unknown) => onChange(key, next)
  // Null and undefined become '', which keeps the inputs controlled; 0 stays '0'. A number field
  // makes its own text, because of its default.
  const text = String(value ?? '')
  // Leaves before the shared Field at the end, since a checkbox brings its own label. That is why
  // the help text is drawn here too.
  if (type === 'checkbox')
    return (
      <div className="flex flex-col gap-1">
        <CheckboxField label={label} checked={Boolean(value)} onCheckedChange={set} />
        {helpText && <p className="text-muted-foreground text-xs">{helpText}</p>}
      </div>
    )
  const control = () => {
    switch (type) {
      case 'text':
        return (
          <Input
            value={text}
            placeholder={placeholder}
            maxLength={maxLength}
            onChange={event => set(event.target.value)}
          />
        )
      case 'textarea':
        return (
          <>
            <Textarea
              className="resize-y"
              rows={field.rows ?? 3}
              value={text}
              placeholder={placeholder}
              maxLength={maxLength}
              onChange={event => set(event.target.value)}
            />
            {field.supportsVariables && (
              <p className="text-muted-foreground text-xs">
                💡 Usa {'{{variable}}'} para insertar valores dinámicos
              </p>
            )}
          </>
        )
      // The default is shown while the value is null or undefined, but is not stored by being
      // shown. An emptied input stores null, because Number('') would make it 0; '7' is stored as
      // the number 7. min and max go to the input alone, and set does not clamp.
      case 'number':
        return (
          <Input
            type="number"
            value={String(value ?? field.default ?? '')}
            placeholder={placeholder}
            min={min}
            max={max}
            onChange={event => set(event.target.value === '' ? null : Number(event.target.value))}
          />
        )
      case 'select':
        return (
          <NativeSelect
            value={text}
            placeholder="Seleccionar..."
            options={options}
            onChange={event => set(event.target.value)}
          />
        )
      // A type without a control here names itself on the screen and never calls set, so its value
      // in config stays as it was.
      default:
        return <p className="text-muted-foreground text-sm">Campo de tipo "{type}" no soportado</p>
    }
  }
  return (
    <Field label={label} required={required} hint={helpText}>
      {control()}
    </Field>
  )
}

type DynamicNodeConfiguratorProps = {
  nodeType: string
  config: NodeConfig
  onConfigChange: Change
  /** Without it the server's description of the type counts. */
  schema?: ConfigSchemaItem[]
}

/** A form for types that have no panel of their own. */
export function DynamicNodeConfigurator(props: DynamicNodeConfiguratorProps) {
  const { nodeType, config, onConfigChange, schema } = props
  // A hook cannot be called conditionally, so it runs even with a schema at hand, and isAsked then
  // holds back the request.
  const { getConfigSchema } = useNodeRegistry({ isAsked: !schema })
  // Only a missing schema falls through to the server's. An empty array counts as given and leads
  // to the message below.
  const fields = schema ?? getConfigSchema(nodeType)
  if (fields.length === 0)
    return <p className="text-muted-foreground">Este nodo no tiene configuración adicional.</p>
  return (
    <div className="flex flex-col gap-4">
      {fields.map(field => (
        <ConfigSchemaField
          key={field.key}
          field={field}
          value={config[field.key]}
          onChange={onConfigChange}
        />
      ))}
    </div>
  )
}
