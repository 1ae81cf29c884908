/*
 * Turns a custom field's record into the shape that project forms read; missing options become an
 * empty list and a missing placeholder an empty description.
 */
import { fieldOption, type ProjectCustomField } from '@/projects/model/fields'
import type { CustomField } from '@/shell/customFields/customField'

export const shownField = ({
  id,
  nombre,
  tipo,
  es_requerido,
  placeholder,
  opciones,
}: CustomField & { id: number }): ProjectCustomField => ({
  id,
  nombre_campo: nombre,
  tipo_campo: tipo,
  requerido: es_requerido ?? false,
  descripcion: placeholder ?? '',
  opciones: (opciones ?? []).map(fieldOption),
})
