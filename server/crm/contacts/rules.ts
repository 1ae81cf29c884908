/*
 * Decides what a contact may hold and turns a sent form into what is stored. Validation comes
 * first, with rules made of the fixed fields and the company's own; asStored then settles stage,
 * sub-stage and custom values against the contact as it was. The catalogues are read at each
 * check, so an entry added or removed counts at once.
 */
import { KANBAN_CONFIGS } from '@/crm/board/kanbanConfigs'
import type { CrmContact } from '@/crm/model/contacts'
import { customFieldLabels, customFieldRules } from '../../core/customFields'
import { users } from '../../core/staff'
import { email, flag, idOf, max, optional, type Rule, type Rules, required } from '../../core/validation'
import {
  campoLabels,
  contactStages,
  contactSubStages,
  contactTypes,
  customFields,
  decisionRoles,
} from '../catalogueRecords'
import { atWork } from '../people'
import { companies, contacts } from '../records'
import { isNoStage } from './records'

type CatalogueField = 'etapa' | 'sub_etapa' | 'tipo_contacto' | 'rol_decision'
/**
 * The least that a check needs, so that a board's columns can stand in for a catalogue.
 */
type Entries = { all(): readonly { slug: string }[] }

/** An entry of the company's list. What a contact holds already stays, even if its entry is gone. */
const entryOf = (entries: Entries, field: CatalogueField): Rule => ({
  // Yields false when the value is fine and the message otherwise. A new contact holds nothing
  // yet, so for it the value has to be in the catalogue.
  check: (value, { label, record }) =>
    !entries.all().some(({ slug }) => slug === value) &&
    contacts.find(record?.id)?.[field] !== value &&
    `El campo ${label} no es válido.`,
})

/** Companies that keep no stages have the columns that their board shows. */
const stageNames: Entries = {
  all: () => {
    const own = contactStages.all()
    return own.length ? own : KANBAN_CONFIGS.contactos.columns.map(({ id }) => ({ slug: id }))
  },
}
const stage: Rule = {
  // "sin_etapa" passes without a catalogue entry, since it means no stage; asStored makes it null.
  check: (value, place) => !isNoStage(String(value)) && entryOf(stageNames, 'etapa').check?.(value, place),
}

export const STAGE = [optional, stage] as const
export const ASSIGNEE = [optional, idOf(users), atWork] as const

/**
 * The lengths of the text fields are repeated in LIMITS of the sheet import and have to change
 * together with them.
 */
const FIELDS = {
  nombre: [required, max(100)],
  apellido: [optional, max(100)],
  email: [optional, email, max(150)],
  telefono: [optional, max(30)],
  whatsapp: [optional, max(30)],
  cargo: [optional, max(100)],
  rut: [optional, max(20)],
  linkedin: [optional, max(300)],
  crm_empresa_id: [optional, idOf(companies)],
  es_principal: [flag],
  etapa: STAGE,
  sub_etapa: [optional, entryOf(contactSubStages, 'sub_etapa')],
  tipo_contacto: [optional, entryOf(contactTypes, 'tipo_contacto')],
  rol_decision: [optional, entryOf(decisionRoles, 'rol_decision')],
  usuario_asignado_id: ASSIGNEE,
} as const satisfies Rules

const heldValue = ({ id }: { id: number }, field: { id: number | string }) =>
  contacts.find(id)?.valores_custom.find(({ crm_campo_custom_id }) => crm_campo_custom_id === field.id)?.valor

/** The fields of a contact's form, those among them that the company added. */
export const contactRules = () => ({ ...FIELDS, ...customFieldRules(customFields.all(), heldValue) })

/** What messages call them. */
export const contactLabels = (): Record<string, string> => ({
  ...campoLabels(),
  telefono: 'teléfono',
  crm_empresa_id: 'empresa',
  usuario_asignado_id: 'asignado a',
  ...customFieldLabels(customFields.all()),
})

type Sent = Partial<CrmContact> & { campos_custom?: Record<string, unknown> }

/** What a contact keeps of a form. A sub-stage never outlives its stage. */
export function asStored({ campos_custom, ...sent }: Sent, before?: CrmContact): Partial<CrmContact> {
  // What the form leaves out comes from the contact as it was, so a request with just a stage is
  // still checked against the stored sub-stage. If "por_llamar" belongs to "nuevo", moving the
  // contact to "cliente" sets the sub-stage to null.
  const { etapa, sub_etapa } = { etapa: before?.etapa, sub_etapa: before?.sub_etapa, ...sent }
  const stage = isNoStage(etapa) ? null : etapa
  const stored: Partial<CrmContact> = {
    ...sent,
    etapa: stage,
    sub_etapa: belongs(sub_etapa, stage) ? sub_etapa : null,
  }
  if (campos_custom) {
    const given = Object.entries(campos_custom)
    // Custom fields that the form doesn't mention keep their values; those it mentions are
    // replaced below.
    const others = before?.valores_custom.filter(
      ({ crm_campo_custom_id: id }) => !Object.hasOwn(campos_custom, id),
    )
    // Null removes a value. With fields 1 and 2 stored, sending null for 2 and the number 7 for 3
    // leaves 1 as it was, drops 2 and stores 3 as "7".
    stored.valores_custom = [
      ...(others ?? []),
      ...given
        .filter(([, valor]) => valor !== null && valor !== undefined)
        .map(([id, valor]) => ({ crm_campo_custom_id: Number(id), valor: String(valor) })),
    ]
  }
  return stored
}

function belongs(subStage: string | null | undefined, stage: string | null | undefined): boolean {
  const known = contactSubStages.first({ slug: subStage ?? '' })
  // A sub-stage that is no longer in the catalogue can't be tied to a stage, so it stays, as
  // entryOf allows. If the entry remains but its stage is gone, it doesn't belong.
  return !known || contactStages.find(known.etapa_id)?.slug === stage
}
