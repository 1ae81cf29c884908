/*
 * Checks what single-field rules cannot see: clashes with other templates, fields that depend on a
 * type, counts by kind of button, and names of variables. Complaints are gathered under the dotted
 * path of the field at fault, so the form can show each in its place, and an empty result means
 * that the design may be saved. The buttons of the message and those of each card go through the
 * same check under different paths.
 */
import { placeholderNames, TEMPLATE_LIMITS, type TemplateDesign } from '@/messaging/model/templateDesign'
import { type TemplateButton, templateText } from '@/shell/templates/templates'
import type { FieldErrors } from '../../core/refusals'
import { templateDesigns } from '../templates'

const { URL_MAX, PHONE_MAX, CAROUSEL_MIN_CARDS } = TEMPLATE_LIMITS

/** What is wrong with a design although each of its fields is right. `id`: of the template that it replaces. */
export function complaintsAbout(design: TemplateDesign, id?: number): FieldErrors {
  const { name, language, phone_number_id, header, buttons = [], cards = [] } = design
  const errors: FieldErrors = {}
  // A template is taken if name, language and number all match. Its own id is left out, or saving
  // a change would clash with itself; a new design has no id, so nothing is left out.
  const isTaken = templateDesigns.first(
    other =>
      other.id !== id &&
      other.name === name &&
      other.language === language &&
      other.phone_number_id === phone_number_id,
  )
  if (isTaken) errors.name = 'Este número ya tiene una plantilla con ese nombre e idioma.'
  if (header?.type === 'TEXT' && !header.text) errors['header.text'] = 'Escribe el texto del encabezado.'
  if (header?.text?.includes('{{')) errors['header.text'] = 'El encabezado no admite variables.'
  // The complaint goes to the body, although the text comes from templateText.
  const oddName = oddNameIn(templateText(design))
  if (oddName) errors.body = oddName

  Object.assign(errors, aboutButtons(buttons, 'buttons'))
  // No cards at all is fine, as the design is then no carousel.
  if (cards.length > 0 && cards.length < CAROUSEL_MIN_CARDS)
    errors.cards = `Un carrusel lleva al menos ${CAROUSEL_MIN_CARDS} tarjetas.`
  cards.forEach(({ body, buttons = [] }, place) => {
    const oddName = oddNameIn(body)
    // Places count from 0, so the second card's text is cards.1.body.
    if (oddName) errors[`cards.${place}.body`] = oddName
    Object.assign(errors, aboutButtons(buttons, `cards.${place}.buttons`))
  })
  return errors
}

function oddNameIn(text: string): string | undefined {
  // Finds the first odd name only: "1" and "nombre_contacto" pass, "Nombre Cliente" fails on its
  // capitals and its space.
  const odd = placeholderNames([text]).find(variable => !/^[a-z0-9_]+$/.test(variable))
  return odd === undefined
    ? undefined
    : `Escribe {{${odd}}} con minúsculas, números y guiones bajos, como {{nombre_contacto}}.`
}

/**
 * The field that each type of button cannot do without. Types not listed here, such as
 * QUICK_REPLY, need only their text.
 */
const NEEDED: Record<string, [field: keyof TemplateButton, complaint: string]> = {
  URL: ['url', 'Escribe la dirección que abre el botón.'],
  PHONE_NUMBER: ['phone_number', 'Escribe el teléfono al que llama el botón.'],
  COPY_CODE: ['example', 'Escribe un ejemplo del código.'],
}

function aboutButtons(buttons: TemplateButton[], path: string): FieldErrors {
  const errors: FieldErrors = {}
  buttons.forEach((button, place) => {
    if (!button.text) errors[`${path}.${place}.text`] = 'Escribe el texto del botón.'
    const needed = NEEDED[button.type]
    // A second button of type URL without an address is reported at buttons.1.url.
    if (needed && !button[needed[0]]) errors[`${path}.${place}.${needed[0]}`] = needed[1]
  })
  // Too many of a kind is a fault of the whole list, so it is reported at the list's own path.
  // That path holds one complaint: with both kinds over their limit, the one about phones replaces
  // the one about links.
  const countOf = (type: string) => buttons.filter(button => button.type === type).length
  if (countOf('URL') > URL_MAX) errors[path] = `Hay lugar para ${URL_MAX} botones que abren una página.`
  if (countOf('PHONE_NUMBER') > PHONE_MAX) errors[path] = `Hay lugar para ${PHONE_MAX} botón que llama.`
  return errors
}
