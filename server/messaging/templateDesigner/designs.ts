/*
 * Serves the screens and the saving of message templates, as one resource over the template
 * records. A request passes the field rules first; then saving checks the design as a whole, works
 * out the fields that senders read, and marks it as pending. Once it is stored, saved hands its id
 * to the review, whose answer later changes the state. That order matters, because the review
 * ignores an answer for a template that is not pending.
 */
import {
  CATEGORIES,
  canBeChanged,
  LANGUAGES,
  namesOf,
  placeholderNames,
  TEMPLATE_LIMITS,
  type TemplateDesign,
} from '@/messaging/model/templateDesign'
import { templateText } from '@/shell/templates/templates'
import { invalid, refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { list, matches, max, oneOf, optional, type Rule, record, required } from '../../core/validation'
import { variableCatalogue } from '../officialInbox/templateData'
import { MAY } from '../permissions'
import { officialNumbers, shownNumber, templateDesigns } from '../templates'
import { complaintsAbout } from './complaints'
import { EVENT, review } from './review'

const { BODY_MAX_CHARS, FOOTER_MAX_CHARS, HEADER_TEXT_MAX_CHARS, BUTTON_TEXT_MAX_CHARS, CAROUSEL_MAX_CARDS } =
  TEMPLATE_LIMITS

/**
 * Gives false when the number exists, which means no complaint, and the message otherwise.
 */
const ownNumber: Rule = {
  check: value => !officialNumbers.first({ phone_number_id: String(value) }) && 'Ese número ya no existe.',
}

const buttonsAt = (path: string) => ({
  [path]: [optional, list],
  [`${path}.*.type`]: [required, max(30)],
  [`${path}.*.text`]: [optional, max(BUTTON_TEXT_MAX_CHARS)],
  [`${path}.*.url`]: [optional, max(2000), matches(/^https?:\/\/\S+$/i)],
  [`${path}.*.phone_number`]: [optional, max(20), matches(/^\+?(\d[\s-]?){8,15}$/)],
  [`${path}.*.example`]: [optional, max(15)],
})
const buttonLabels = (path: string) => ({
  [`${path}.*.text`]: 'texto del botón',
  [`${path}.*.url`]: 'dirección del botón',
  [`${path}.*.phone_number`]: 'teléfono del botón',
  [`${path}.*.example`]: 'código del botón',
})

/**
 * A function, so the numbers are read afresh whenever a screen asks for them.
 */
const numbers = () => ({ numeros: officialNumbers.all().map(shownNumber) })

/** The inbox's catalogue, as the designer offers it. */
const variables = () =>
  Object.values(variableCatalogue()).map(({ titulo, variables }) => ({
    titulo,
    variables: variables.map(({ variable_facebook, descripcion }) => ({
      variable: variable_facebook,
      descripcion,
    })),
  }))

export default resource<TemplateDesign>('whatsapp.chat-oficial.plantillas', {
  records: templateDesigns,
  permission: MAY.writeTemplates,
  screens: {
    index: 'messaging/templates/Index',
    create: 'messaging/templates/Create',
    edit: 'messaging/templates/Edit',
  },
  search: ['name', templateText],
  filters: ['estado', 'phone_number_id'],
  sort: '-updated_at',
  listProps: numbers,
  // The catalogue of variables goes to the forms alone; the list does without it.
  formProps: () => ({ ...numbers(), variables: variables() }),
  rules: {
    phone_number_id: [required, ownNumber],
    name: [required, max(512), matches(/^[a-z0-9_]+$/)],
    language: [required, oneOf(...namesOf(LANGUAGES))],
    category: [required, oneOf(...namesOf(CATEGORIES))],
    header: [optional, record],
    'header.type': [optional, oneOf('TEXT', 'IMAGE', 'VIDEO', 'DOCUMENT')],
    'header.text': [optional, max(HEADER_TEXT_MAX_CHARS)],
    body: [required, max(BODY_MAX_CHARS)],
    footer: [optional, max(FOOTER_MAX_CHARS)],
    ...buttonsAt('buttons'),
    cards: [optional, list, max(CAROUSEL_MAX_CARDS)],
    'cards.*.image': [required, max(2000), matches(/^(https?:\/\/|\/storage\/)/i)],
    'cards.*.body': [required, max(BODY_MAX_CHARS)],
    ...buttonsAt('cards.*.buttons'),
  },
  labels: {
    phone_number_id: 'número',
    name: 'nombre',
    language: 'idioma',
    category: 'categoría',
    'header.text': 'encabezado',
    body: 'texto',
    footer: 'pie',
    cards: 'tarjetas',
    'cards.*.image': 'imagen',
    'cards.*.body': 'texto',
    ...buttonLabels('buttons'),
    ...buttonLabels('cards.*.buttons'),
  },
  texts: {
    stored: 'Plantilla enviada a revisión.',
    updated: 'Plantilla enviada a revisión.',
    destroyed: 'Plantilla eliminada.',
  },
  event: EVENT,
  // For a new template present is missing, so there is no state to check. A pending one, for
  // example, cannot be changed until its review has answered.
  saving: (values, present) => {
    if (present && !canBeChanged(present)) throw refused('WhatsApp no acepta cambios a esta plantilla ahora.')
    // A template is known by these three: another name is another template.
    const identity = present && {
      name: present.name,
      language: present.language,
      phone_number_id: present.phone_number_id,
    }
    // Identity is spread last, so a name, language or number sent with a change is silently
    // replaced by the present one. For a new template it adds nothing.
    const design = { ...values, ...identity } as TemplateDesign
    // Passing the present id keeps the template from being taken for its own duplicate.
    const complaints = complaintsAbout(design, present?.id)
    if (Object.keys(complaints).length) throw invalid(complaints)
    const { cards = [] } = design
    const buttons = [...(design.buttons ?? []), ...cards.flatMap(({ buttons = [] }) => buttons)]
    // Buttons without an address add nothing to the list.
    const addresses = buttons.flatMap(({ url }) => url ?? [])
    // Variables are listed by place: text first, then card bodies, then button addresses. Senders
    // give their values in this order, so changing it would put values in the wrong gaps. Clearing
    // motivo_rechazo keeps the reason of an earlier refusal from staying on a design that is under
    // review again.
    return {
      ...design,
      categoria: design.category,
      contenido: templateText(design),
      variables: placeholderNames([templateText(design), ...cards.map(({ body }) => body), ...addresses]),
      estado: 'PENDING',
      motivo_rechazo: null,
    }
  },
  saved: ({ id }, action) => {
    // After a removal there is nothing left to review.
    if (action !== 'destroyed') review.send({ id })
  },
})
