/*
 * Defines the values that the contact form works with and fills them, either from an existing
 * contact or with blanks. Absent texts become '' so that inputs always have a string, while ids
 * stay null when nothing is chosen.
 */
import type { ContactRow } from '@/crm/contacts/contactRow'
import type { CrmCampoCustom } from '@/crm/model/catalogues'
import { startsWith } from '@/shell/customFields/customField'

const TEXTS = [
  'nombre',
  'apellido',
  'email',
  'telefono',
  'whatsapp',
  'cargo',
  'rut',
  'linkedin',
  'etapa',
  'sub_etapa',
  'tipo_contacto',
  'rol_decision',
] as const

export type ContactFormFields = Record<(typeof TEXTS)[number], string> & {
  crm_empresa_id: number | null
  usuario_asignado_id: number | null
  es_principal: boolean
  /** By the id of the field. */
  campos_custom: Record<string, string>
}

export function contactFields(campos: readonly CrmCampoCustom[], contact?: ContactRow): ContactFormFields {
  // Without a contact this is an empty map. Further down `??` falls back to the field's start
  // value only for a missing or null `valor`: a stored '' stays empty.
  const held = new Map(
    contact?.valores_custom?.map(({ crm_campo_custom_id, valor }) => [crm_campo_custom_id, valor]),
  )
  return {
    ...(Object.fromEntries(TEXTS.map(name => [name, contact?.[name] ?? ''])) as Record<
      (typeof TEXTS)[number],
      string
    >),
    crm_empresa_id: contact?.crm_empresa_id ?? null,
    usuario_asignado_id: contact?.usuario_asignado_id ?? null,
    es_principal: contact?.es_principal ?? false,
    campos_custom: Object.fromEntries(
      campos.map(campo => [String(campo.id), held.get(campo.id) ?? startsWith(campo)]),
    ),
  }
}
