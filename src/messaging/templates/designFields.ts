import type { TemplateDesign } from '@/messaging/model/templateDesign'
import { type TemplateCard, templateText } from '@/shell/templates/templates'

/** A card while it is written; its key stays with it when others go. */
export type CardDraft = TemplateCard & { key: number }

export type DesignFields = {
  phone_number_id: string
  name: string
  language: string
  category: string
  format: 'message' | 'carousel'
  /** No header: an empty type. */
  header: { type: string; text: string }
  body: string
  footer: string
  buttons: NonNullable<TemplateDesign['buttons']>
  cards: CardDraft[]
}

let lastKey = 0
export const emptyCard = (): CardDraft => ({ key: ++lastKey, image: '', body: '', buttons: [] })

export const fieldsOf = (design: TemplateDesign | undefined, phone_number_id: string): DesignFields => ({
  phone_number_id: design?.phone_number_id ?? phone_number_id,
  name: design?.name ?? '',
  language: design?.language ?? 'es',
  category: design?.category ?? 'UTILITY',
  format: design?.cards?.length ? 'carousel' : 'message',
  header: { type: design?.header?.type ?? '', text: design?.header?.text ?? '' },
  body: design ? templateText(design) : '',
  footer: design?.footer ?? '',
  buttons: design?.buttons ?? [],
  cards: design?.cards?.map(card => ({ ...card, key: ++lastKey })) ?? [],
})

/** What the chosen format has. The other one's parts stay in the form, in case it is chosen again. */
export function designOf({ format, header, footer, buttons, cards, ...common }: DesignFields) {
  return format === 'carousel'
    ? { ...common, header: null, footer: null, buttons: [], cards }
    : { ...common, header: header.type ? header : null, footer, buttons, cards: [] }
}

/** Names hold nothing but small letters, digits and underscores. */
export const asName = (typed: string) =>
  typed
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^a-z0-9_]+/g, '_')
