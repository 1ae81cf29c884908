import {
  CUSTOM_KINDS,
  type CustomField,
  type CustomKind,
  kindOf,
  readChoices,
} from '@/shell/customFields/customField'
import type { Stored } from './records'
import { invalid } from './refusals'
import { date, email, flag, list, matches, max, oneOf, optional, type Rule, required } from './validation'

const NUMBER: Rule = {
  check: (value, { label }) => !Number.isFinite(Number(value)) && `El campo ${label} debe ser un número.`,
}
const choiceOf = (opciones: CustomField['opciones'], read: (value: string) => string[]): Rule => ({
  check: (value, { label }) =>
    !read(String(value)).every(choice => opciones?.includes(choice)) && `El campo ${label} no es válido.`,
})

const RULES_OF: Record<CustomKind, (field: CustomField) => Rule[]> = {
  text: () => [max(500)],
  textarea: () => [max(5000)],
  number: () => [NUMBER],
  select: ({ opciones }) => [choiceOf(opciones, value => [value])],
  multiselect: ({ opciones }) => [max(5000), choiceOf(opciones, readChoices)],
  date: () => [matches(/^\d{4}-\d\d-\d\d$/), date],
  boolean: () => [matches(/^(1|0|true|false)$/)],
  url: () => [matches(/^(https?:\/\/\S+|[^\s/:]+\.[^\s:]+\S*)$/i), max(500)],
  email: () => [email, max(150)],
}

type Held = (record: { id: number }, field: CustomField) => string | null | undefined

/**
 * What may be sent in one field that the company added, where it doesn't travel as `campos_custom.7`. What a record holds
 * already stays, though its field has other options by now or is of another kind.
 */
export const customFieldRule = (field: CustomField, held: Held): readonly Rule<unknown>[] => [
  // A box that nobody ticked says no: that is an answer.
  field.es_requerido && kindOf(field) !== 'boolean' ? required : optional,
  ...RULES_OF[kindOf(field)](field).map(
    ({ check }): Rule => ({
      check: (value, place) =>
        !(place.record && held(place.record, field) === value) && check?.(value, place),
    }),
  ),
]

type CustomName = `campos_custom.${string}`
const nameOf = ({ id }: CustomField): CustomName => `campos_custom.${id}`

/** What forms may send in the fields that the company added: `{ ...RULES, ...customFieldRules(fields.all(), held) }`. */
export const customFieldRules = (
  fields: readonly CustomField[],
  held: Held,
): Record<CustomName, readonly Rule<unknown>[]> =>
  Object.fromEntries(fields.map(field => [nameOf(field), customFieldRule(field, held)]))

/** What messages call them. */
export const customFieldLabels = (fields: readonly CustomField[]): Record<string, string> =>
  Object.fromEntries(fields.map(field => [nameOf(field), field.nombre]))

/** Of the definitions themselves, in a `resource`: `{ rules: customDefinition.rules, saving: customDefinition.saving }`. */
export const customDefinition = {
  rules: {
    tipo: [required, oneOf(...CUSTOM_KINDS.map(({ value }) => value))],
    opciones: [optional, list],
    es_requerido: [flag],
    placeholder: [optional, max(100)],
  },
  /** Only lists have options, and no list is without. */
  saving: <Sent extends Partial<Stored & CustomField>>(sent: Sent) => {
    const opciones = (sent.opciones ?? []).map(option => String(option).trim()).filter(Boolean)
    if (sent.tipo === 'select' && opciones.length === 0)
      throw invalid({ opciones: 'Debe agregar al menos una opción' })
    return { ...sent, opciones: sent.tipo === 'select' ? opciones : [] }
  },
}
