/*
 * Describes WhatsApp forms and the answers they collect, with the labels and icons for showing
 * them. A form holds screens, a screen holds fields, and a field's `tipo` comes from the list of
 * components at the end. That list is the one source for both the type and the lookup.
 */
import { Archive, CircleCheck, FilePen } from 'lucide-react'
import { createElement } from 'react'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** A form that clients fill in within WhatsApp. */
export type WhatsAppFlowRecord = {
  id: number
  /** Its id on the platform. */
  flow_id?: Text
  name: string
  description?: Text
  /**
   * Any string is accepted, so a status unknown here still type-checks.
   */
  status: 'DRAFT' | 'PUBLISHED' | 'DEPRECATED' | (string & {})
  pantallas?: FlowScreen[]
  respuestas_count?: number
  completions_count?: number
  created_at?: string
}

export type FlowScreen = { titulo: string; campos: FlowField[] }

export type FlowField = {
  /** Answers are kept under it, so it outlives a new label. */
  nombre: string
  tipo: FlowComponent
  etiqueta: string
  requerido: boolean
  opciones: string[]
}

export type FlowResponseRecord = {
  id: number
  /** Without a plus sign. */
  from_phone: string
  completado?: boolean | null
  current_screen?: Text
  response_data?: unknown
  created_at: string
  completed_at?: Text
}

/**
 * Named because it is used twice below. `createElement` stands in for JSX, which a `.ts` file
 * can't hold.
 */
const DRAFT = { label: 'Borrador', tone: 'neutral', icon: createElement(FilePen) } as const

export const flowStates = defineVocabulary(
  {
    DRAFT,
    PUBLISHED: { label: 'Publicado', tone: 'success', icon: createElement(CircleCheck) },
    DEPRECATED: { label: 'Archivado', tone: 'neutral', icon: createElement(Archive) },
  },
  DRAFT,
)

/** The kinds of fields that WhatsApp's forms know. */
export const FLOW_COMPONENT_TYPES = [
  { value: 'TextInput', label: 'Texto corto', emoji: '📝' },
  { value: 'TextArea', label: 'Texto largo', emoji: '📄' },
  { value: 'Dropdown', label: 'Lista desplegable', emoji: '📋' },
  { value: 'RadioButtonsGroup', label: 'Opciones (radio)', emoji: '🔘' },
  { value: 'CheckboxGroup', label: 'Casillas de verificación', emoji: '☑️' },
  { value: 'DatePicker', label: 'Fecha', emoji: '📅' },
  { value: 'OptIn', label: 'Aceptación', emoji: '✅' },
] as const

/**
 * Derived from the list, so a new entry there widens this type by itself.
 */
type FlowComponent = (typeof FLOW_COMPONENT_TYPES)[number]['value']

export const hasOptions = (tipo: string) => ['Dropdown', 'RadioButtonsGroup', 'CheckboxGroup'].includes(tipo)

/**
 * An unknown name gets the first entry: 'Foo' comes back as `TextInput`, "Texto corto". Reordering
 * the list changes that fallback.
 */
export const componentOf = (tipo: string) =>
  FLOW_COMPONENT_TYPES.find(({ value }) => value === tipo) ?? FLOW_COMPONENT_TYPES[0]
