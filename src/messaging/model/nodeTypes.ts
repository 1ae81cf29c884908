/** One field of a step's configuration, as the server describes it. */
export type ConfigSchemaItem = {
  key: string
  type: 'text' | 'textarea' | 'number' | 'select' | 'checkbox' | (string & {})
  label: string
  placeholder?: string
  /** A mark only. */
  required?: boolean
  helpText?: string
  rows?: number
  maxLength?: number
  min?: number
  max?: number
  options?: { value: string; label: string }[]
  supportsVariables?: boolean
  /** Shown in an empty number field, never stored. */
  default?: unknown
}

export type NodeTypeMeta = {
  label: string
  icon: string
  color: string
  category: string
  description: string
  /** It waits for the customer's answer. */
  requiereRespuesta: boolean
  /** The flow goes on by itself. */
  autoAvanza: boolean
  canales: string[]
  configSchema: ConfigSchemaItem[]
}
